#pragma once
#include "Csb/Common/Game/CSMenu.h"
#include "Scene/SceneAlerts.h"
#include "SceneStackInfo.h"
#include "engine/base/Value.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ListView.h"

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
    void detach(engine::Node* child, bool cleanUp) override;
    engine::Node* lookUp(const std::string& name) const override;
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
    void moveToBackScene();
    // Leaves this screen for what `chooseTarget` returns: the previous screen with other parameters, or another one.
    void moveBack(std::function<SceneStackInfo(const SceneStackInfo& previous)> chooseTarget);
    void moveToHomeScene();        // moves to the board or room where the player was last
    void moveToGlobalMenuScene();  // moves to the screen on which the player opened the global menu
    // Both play the event's opening story first, if the player has not seen that story.
    void moveToEventBoard(bool menuOpen = false);  // moves to the board of the event that is open now
    void moveToEventInfo(int eventId, TransitionPW::Type transition = TransitionPW::Type::Cut);
    // Moves to `entry`, from which "back" does not lead here.
    void moveScene(const SceneStackInfo& entry);
    virtual void cancelMoveScene() { _isMoving = false; }
    // Both lead to the beginning of the game. "Back" leads from there to no earlier screen.
    void moveToLogoScene();
    void moveToTitleScene();

    // ---- Alerts: one at a time (SceneAlerts) ----
    // Shows an alert, unless the player sees another one: then this returns null, and the alert never appears.
    CSPopupAlert* setAlertVisible(CSPopupAlert::BtnType type, const std::string& message);
    // Shows an alert that the player must see, as soon as the earlier ones have closed. Never returns null.
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);
    CSPopupAlert* showAlertAndMoveToLogoScene(const std::string& message);
    CSPopupAlert* showAlertAndMoveToTitleScene(const std::string& message);
    virtual void showAlertAndMoveToSettingScene();  // tells a banned player that only the settings stay open
    virtual void showCommunicationAlertPopup();     // tells the player that a request has failed
    void setCommunicationAlertVisible();  // shows the alert about a silent server until the server's time is known

    // ---- The global menu ----
    // Adds the menu at depth `z`; the popups that its buttons open get the depth `giftPopupZ`. The menu is open already
    // when the player comes back to a screen that they have left through it.
    virtual void initMenu(int z, int giftPopupZ);
    CSMenu* getMenu() const { return _menu; }  // null on screens without one

    // ---- Coins ----
    // Opens the coin shop over this screen.
    virtual void showCoinShop();

    // ---- Notices ----
    // Shows the announcements one after the other. Calls `markSeen` for each of them, so that the player never sees it
    // again, and `done` when the last one has closed.
    void showAnnouncePopup(std::vector<AnnounceDTO> queue, std::function<void(int id)> markSeen,
                           std::function<void()> done = {});
    // Tells the player that the party has levelled up in a dungeon.
    void showLevelUpPopup(int eventId, std::function<void()> hidden = {});
    // Shows the gifts that came with a pack of coins. Without any gift, calls `closed` at once.
    void showCoinBonusPopup(const std::vector<BonusItemDTO>& items, std::function<void()> closed);
    // When a collaboration with another title has begun or ended, both show an alert and return true. The alert of the
    // first one restarts the game, that of the second one leads to the title.
    bool showCollaboPopup();
    bool showCollaboPopupAfterTutorial();
    // Asks the server whether there is new master data. If not, calls `upToDate`. If so, shows an alert whose button
    // restarts the game, which then fetches the data.
    void updateMasterData(std::function<void()> upToDate);

protected:
    virtual void initUI();  // builds the screen; an override calls this first
    // When the player comes back to this screen, scrolls `list` to where they left it. Call this after filling the
    // list.
    void keepScrollPosition(engine::ListView* list);
    virtual const char* music() const { return nullptr; }  // null: the previous screen's music plays on
    // Grants the new extra login bonuses and shows them above everything else. Returns null when there are none, or
    // when canShowExtraLoginBonus() is false.
    CSExtraLoginBonusScene* showExtraLoginBonus();
    virtual bool canShowExtraLoginBonus() const;
    // Called before the coin shop opens and before each purchase in it. A screen that may have to close instead, such
    // as that of an event, overrides this, leaves itself and returns false.
    virtual bool willSellCoins() { return true; }
    virtual void onCoinShopClosed() {}
    virtual void onPause() {}
    bool isCovered() const;  // whether a popup or a login bonus covers the screen
    // Called when the player returns to the app. Shows new login bonuses. An override that moves to another screen must
    // not call this: the bonuses would be granted, but vanish unseen.
    virtual void onResume();
    virtual void onExecSceneTransition();  // called when the player leaves for another screen: saves the game
    virtual void onTapMenu(MenuBtn button);
    virtual void showLevelUpPopupIfNeeded();
    // `banner` holds a "tap_action" (a BannerAction) and, for some actions, an "event_id".
    virtual void onTapEventBanner(const engine::Value& banner);
    virtual void confirmDataMigrationProgress();  // asks the server whether the player has moved to another phone
    virtual void finishMigraion();                // tells the player that the game has moved to the other phone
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
    void addSidePicture(float x, engine::Vec2 anchor);
    void listenToGame();
    void showUnseenCoinBonus();
    void resumeFromBackground(bool isMaintenance);

    void moveUnlessInMaintenance(std::function<SceneStackInfo()> chooseTarget);
    void storeScrollPosition();
    void moveAfterUrgentScreens(const SceneStackInfo& target);
    bool moveToUrgentScreen();
    bool restartGameIfDue();
    void startMoving(const SceneStackInfo& entry, bool restartsGame = false);
    void restartGameIfOnline();
    void showAlertAndRestartGame(const std::string& message);
    void replaceThisScreen(const SceneStackInfo& entry);

    void moveUnlessCurrent(const SceneStackInfo& entry);
    void moveToCharaSelect();
    void moveToCasino();
    void moveToOpenEvent();

    engine::Node* _wrapNode = nullptr;
    CSMaintenanceScene* _maintenance = nullptr;
    std::function<SceneStackInfo()> _moveAfterMaintenance;  // returns where the player wanted to go during maintenance
    SceneAlerts _alerts{this};
    CSMenu* _menu = nullptr;
    engine::ListView* _list = nullptr;  // the list whose scroll position is kept; null on a screen without one
    int _popupZ = engine::topmost;      // the depth of the popups that the menu and the banners open
    bool _isMoving = false, _showsCoinBonus = false;
};
