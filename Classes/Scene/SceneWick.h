#pragma once
#include "Csb/Common/Game/CSMenu.h"
#include "Scene/SceneAlerts.h"
#include "SceneStackInfo.h"
#include "engine/base/Value.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ListView.h"
#include <map>
class CSExtraLoginBonusScene;
class CSMaintenanceScene;
struct AnnounceDTO;
struct BonusItemDTO;

// The base of every screen. It shows alerts and the global menu, moves to other screens, and goes on when the player
// returns to the app. All children are added to the wrap node. On a wide display, this node is in the middle, and as
// wide as the screens' design: 640 points.
class SceneWick : public engine::Scene {
public:
    SceneWick();
    bool init() override;
    engine::Node* getWrapNode() const { return _wrapNode; }

    void attach(engine::Node* child, int z, const std::string& name) override;
    void detach(engine::Node* child, bool stopActions) override;
    engine::Node* lookUpChild(const std::string& name) const override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    void onExit() override;
    // Both functions do nothing. A developer can hide and show the ad banner here, when it is in the way.
    void hideAdstirBannerForDebug() {}
    void showAdstirBannerForDebug() {}

    // ---- Moving to other screens ----
    // While the server is in maintenance, all of these functions first show the maintenance screen, and move when it
    // has closed.
    //
    // "back" leads here again. `menuOpen`: whether this screen's global menu is open when the player comes back.
    void moveToNextSceneWithSceneStackInfo(const SceneStackInfo& entry, bool menuOpen = false);
    void moveToBackScene();  // moves to the previous screen
    // Leaves this screen. `chooseTarget` receives the previous screen, and returns the screen to open: the previous one
    // with other parameters, or another one.
    void moveBack(std::function<SceneStackInfo(const SceneStackInfo& previous)> chooseTarget);
    void moveToHomeScene();        // moves to the board or room where the player was last
    void moveToGlobalMenuScene();  // moves to the screen on which the player opened the global menu
    // Both functions first play the event's opening story, if the player has not seen it.
    void moveToEventBoard(bool menuOpen = false);  // moves to the board of the event that is open now
    void moveToEventInfo(int eventId, TransitionPW::Type transition = TransitionPW::Type::Cut);
    void moveScene(const SceneStackInfo& entry);           // moves to a screen from which "back" does not lead here
    virtual void cancelMoveScene() { _isMoving = false; }  // lets the player start another move
    void moveToLogoScene();                                // restarts the game
    void moveToTitleScene();                               // moves to the title screen, from which "back" leads nowhere

    // ---- Alerts: one at a time (SceneAlerts) ----
    // setAlertVisible() shows nothing, and returns null, while another alert is open. queueAlert() shows its alert when
    // the others have closed.
    CSPopupAlert* setAlertVisible(CSPopupAlert::BtnType type, const std::string& message);
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);
    CSPopupAlert* showAlertAndMoveToLogoScene(const std::string& message);   // the alert's button restarts the game
    CSPopupAlert* showAlertAndMoveToTitleScene(const std::string& message);  // its button leads to the title
    virtual void showAlertAndMoveToSettingScene();  // tells a banned player that only the settings stay open
    virtual void showCommunicationAlertPopup();     // tells the player that a request has failed
    void setCommunicationAlertVisible();            // says that the server does not answer, until it does

    // ---- The global menu ----
    // `giftPopupZ` is the depth of the popups that the menu's buttons open. If the player has left this screen through
    // the menu, the menu is open again when they come back.
    virtual void initMenu(int z, int giftPopupZ);  // adds the global menu at depth `z`
    CSMenu* getMenu() const { return _menu; }      // null on screens without one

    // ---- Coins ----
    virtual void showCoinShop();  // opens the coin shop over this screen

    // ---- Notices ----
    // Shows the announcements one after the other, and then calls `done`. `markSeen` is called for each announcement,
    // so that the player never sees it again.
    void showAnnouncePopup(std::vector<AnnounceDTO> queue, std::function<void(int id)> markSeen,
                           std::function<void()> done = {});
    // Shows that the party has reached a new level in a dungeon.
    void showLevelUpPopup(int eventId, std::function<void()> hidden = {});
    // Shows the gifts that came with a pack of coins. Without any gift, calls `closed` at once.
    void showCoinBonusPopup(const std::vector<BonusItemDTO>& items, std::function<void()> closed);
    // When a collaboration with another title has begun or ended, both functions show an alert that says so, and return
    // true.
    bool showCollaboPopup();               // the alert's button restarts the game
    bool showCollaboPopupAfterTutorial();  // the alert's button leads to the title
    // Restarts the game if there is newer master data, else calls `upToDate`.
    void updateMasterData(std::function<void()> upToDate);

