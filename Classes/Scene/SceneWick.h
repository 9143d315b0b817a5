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

// The base of every screen. It shows alerts and the global menu, moves to other screens, and resumes the game when the
// player returns to the app. All children are added to the wrap node. On a wide display, this node is in the middle,
// and as wide as the screens' design: 640 points.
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
    // Both functions are empty. While debugging, a developer can fill them in to hide and show the ad banner.
    void hideAdstirBannerForDebug() {}
    void showAdstirBannerForDebug() {}

    // ---- Moving to other screens ----
    // While the server is in maintenance, all of these functions first show the maintenance screen, and move when it
    // has closed.
    //
    // Moves to another screen, whose button "back" leads here again. `menuOpen`: whether the global menu is open when
    // the player comes back.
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
    void moveScene(const SceneStackInfo& entry);           // moves to a screen from which "back" does not return here
    virtual void cancelMoveScene() { _isMoving = false; }  // lets the player move to another screen again
    void moveToLogoScene();                                // restarts the game
    void moveToTitleScene();                               // moves to the title screen, from which "back" leads nowhere

    // ---- Alerts: one at a time (SceneAlerts) ----
    // setAlertVisible() shows nothing, and returns null, while another alert is open. queueAlert() shows its alert when
    // the others have closed.
    CSPopupAlert* setAlertVisible(CSPopupAlert::BtnType type, const std::string& message);
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);
    // The next two functions show an alert with `message`. The alert's button restarts the game, or leads to the title.
    CSPopupAlert* showAlertAndMoveToLogoScene(const std::string& message);
    CSPopupAlert* showAlertAndMoveToTitleScene(const std::string& message);
    virtual void showAlertAndMoveToSettingScene();  // tells players that they are banned, and leads to the settings
    virtual void showCommunicationAlertPopup();     // tells the player that a request has failed
    void setCommunicationAlertVisible();            // if the server has not answered, shows an alert until it answers

    // ---- The global menu ----
    // `giftPopupZ` is the depth of the popups that the menu's buttons open. If the player has left this screen through
    // the menu, the menu is open again when they come back.
    virtual void initMenu(int z, int giftPopupZ);  // adds the global menu at depth `z`
    CSMenu* getMenu() const { return _menu; }      // returns null on screens without the global menu

    // ---- Coins ----
    virtual void showCoinShop();  // opens the coin shop over this screen

    // ---- Notices ----
    // Shows the announcements one after the other, and then calls `done`. `markSeen` is called for each announcement,
    // so that the player never sees it again.
    void showAnnouncePopup(std::vector<AnnounceDTO> queue, std::function<void(int id)> markSeen,
                           std::function<void()> done = {});
    // Shows that the party has reached a new level in a dungeon, and then calls `hidden`.
    void showLevelUpPopup(int eventId, std::function<void()> hidden = {});
    // Shows the gifts that came with a pack of coins, and then calls `closed`. Without gifts, calls `closed` at once.
    void showCoinBonusPopup(const std::vector<BonusItemDTO>& items, std::function<void()> closed);
    // If a collaboration with another brand has begun or ended, both functions tell the player by an alert, and return
    // true. The alert's button restarts the game, or leads to the title.
    bool showCollaboPopup();               // shows an alert that restarts the game
    bool showCollaboPopupAfterTutorial();  // shows an alert that leads to the title
    // Restarts the game if there is newer master data, else calls `onUpToDate`.
    void updateMasterData(std::function<void()> onUpToDate);

