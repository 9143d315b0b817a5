#pragma once
#include "Csb/Common/Game/CSMenu.h"
#include "Scene/SceneAlerts.h"
#include "SceneStackInfo.h"
#include "engine/base/Value.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ListView.h"

class AnnounceService;
class CSExtraLoginBonusScene;
class CSMaintenanceScene;
struct AnnounceDTO;
struct BonusItemDTO;

// The base of every screen. It handles returns from the background, shows alerts and the global menu, and moves to
// other screens. What is added to the scene goes into its wrap node, which centres the 640 points of the design on a
// wider display.
class SceneWick : public engine::Scene {
public:
    SceneWick();
    bool init() override;
    engine::Node* getWrapNode() const { return _wrapNode; }

    void attach(engine::Node* child, int z, const std::string& name) override;
    void detach(engine::Node* child, bool cleanUp) override;
    engine::Node* lookUp(const std::string& name) const override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    void onExit() override;
    // Empty: a developer who needs the ad banner out of the way can hide and show it here.
    void hideAdstirBannerForDebug() {}
    void showAdstirBannerForDebug() {}

    // ---- Moving to other screens ----
    // During maintenance, a move only shows the maintenance screen; it is made when that closes.
    //
    // Moves to `entry` and pushes this screen on the back stack; `menuOpen` reopens its global menu on return.
    void moveToNextSceneWithSceneStackInfo(const SceneStackInfo& entry, bool menuOpen = false);
    void moveToBackScene();
    // Pops the back stack, and moves to the screen that `chooseTarget` returns for the popped entry.
    void moveBack(std::function<SceneStackInfo(const SceneStackInfo& previous)> chooseTarget);
    void moveToHomeScene();
    void moveToGlobalMenuScene();
    // These play the event's opening story first, if the player has not seen it.
    void moveToEventBoard(bool menuOpen = false);  // of the event that is open now
    void moveToEventInfo(int eventId, TransitionPW::Type transition = TransitionPW::Type::Cut);
    // Moves to `entry` without pushing this screen. New master data, a notice or a login bonus may come first.
    void moveScene(const SceneStackInfo& entry);
    virtual void cancelMoveScene() { _isMoving = false; }
    // These restart the game and clear the back stack.
    void moveToLogoScene();
    void moveToTitleScene();

    // ---- Alerts: one at a time (SceneAlerts) ----
    // Shows an alert. Returns null when one is already showing.
    CSPopupAlert* setAlertVisible(CSPopupAlert::BtnType type, const std::string& message);
    // Shows an alert as soon as no other is showing; use it for alerts that must not be lost. Never returns null.
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);
    CSPopupAlert* showAlertAndMoveToLogoScene(const std::string& message);
    CSPopupAlert* showAlertAndMoveToTitleScene(const std::string& message);
    virtual void showAlertAndMoveToSettingScene();
    virtual void showCommunicationAlertPopup();
    void setCommunicationAlertVisible();  // only while the server's time is unknown

    // ---- The global menu ----
    // Adds the menu at `z`; its gift box, news and banner popups open at `giftPopupZ`. The menu starts open when the
    // player left this screen through it.
    virtual void initMenu(int z, int giftPopupZ);
    CSMenu* getMenu() const { return _menu; }  // null on screens without one

    // ---- Coins ----
    // Opens the coin shop over this screen.
    virtual void showCoinShop();

    // ---- Notices ----
    // Shows the announcements one after the other. Calls `setWatched` for each, and `done` when the last is closed.
    void showAnnouncePopup(std::vector<AnnounceDTO> queue, void (AnnounceService::*setWatched)(int id),
                           std::function<void()> done = {});
    // Tells the player that the party has levelled up in a dungeon.
    void showLevelUpPopup(int eventId, std::function<void()> hidden = {});
    // Shows the gifts that came with a pack of coins. Without any, calls `closed` at once.
    void showCoinBonusPopup(const std::vector<BonusItemDTO>& items, std::function<void()> closed);
    // If a collaboration has begun or ended, shows an alert that restarts the game, and returns true.
    bool showCollaboPopup();
    bool showCollaboPopupAfterTutorial();
    // Asks the server for the version of the master data. Calls `upToDate` if the game has that one, else shows an
    // alert that restarts the game. A second call within the same second uses the last answer.
    void updateMasterData(std::function<void()> upToDate);

protected:
    virtual void initUI();
    // Restores the scroll position of `list` on a return to this screen. Call after filling it.
    void keepScrollPosition(engine::ListView* list);
    virtual const char* music() const { return nullptr; }  // null: the previous screen's music plays on
    // Grants the new extra login bonuses and shows them above everything else. Returns null when there are none, or
    // when canShowExtraLoginBonus() is false.
    CSExtraLoginBonusScene* showExtraLoginBonus();
    virtual bool canShowExtraLoginBonus() const;
    // Called before the coin shop opens and before each purchase in it. An override may leave the screen, and return
    // false.
    virtual bool willSellCoins() { return true; }
    virtual void onCoinShopClosed() {}
    virtual void onPause() {}
    bool isCovered() const;  // by a popup or a login bonus
    // Called when the player returns to the app. Shows new login bonuses. An override that moves to another screen must
    // not call this: the bonuses would be granted, but vanish unseen.
    virtual void onResume();
    virtual void onExecSceneTransition();
    virtual void onTapMenu(MenuBtn button);
    virtual void showLevelUpPopupIfNeeded();
    // `banner` holds a "tap_action" (a BannerAction) and, for some actions, an "event_id".
    virtual void onTapEventBanner(const engine::Value& banner);
    virtual void confirmDataMigrationProgress();
    virtual void finishMigraion();
    // Called when a reward video, or the ad shown in its place, reports its progress. AdService has given the reward by
    // then, so the screen only has to show it.
    virtual void onVideoAdFailedToStart() {}
    virtual void onVideoAdRewarded() {}
    virtual void onVideoAdFinished() {}
    // Called when the server has answered. Shows or removes the maintenance screen; returns false during maintenance.
    bool onGetServerTime(bool isMaintenance);
    void setMaintenanceVisible(bool visible);
    bool isMaintenanceVisible() const { return _maintenance; }
    void showErrorPopup(int code);

private:
    void showUnseenCoinBonus();
    void resumeFromBackground(bool isMaintenance);
    void tryMove(std::function<SceneStackInfo()> chooseTarget);
    void storeScrollPosition();
    bool interruptMoveIfNeeded();
    bool startOverIfDue();
    void startMoving(const SceneStackInfo& entry, bool startsOver = false);
    // Restarts the game if the server answers. If not, it could not start again, so it only opens the current entry of
    // SceneManager: the target of the move under way, else this screen anew.
    void startOverIfOnline();
    void showAlertAndStartOverIfOnline(const std::string& message);
    void startOver(const SceneStackInfo& entry);
    void moveUnlessCurrent(const SceneStackInfo& entry);
    void moveToCharaSelect();
    void moveToCasino();
    void moveToOpenEvent();

    engine::Node* _wrapNode = nullptr;
    CSMaintenanceScene* _maintenance = nullptr;
    std::function<SceneStackInfo()> _refusedMove;  // during maintenance: the argument of tryMove()
    SceneAlerts _alerts{this};
    CSMenu* _menu = nullptr;
    engine::ListView* _list = nullptr;  // whose scroll position is kept; null: none
    int _popupZ = engine::topmost;
    bool _isMoving = false, _showsCoinBonus = false;
};
