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

// The base of every screen. It shows alerts and the global menu, moves to other screens, and goes on after the app was
// in the background. All children are added to the wrap node, which centres the 640 points of the design on a wider
// display.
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
    // Both are empty. A developer who needs the ad banner out of the way can hide and show the banner here.
    void hideAdstirBannerForDebug() {}
    void showAdstirBannerForDebug() {}

    // ---- Moving to other screens ----
    // While the server is in maintenance, the player sees the maintenance screen first, and the move follows when that
    // has closed.
    //
    // Moves to `entry`, from which "back" leads here again. With `menuOpen`, this screen's global menu is open then.
    void moveToNextSceneWithSceneStackInfo(const SceneStackInfo& entry, bool menuOpen = false);
    void moveToBackScene();  // moves to the previous screen
    // Leaves this screen for what `chooseTarget` returns: the previous screen with other parameters, or another one.
    void moveBack(std::function<SceneStackInfo(const SceneStackInfo& previous)> chooseTarget);
    void moveToHomeScene();        // moves to the board or room where the player was last
    void moveToGlobalMenuScene();  // moves to the screen on which the player opened the global menu
    // Both play the event's opening story first, if the player has not seen that story.
    void moveToEventBoard(bool menuOpen = false);  // moves to the board of the event that is open now
    void moveToEventInfo(int eventId, TransitionPW::Type transition = TransitionPW::Type::Cut);
    void moveScene(const SceneStackInfo& entry);           // moves to a screen from which "back" does not lead here
    virtual void cancelMoveScene() { _isMoving = false; }  // lets the player start another move
    void moveToLogoScene();                                // restarts the game
    void moveToTitleScene();                               // the title's "back" leads to no earlier screen

    // ---- Alerts: one at a time (SceneAlerts) ----
    // While the player sees another alert, the first function shows nothing. The second one's alert appears later.
    CSPopupAlert* setAlertVisible(CSPopupAlert::BtnType type, const std::string& message);  // null if one is open
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);       // follows earlier ones
    CSPopupAlert* showAlertAndMoveToLogoScene(const std::string& message);  // its button restarts the game
    CSPopupAlert* showAlertAndMoveToTitleScene(const std::string& message);
    virtual void showAlertAndMoveToSettingScene();  // tells a banned player that only the settings stay open
    virtual void showCommunicationAlertPopup();     // tells the player that a request has failed
    void setCommunicationAlertVisible();  // shows the alert about a silent server until the server's time is known

    // ---- The global menu ----
    // The popups that the menu's buttons open get the depth `giftPopupZ`. The menu is open already when the player
    // comes back to a screen that they have left through it.
    virtual void initMenu(int z, int giftPopupZ);  // adds the global menu at depth `z`
    CSMenu* getMenu() const { return _menu; }      // null on screens without one

    // ---- Coins ----
    virtual void showCoinShop();  // opens the coin shop over this screen

    // ---- Notices ----
    // Shows the announcements one after the other. Calls `markSeen` for each of them, so that the player never sees it
    // again, and `done` when the last one has closed.
    void showAnnouncePopup(std::vector<AnnounceDTO> queue, std::function<void(int id)> markSeen,
                           std::function<void()> done = {});
    void showLevelUpPopup(int eventId, std::function<void()> hidden = {});  // the party has levelled up in a dungeon
    // Shows the gifts that came with a pack of coins. Without any gift, calls `closed` at once.
    void showCoinBonusPopup(const std::vector<BonusItemDTO>& items, std::function<void()> closed);
    // When a collaboration with another title has begun or ended, both show an alert that says so.
    bool showCollaboPopup();                                // true: the alert's button restarts the game
    bool showCollaboPopupAfterTutorial();                   // true: the alert's button leads to the title
    void updateMasterData(std::function<void()> upToDate);  // calls `upToDate`, or restarts the game for newer data

