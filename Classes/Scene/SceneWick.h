#pragma once
#include "Csb/Common/Game/CSMenu.h"
#include "Csb/Common/Game/CSPopupAlert.h"
#include "SceneStackInfo.h"
#include "engine/base/Value.h"
#include "engine/scene/Scene.h"

class AnnounceService;
class CSExtraLoginBonusScene;
class CSMaintenanceScene;
struct AnnounceDTO;

// What all screens of the game share. The screen's content stands in a wrap node, centred on the 640 points of the
// design; whatever is added to the scene lands there. Any screen answers a return from the background and reward
// videos, shows at most one alert, and knows how to move on.
class SceneWick : public engine::Scene {
public:
    bool init() override;
    engine::Node* getWrapNode() const { return _wrapNode; }

    void attach(engine::Node* child, int z, const std::string& name) override;
    void detach(engine::Node* child, bool cleanUp) override;
    engine::Node* lookUp(const std::string& name) const override;
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    void onExit() override;

    // ---- Moving on ----
    // A move that maintenance refuses is kept, and made when the maintenance screen goes.
    // To another screen, with this one to come back to; `menuOpen`: with its global menu open.
    void moveToNextSceneWithSceneStackInfo(const SceneStackInfo& entry, bool menuOpen = false);
    void moveToBackScene();
    // Back, but to where `instead` says, which is told where the way back leads.
    void moveBack(std::function<SceneStackInfo(const SceneStackInfo& previous)> instead);
    void moveToHomeScene();
    void moveToGlobalMenuScene();
    void moveToEventInfo(int eventId);  // with the story that begins it, when the player has not heard it
    // Straight to a screen, unless something more urgent comes first: new master data, a notice, a login bonus.
    void moveScene(const SceneStackInfo& entry);
    virtual void cancelMoveScene() { _isMoving = false; }
    // These start the game over and leave no way back.
    void moveToLogoScene();
    void moveToTitleScene();

    // ---- Alerts: one at a time ----
    // Null when one is shown already.
    CSPopupAlert* setAlertVisible(CSPopupAlert::BtnType type, const std::string& message);
    // For an alert that must not be lost, such as the only way on: it waits for its turn. Never null.
    CSPopupAlert* queueAlert(CSPopupAlert::BtnType type, const std::string& message);
    CSPopupAlert* showAlertAndMoveToLogoScene(const std::string& message);
    CSPopupAlert* showAlertAndMoveToTitleScene(const std::string& message);
    virtual void showAlertAndMoveToSettingScene();
    virtual void showCommunicationAlertPopup();
    // Until the server's time is known: its button asks for it again. Afterwards the alert goes.
    void setCommunicationAlertVisible();

    // ---- The global menu ----
    // Puts it at that z; its gift box, news and what banners show open at the other one. It is open when the player
    // comes back through it.
    virtual void initMenu(int z, int giftPopupZ);
    CSMenu* getMenu() const { return _menu; }  // null on screens without one

    // ---- Coins ----
    // The shop that sells them, over whatever this screen shows.
    virtual void showCoinShop();

    // ---- Notices ----
    // News that pop up by themselves, one after the other; `setWatched` notes each, and `done` comes after the last.
    void showAnnouncePopup(std::vector<AnnounceDTO> queue, void (AnnounceService::*setWatched)(int id),
                           std::function<void()> done = {});
    // The party in an open dungeon has become stronger.
    virtual void showLevelUpPopup(std::function<void()> hidden = {});
    // What came on top of a purchase of coins, if anything did.
    void showCoinBonusPopup(int packType);
    // Whether a collaboration began or ended, and the player was told; the game then starts over.
    bool showCollaboPopup();
    bool showCollaboPopupAfterTutorial();
    // Runs `upToDate` unless the server has newer master data, which starts the game over.
    void updateMasterData(std::function<void()> upToDate);

protected:
    virtual void initUI();
    // Gives the extra login bonuses that are new and shows them on top of all; null when there are none, or when this
    // screen is no place for them.
    CSExtraLoginBonusScene* showExtraLoginBonus();
    virtual bool canShowExtraLoginBonus() const;
    virtual bool willSellCoins() { return true; }  // asked before the coin shop opens, and before each pack
    virtual void onPause() {}
    virtual void onResume();
    virtual void onExecSceneTransition();
    virtual void onTapMenu(MenuBtn button);
    virtual void showLevelUpPopupIfNeeded();
    // `banner` tells its "tap_action", and the "event_id" that some of them need.
    virtual void onTapEventBanner(const engine::Value& banner);
    virtual void confirmDataMigrationProgress();
    virtual void finishMigraion();
    virtual void onVideoAdFailedToStart();
    // A video of a board pays on whatever screen the player is when it ends.
    virtual void onVideoAdRewarded();
    virtual void onVideoAdFinished();
    void recoverDiceCount();  // for a video, or what took its place
    // Shows or removes the maintenance screen; whether the game can go on.
    bool onGetServerTime(bool isMaintenance);
    void setMaintenanceVisible(bool visible);
    bool isMaintenanceVisible() const { return _maintenance; }
    void showErrorPopup(int code);

private:
    void listenToVideoAds();
    void loadAdMobVideoIfNeeded();
    void resumeFromBackground(bool isMaintenance);
    void retryServerTime();
    bool showCollaboPopup(CSPopupAlert* (SceneWick::*show)(const std::string&));
    void showNextAlert();
    void tryMove(std::function<SceneStackInfo()> chooseWay);
    bool isMoveInterrupted();
    void startMoving(const SceneStackInfo& entry);
    void moveUnlessCurrent(const SceneStackInfo& entry);
    void moveToCasino();
    void moveToOpenEvent();

    engine::Node* _wrapNode = nullptr;
    CSMaintenanceScene* _maintenance = nullptr;
    std::function<SceneStackInfo()> _refusedMove;
    std::vector<engine::RefPtr<CSPopupAlert>> _waitingAlerts;
    engine::RefPtr<CSPopupAlert> _communicationAlert;
    CSMenu* _menu = nullptr;
    int _popupZ = engine::topmost;
    bool _isMoving = false, _canRetry = true;
};
