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

// The base of every screen: alerts, the global menu, moves to other screens, and the player's return to the app. All
// children are added to the wrap node, which is 640 points wide, in the middle of a wider display.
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
    // Empty: for a developer to fill in while debugging.
    void hideAdstirBannerForDebug() {}
    void showAdstirBannerForDebug() {}

    // ---- Moving to other screens. All but the last two first wait for the end of a maintenance ----
    // "Back" leads here again. `menuOpen`: whether the global menu is open then.
    void moveToNextSceneWithSceneStackInfo(const SceneStackInfo& entry, bool menuOpen = false);
    void moveToBackScene();
    // `chooseTarget` may return the previous screen with other parameters, or another one.
    void moveBack(std::function<SceneStackInfo(const SceneStackInfo& previous)> chooseTarget);
    void moveToHomeScene();        // the board or room where the player was last
    void moveToGlobalMenuScene();  // the screen on which the player opened the global menu
    // These two moves first play the event's opening story, if the player has not seen it.
    void moveToEventBoard(bool menuOpen = false);  // of the event that is open now
    void moveToEventInfo(int eventId, TransitionPW::Type transition = TransitionPW::Type::Cut);
    void moveScene(const SceneStackInfo& entry);  // "back" does not return here
    virtual void cancelMoveScene() { _isMoving = false; }
    void moveToLogoScene();  // restarts the game
    void moveToTitleScene();

    // ---- Alerts, one at a time ----
    // While another alert is open, setAlertVisible() shows nothing, and returns null; queueAlert() waits.
    CSPopupAlert* setAlertVisible(CSPopupAlert::BtnType type, const std::string& message);
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);
    CSPopupAlert* showAlertAndMoveToLogoScene(const std::string& message);
    CSPopupAlert* showAlertAndMoveToTitleScene(const std::string& message);
    virtual void showAlertAndMoveToSettingScene();  // tells players that they are banned
    virtual void showCommunicationAlertPopup();     // called when a request has failed
    void setCommunicationAlertVisible();            // until the server answers

    // ---- The global menu ----
    // `giftPopupZ`: the depth of the popups that the menu's buttons open.
    virtual void initMenu(int z, int giftPopupZ);
    CSMenu* getMenu() const { return _menu; }  // null on screens without the global menu

    // ---- Coins ----
    virtual void showCoinShop();

    // ---- Notices ----
    void showAnnouncePopup(std::vector<AnnounceDTO> queue, std::function<void(int id)> markSeen,
                           std::function<void()> done = {});
    // The party has reached a new level in a dungeon.
    void showLevelUpPopup(int eventId, std::function<void()> hidden = {});
    // Without items, calls `closed` at once.
    void showCoinBonusPopup(const std::vector<BonusItemDTO>& items, std::function<void()> closed);
    // If a collaboration with another brand has begun or ended, these two functions open an alert that says so, and
    // return true.
    bool showCollaboPopup();               // its button restarts the game
    bool showCollaboPopupAfterTutorial();  // its button leads to the title
    // Restarts the game if there is newer master data, else calls `onUpToDate`.
    void updateMasterData(std::function<void()> onUpToDate);

protected:
    virtual void initUI();  // an override calls this first
    // For when the player comes back to this screen. Call it after filling the list.
    void keepScrollPosition(engine::ListView* list);
    virtual const char* music() const { return nullptr; }  // null: the music goes on
    // Also gives the player the bonuses. While canShowExtraLoginBonus() returns false, they wait.
    CSExtraLoginBonusScene* showExtraLoginBonus();  // null if there are none
    virtual bool canShowExtraLoginBonus() const;    // false during the tutorial
    // Called before the coin shop opens and before each purchase in it. If this screen's event has closed, for example,
    // moves to another one and returns true.
    virtual bool leaveIfClosed() { return false; }
    virtual void onCoinShopClosed() {}
    virtual void onPause() {}  // called when the player leaves the app
    bool isCovered() const;    // by a popup or a login bonus
    // Shows new login bonuses. An override that moves to another screen must not call this, or they vanish unseen.
    virtual void onResume();
    virtual void onExecSceneTransition();  // saves the game
    virtual void onTapMenu(MenuBtn button);
    virtual void showLevelUpPopupIfNeeded();  // a level that the party has reached by event items
    // The payload `banner` has a "tap_action" (a BannerAction) and, for some actions, an "event_id".
    virtual void onTapEventBanner(const engine::Value& banner);
    virtual void confirmDataMigrationProgress();
    virtual void finishMigraion();  // tells the player that the game has moved to another phone
    // For a reward video, or the ad in its place. AdService has given the reward by then: the screen only shows it.
    virtual void onVideoAdFailedToStart() {}
    virtual void onVideoAdRewarded() {}
    virtual void onVideoAdFinished() {}
    void onGetServerTime(bool isMaintenance);
    void setMaintenanceVisible(bool visible);
    bool isMaintenanceVisible() const { return _maintenance; }
    void showErrorPopup(int code);  // the data cannot be saved any more

private:
    void addSidePicture(float x, engine::Vec2 anchor);
    void subscribeToVideoEvents();
    void subscribeToGameEvents();
    void showLastingAlerts();
    void showUnseenCoinBonus();
    void resumeFromBackground(bool isMaintenance);
    void moveAfterMaintenance();
    void requestMigrationState();
    // `prices`: by product.
    void openCoinShop(const std::map<std::string, std::string>& prices);

    void moveUnlessInMaintenance(std::function<SceneStackInfo()> chooseTarget);
    void storeScrollPosition();
    void saveAndMove(const std::function<SceneStackInfo()>& chooseTarget);
    void moveAfterLoginBonus(const SceneStackInfo& target);
    bool moveToUrgentScreen();
    bool restartGameIfDue();
    void startSceneChange(const SceneStackInfo& entry, bool restartsGame = false);
    void restartGameIfOnline();
    void showAlertAndRestartGame(const std::string& message);
    void restartIfOutdated(const std::function<void()>& onUpToDate);
    void replaceThisScreen(const SceneStackInfo& entry);  // at once, while other moves wait for the end of maintenance

    // For the menu's buttons. On the button's own screen, they only close the menu.
    void moveUnlessCurrent(const SceneStackInfo& entry);
    void moveToCharaSelect();
    void moveToCasino();
    void moveToBoardOfOpenEvent();

    engine::Node* _wrapNode = nullptr;
    CSMaintenanceScene* _maintenance = nullptr;
    std::function<SceneStackInfo()> _moveAfterMaintenance;
    SceneAlerts _alerts{this};
    CSMenu* _menu = nullptr;
    engine::ListView* _list = nullptr;  // set by keepScrollPosition(), or null
    int _popupZ = engine::topmost;      // only for news, and for popups that the menu and the banners open
    bool _isMoving = false, _showsCoinBonus = false;
};