protected:
    virtual void initUI();  // builds the screen; an override calls this first
    // When the player comes back to this screen, scrolls `list` to where they left it. Call this after filling the
    // list.
    void keepScrollPosition(engine::ListView* list);       // for when the player comes back
    virtual const char* music() const { return nullptr; }  // null: the previous screen's music plays on
    // Grants the new extra login bonuses, and shows them above everything else. While canShowExtraLoginBonus() is
    // false, the bonuses wait.
    CSExtraLoginBonusScene* showExtraLoginBonus();  // null when there is no bonus to show
    virtual bool canShowExtraLoginBonus() const;    // false during the tutorial
    // Called before the coin shop opens and before each purchase in it. If this screen cannot be used any more, such as
    // that of a closed event, moves to another one and returns true.
    virtual bool leaveIfClosed() { return false; }
    virtual void onCoinShopClosed() {}  // called when the player has closed the coin shop
    virtual void onPause() {}           // called when the player leaves the app
    bool isCovered() const;             // whether a popup or a login bonus covers the screen
    // Shows new login bonuses. An override that moves to another screen must not call this: the bonuses would be
    // granted, but vanish unseen.
    virtual void onResume();                  // called when the player returns to the app
    virtual void onExecSceneTransition();     // called when the player leaves for another screen: saves the game
    virtual void onTapMenu(MenuBtn button);   // called for each button of the global menu
    virtual void showLevelUpPopupIfNeeded();  // event items may have raised the party's level
    // `banner` holds a "tap_action" (a BannerAction) and, for some actions, an "event_id".
    virtual void onTapEventBanner(const engine::Value& banner);  // moves to what the banner advertises
    virtual void confirmDataMigrationProgress();  // asks the server whether the player has moved to another phone
    virtual void finishMigraion();                // tells the player that the game has moved to the other phone
    // Called when a reward video, or the ad shown in its place, reports its progress. AdService has given the reward by
    // then, so the screen only has to show it.
    virtual void onVideoAdFailedToStart() {}
    virtual void onVideoAdRewarded() {}
    virtual void onVideoAdFinished() {}
    // Called when the server has answered. Shows or removes the maintenance screen.
    bool onGetServerTime(bool isMaintenance);  // returns false during maintenance
    void setMaintenanceVisible(bool visible);  // shows that the server is in maintenance
    bool isMaintenanceVisible() const { return _maintenance; }
    void showErrorPopup(int code);  // tells that the data cannot be saved any more

private:
    void addSidePicture(float x, engine::Vec2 anchor);  // fills the space beside the screen, on a wide display
    void listenToVideos();                              // connects the events of reward videos
    void listenToGame();                                // connects the events to which every screen reacts
    void showLastingAlerts();                           // shows what the player has to know on every screen
    void showUnseenCoinBonus();                         // shows the gifts that came with a pack of coins
    void resumeFromBackground(bool isMaintenance);      // called when the player returns to the app
    void moveAfterMaintenance();                        // makes the move that the player wanted during it
    void askWhetherPlayerHasMoved();                    // to another phone
    void openCoinShop(const std::map<std::string, std::string>& prices);  // by the store's product ids

    void moveUnlessInMaintenance(std::function<SceneStackInfo()> chooseTarget);  // the start of every move
    void storeScrollPosition();                                 // for when the player comes back to this screen
    void moveAfterUrgentScreens(const SceneStackInfo& target);  // shows a due login bonus first
    bool moveToUrgentScreen();  // returns false if nothing is due, such as the login bonus
    bool restartGameIfDue();    // returns false if the game can go on
    void startMoving(const SceneStackInfo& entry, bool restartsGame = false);  // locks this screen, and leaves it
    void restartGameIfOnline();                                                // offline, the player can go on
    void showAlertAndRestartGame(const std::string& message);                  // the alert's button restarts the game
    void goOnIfUpToDate(const std::function<void()>& upToDate);                // else restarts the game
    void replaceThisScreen(const SceneStackInfo& entry);                       // moves at once, also during maintenance

    void moveUnlessCurrent(const SceneStackInfo& entry);  // for a button of the menu
    void moveToCharaSelect();                             // lets the player dress the party
    void moveToCasino();            // from the menu; closes the menu if the player is there already
    void moveToBoardOfOpenEvent();  // does nothing when the player is there already

    engine::Node* _wrapNode = nullptr;
    CSMaintenanceScene* _maintenance = nullptr;
    std::function<SceneStackInfo()> _moveAfterMaintenance;  // returns where the player wanted to go during maintenance
    SceneAlerts _alerts{this};
    CSMenu* _menu = nullptr;
    engine::ListView* _list = nullptr;  // the list whose scroll position is kept; null on a screen without one
    int _popupZ = engine::topmost;      // the depth of the popups that the menu and the banners open
    bool _isMoving = false, _showsCoinBonus = false;
};