protected:
    virtual void initUI();  // builds the screen; an override calls this first
    // Call this after filling the list. When the player comes back to this screen, the list is where they left it.
    void keepScrollPosition(engine::ListView* list);       // stores and restores how far the list is scrolled
    virtual const char* music() const { return nullptr; }  // returns this screen's music; null: the music goes on
    // Gives the player the new extra login bonuses, and shows them in front of everything else. While
    // canShowExtraLoginBonus() returns false, the bonuses wait.
    CSExtraLoginBonusScene* showExtraLoginBonus();  // returns null when there is no bonus to show
    virtual bool canShowExtraLoginBonus() const;    // returns false during the tutorial
    // Called before the coin shop opens and before each purchase in it. If this screen cannot be used any more, for
    // example because its event has closed, moves to another screen and returns true.
    virtual bool leaveIfClosed() { return false; }
    virtual void onCoinShopClosed() {}
    virtual void onPause() {}  // called when the player leaves the app
    bool isCovered() const;    // returns whether a popup or a login bonus covers the screen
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
    // Shows the maintenance screen during maintenance. Otherwise removes that screen, and updates the alert that says
    // that the server does not answer: shows it if common()->hasServerTime() is false, else removes it.
    void onGetServerTime(bool isMaintenance);
    void setMaintenanceVisible(bool visible);  // true: shows that the server is in maintenance
    bool isMaintenanceVisible() const { return _maintenance; }
    void showErrorPopup(int code);  // says that the data cannot be saved any more, and shows `code`

private:
    void addSidePicture(float x, engine::Vec2 anchor);  // fills the space beside the screen, on a wide display
    void subscribeToVideoEvents();
    void subscribeToGameEvents();                   // subscribes to the GameEvents to which every screen reacts
    void showLastingAlerts();                       // shows on this screen the alerts for problems that still last
    void showUnseenCoinBonus();                     // shows the gifts that came with a pack of coins
    void resumeFromBackground(bool isMaintenance);  // called when the player returns to the app
    void moveAfterMaintenance();   // opens the screen to which the player wanted to move during the maintenance
    void requestMigrationState();  // asks the server whether the player has moved to another phone
    // Called when the store has told the prices of its products. `prices` has them by the products' ids.
    void openCoinShop(const std::map<std::string, std::string>& prices);

    // Every move to another screen begins here. `chooseTarget` returns that screen. During maintenance, the move waits.
    void moveUnlessInMaintenance(std::function<SceneStackInfo()> chooseTarget);
    void storeScrollPosition();  // remembers how far the list is scrolled, for when the player comes back
    // Saves the game, and moves to the screen that `chooseTarget` returns.
    void saveAndMove(const std::function<SceneStackInfo()>& chooseTarget);
    // Moves to `target`. If a restart of the game or the daily login bonus is due, that comes instead.
    void moveAfterLoginBonus(const SceneStackInfo& target);
    // If a restart of the game or the daily login bonus is due, starts that and returns true.
    bool moveToUrgentScreen();
    bool restartGameIfDue();  // returns false if the game can go on without a restart
    // Moves to the screen `entry` now. `restartsGame`: restarts the game instead, if the server answers.
    void startSceneChange(const SceneStackInfo& entry, bool restartsGame = false);
    // Restarts the game. If the server does not answer, the player goes on without a restart.
    void restartGameIfOnline();
    void showAlertAndRestartGame(const std::string& message);  // shows an alert whose button restarts the game
    // If there is newer master data, an alert restarts the game. Otherwise, calls `onUpToDate`.
    void restartIfOutdated(const std::function<void()>& onUpToDate);
    void replaceThisScreen(const SceneStackInfo& entry);  // opens the screen `entry` at once, even during maintenance

    // These functions are for the menu's buttons. If the player is on the button's screen already, they only close the
    // menu.
    void moveUnlessCurrent(const SceneStackInfo& entry);  // moves to the screen `entry`
    void moveToCharaSelect();                             // moves to the screen where the player dresses the party
    void moveToCasino();
    void moveToBoardOfOpenEvent();  // moves to the board of the event that is open now

    engine::Node* _wrapNode = nullptr;
    CSMaintenanceScene* _maintenance = nullptr;
    std::function<SceneStackInfo()> _moveAfterMaintenance;  // returns where the player wanted to go during maintenance
    SceneAlerts _alerts{this};
    CSMenu* _menu = nullptr;
    engine::ListView* _list = nullptr;  // set by keepScrollPosition(): the list whose scroll position is kept, or null
    int _popupZ = engine::topmost;      // the depth of the popups that the menu and the banners open
    bool _isMoving = false, _showsCoinBonus = false;
};