protected:
    virtual void initUI();  // builds the screen; an override calls this first
    // Call this after filling the list. When the player comes back to this screen, the list is where they left it.
    void keepScrollPosition(engine::ListView* list);       // stores and restores how far the list is scrolled
    virtual const char* music() const { return nullptr; }  // returns this screen's music; null: the music goes on
    // Gives the player the new extra login bonuses, and shows them in front of everything else. While
    // canShowExtraLoginBonus() returns false, the bonuses wait.
    CSExtraLoginBonusScene* showExtraLoginBonus();  // returns null when there is no bonus to show
    virtual bool canShowExtraLoginBonus() const;    // returns false during the tutorial
    // Called before the coin shop opens and before each purchase in it. If this screen cannot be used any more, such as
    // that of a closed event, moves to another one and returns true.
    virtual bool leaveIfClosed() { return false; }
    virtual void onCoinShopClosed() {}  // called when the player has closed the coin shop
    virtual void onPause() {}           // called when the player leaves the app
    bool isCovered() const;             // returns whether a popup or a login bonus covers the screen
    // Shows new login bonuses. An override that moves to another screen must not call this: the bonuses would be
    // granted, but vanish unseen.
    virtual void onResume();                  // called when the player returns to the app
    virtual void onExecSceneTransition();     // saves the game when the player leaves for another screen
    virtual void onTapMenu(MenuBtn button);   // called for each button of the global menu
    virtual void showLevelUpPopupIfNeeded();  // shows a new level that the party has reached by event items
    // The payload `banner` has a "tap_action" (a BannerAction) and, for some actions, an "event_id".
    virtual void onTapEventBanner(const engine::Value& banner);  // moves to what the banner advertises
    virtual void confirmDataMigrationProgress();  // asks the server whether the player has moved to another phone
    virtual void finishMigraion();                // tells the player that the game has moved to the other phone
    // Called when a reward video, or the ad shown in its place, reports its progress. AdService has given the reward by
    // then, so the screen only has to show it.
    virtual void onVideoAdFailedToStart() {}
    virtual void onVideoAdRewarded() {}
    virtual void onVideoAdFinished() {}
    // Called when the server has answered. Shows the maintenance screen, or removes it. Returns false during
    // maintenance.
    bool onGetServerTime(bool isMaintenance);
    void setMaintenanceVisible(bool visible);  // true: shows that the server is in maintenance
    bool isMaintenanceVisible() const { return _maintenance; }
    void showErrorPopup(int code);  // tells the player that the data cannot be saved any more

private:
    void addSidePicture(float x, engine::Vec2 anchor);  // fills the space beside the screen, on a wide display
    void listenToVideos();                              // connects the events of reward videos
    void listenToGame();                                // connects the events to which every screen reacts
    void showLastingAlerts();                           // shows again the alerts that stay open on every screen
    void showUnseenCoinBonus();                         // shows the gifts that came with a pack of coins
    void resumeFromBackground(bool isMaintenance);      // called when the player returns to the app
    void moveAfterMaintenance();      // makes the move for which the player has waited during the maintenance
    void askWhetherPlayerHasMoved();  // asks the server whether the player has moved to another phone
    // `prices`: by the ids of the store's products.
    void openCoinShop(const std::map<std::string, std::string>& prices);

    void moveUnlessInMaintenance(std::function<SceneStackInfo()> chooseTarget);  // every move begins here
    void storeScrollPosition();  // remembers where the list is, for when the player comes back
    void moveAfterUrgentScreens(const SceneStackInfo& target);  // first shows a login bonus, if one is due
    bool moveToUrgentScreen();  // returns false if no other screen, such as the login bonus, has to come first
    bool restartGameIfDue();    // returns false if the game can go on without a restart
    // Ignores touches from now on, and leaves this screen.
    void startMoving(const SceneStackInfo& entry, bool restartsGame = false);
    void restartGameIfOnline();  // does nothing if the server does not answer, as the player can go on offline
    void showAlertAndRestartGame(const std::string& message);  // the alert's button restarts the game
    // Calls `upToDate`, or restarts the game for newer master data.
    void goOnIfUpToDate(const std::function<void()>& upToDate);
    void replaceThisScreen(const SceneStackInfo& entry);  // moves at once, also during maintenance

    void moveUnlessCurrent(const SceneStackInfo& entry);  // does nothing if the player is on this screen already
    void moveToCharaSelect();                             // moves to the screen where the player dresses the party
    void moveToCasino();            // moves to the casino, or closes the menu if the player is there already
    void moveToBoardOfOpenEvent();  // does nothing if the player is on that board already

    engine::Node* _wrapNode = nullptr;
    CSMaintenanceScene* _maintenance = nullptr;
    std::function<SceneStackInfo()> _moveAfterMaintenance;  // returns where the player wanted to go during maintenance
    SceneAlerts _alerts{this};
    CSMenu* _menu = nullptr;
    engine::ListView* _list = nullptr;  // the list of keepScrollPosition(); null on a screen without one
    int _popupZ = engine::topmost;      // the depth of the popups that the menu and the banners open
    bool _isMoving = false, _showsCoinBonus = false;
};
