#include "Scene/SceneWick.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSMaintenanceScene.h"
#include "Csb/ShopScene/CSPopupShopC.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Scene/LoadingScene.h"
#include "Scene/Shop/ShopScene.h"
#include "SceneManager.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DebugService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/GachaService.h"
#include "SoundManager.h"
#include "Utils/DEBUG_TRACE_LOG.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

static void textureCachePeriodicClear(float) {
    DEBUG_TRACE_LOG trace;
    dropUnusedPictures();
}

namespace {

constexpr float designWidth = 640;

// Adds the button that opens the debug menu.
void addDebugBtn(SceneWick* scene) {
    auto* button = make<Text>("DEBUG", 24.f);
    button->setName("btn_debug");
    button->setOutline({0, 0, 0}, 3);
    button->setPosition({designWidth / 2, 1116});
    button->onTouch([scene](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) scene->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::DebugMenu));
    });
    scene->addChild(button, topmost);
}

}  // namespace

SceneWick::SceneWick() {
    _alerts.onAnswer = [this](bool isMaintenance) {
        if (onGetServerTime(isMaintenance)) onResume();
    };
}

// ---- The wrap node ----

bool SceneWick::init() {
    initUI();
    return true;
}

void SceneWick::initUI() {
    _wrapNode = make<Node>();
    _wrapNode->setX((size().width - designWidth) / 2);
    Scene::attach(_wrapNode, 0, "");
    // On a screen wider than the design, mask both sides.
    if (size().width <= designWidth) return;
    for (float side : {0.f, 1.f}) {
        auto* mask = make<Sprite>("iPad.jpg");
        if (!mask) return;
        mask->setAnchor({1 - side, 0});
        mask->setPosition({_wrapNode->position().x + side * designWidth, 0});
        Scene::attach(mask, topmost, "");
    }
}

void SceneWick::attach(Node* child, int z, const std::string& name) { _wrapNode->attach(child, z, name); }
void SceneWick::detach(Node* child, bool cleanUp) { _wrapNode->detach(child, cleanUp); }
Node* SceneWick::lookUp(const std::string& name) const { return _wrapNode->lookUp(name); }

// A pack may be delivered at any time, so its bonus is kept until a screen has shown it. An old phone also receives
// packs that were bought on the new one, but shows nothing.
void SceneWick::showUnseenCoinBonus() {
    const bool hasMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    if (_showsCoinBonus || hasMoved || !GameManager::_isInitialized) return;
    auto bonus = gachas()->takeUpUnseenCoinBonus();
    if (!bonus) return;
    _showsCoinBonus = true;
    showCoinBonusPopup(*bonus, [this] {
        _showsCoinBonus = false;
        gachas()->setCoinBonusSeen();
        showUnseenCoinBonus();
    });
}

// ---- Entering and leaving ----

void SceneWick::onEnter() {
    Scene::onEnter();
    if (const char* piece = music()) sounds()->playBackgroundMusic(piece);
    using namespace GameEvent;
    listen(adstirVideoOnStartFailed, [this] { onVideoAdFailedToStart(); });
    for (auto rewarded : {adstirVideoOnReward, admobVideoOnRewarded, fullScreenInterstitialClosed})
        listen(rewarded, [this] { onVideoAdRewarded(); });
    for (auto finished : {adstirVideoOnFinished, admobVideoOnClosed, fullScreenInterstitialClosed, lateVideoReward})
        listen(finished, [this] { onVideoAdFinished(); });
    _isMoving = false;
    NativeExt::AdNativeBridge::releaseAdstirRectangle();
}

void SceneWick::onEnterTransitionDidFinish() {
    Scene::onEnterTransitionDidFinish();
    common()->setCurrScreenName(title());
    schedule(this, "textureCachePeriodicClear", textureCachePeriodicClear, 5);

    listen(GameEvent::onPause, [this] { onPause(); });
    listen(GameEvent::onResume, [this](bool isMaintenance) {
        post(whileAlive(this, [this, isMaintenance] { resumeFromBackground(isMaintenance); }));
    });
    listen(GameEvent::onGetServerTime, [this](bool isMaintenance) { onGetServerTime(isMaintenance); });
    listen(GameEvent::showErrorPopup, [this](int code) { showErrorPopup(code); });
    // What the previous screen was told still holds.
    if (!db::isSaving()) showErrorPopup(db::whyStopped());
    if (!common()->hasServerTime()) setCommunicationAlertVisible();
    listen(GameEvent::onTapEventBanner, [this](const Value& banner) { onTapEventBanner(banner); });
    listen(GameEvent::showLevelUpPopup, [this] { showLevelUpPopupIfNeeded(); });
    listen(GameEvent::showPopupPurchasePlutium, [this] { showCoinShop(); });
    listen(GameEvent::updateCoinCount, [this] { showUnseenCoinBonus(); });
    confirmDataMigrationProgress();
    listen(GameEvent::serverOnFailedRequest, [this] {
        if (DataMigrationService::getInstance()->isMigraioneFinished()) confirmDataMigrationProgress();
    });
    listen(GameEvent::moveShopScene,
           [this] { moveToNextSceneWithSceneStackInfo(ShopScene::at(ShopScene::ListType::Items)); });
    listen(GameEvent::moveMoveLoginbonusScene,
           [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::LoginBonus)); });
    bool isDebugMenu = scenes()->getCurrentSceneStackInfo().type == SceneType::DebugMenu;
    if (debugAllowed() && !isDebugMenu && !child("btn_debug")) addDebugBtn(this);
}

void SceneWick::onExitTransitionDidStart() {
    Scene::onExitTransitionDidStart();
    unschedule(this, "textureCachePeriodicClear");
}

void SceneWick::onExit() {
    Scene::onExit();
    dropUnusedPictures();
    if (auto* events = GameManager::canCallGMI ? game()->getEventSvc() : nullptr) events->clearCB();
}

void SceneWick::onExecSceneTransition() { common()->onExecSceneTransition(); }

// ---- Back from the background, and maintenance ----

// By then, the player may be on another screen than the one that asked. A turn on the board ends first, since half of
// it would be stored if she left it.
static void tellOfBan() {
    if (game()->getIsPreventingSave())
        return scheduleOnce(api(), "tell_of_ban", 1, [] { LoadingScene::afterSceneChange(tellOfBan); });
    if (auto* screen = dynamic_cast<SceneWick*>(runningScene())) screen->showAlertAndMoveToSettingScene();
}

void SceneWick::resumeFromBackground(bool isMaintenance) {
    if (!onGetServerTime(isMaintenance)) return;
    if (auto* server = api()) server->resume([] { LoadingScene::afterSceneChange(tellOfBan); });
    if (!common()->hasServerTime()) return;
    if (!_isMoving) onResume();
    confirmDataMigrationProgress();
}

bool SceneWick::onGetServerTime(bool isMaintenance) {
    setMaintenanceVisible(isMaintenance);
    if (!isMaintenance) setCommunicationAlertVisible();
    return !isMaintenance;
}

void SceneWick::setMaintenanceVisible(bool visible) {
    if (visible && !_maintenance) {
        _maintenance = make<CSMaintenanceScene>();
        addChild(_maintenance, topmost);
        _maintenance->playAnimation("wait", true);
    } else if (!visible && _maintenance) {
        std::exchange(_maintenance, nullptr)->removeFromParent();
        if (_refusedMove) tryMove(std::exchange(_refusedMove, {}));
    }
}

void SceneWick::confirmDataMigrationProgress() {
    auto* migration = DataMigrationService::getInstance();
    // A screen before this one may have asked and been left before the answer came, or a deal in coins has found out.
    if (migration->isMigraioneFinished()) {
        if (!_alerts.isShowing()) finishMigraion();
        return;
    }
    if (!migration->hasMigrationId()) return showUnseenCoinBonus();
    migration->confirmMigrationProgress(whileAlive(this, [=, this](DataMigrationService::Result result) {
        if (result == DataMigrationService::Result::Completed) finishMigraion();
        if (result != DataMigrationService::Result::Waiting) return;
        migration->renewUpload();  // the last one may have failed, or the game was killed
        showUnseenCoinBonus();
    }));
}

void SceneWick::finishMigraion() {
    auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, game()->getWordParam().migration_finished_v2);
    alert->onTapOkBtn = [this] { moveToNextSceneWithSceneStackInfo(SceneManager::getTitleSceneStackInfo()); };
}

// ---- Coins ----

void SceneWick::showCoinShop() {
    if (!willSellCoins()) return;
    auto open = [this, busy = BusyScreen::cover(this)](const CSPopupShopC::Prices& prices) {
        busy->end();
        auto* shop = make<CSPopupShopC>(prices);
        shop->willSell = [this] { return willSellCoins(); };
        shop->onClose = [this] { onCoinShopClosed(); };
        openPopup(this, shop);
    };
    updateMasterData([open = whileAlive(this, open)] { CSPopupShopC::requestPrices(open); });
}

// ---- Alerts ----

CSPopupAlert* SceneWick::setAlertVisible(CSPopupAlert::BtnType type, const std::string& message) {
    return _alerts.isShowing() ? nullptr : queueAlert(type, message);
}

CSPopupAlert* SceneWick::queueAlert(CSPopupAlert::BtnType type, const std::string& message) {
    return _alerts.queue(type, message);
}

CSPopupAlert* SceneWick::showAlertAndMoveToLogoScene(const std::string& message) {
    auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, message);
    alert->onTapOkBtn = [this] { moveToLogoScene(); };
    return alert;
}

CSPopupAlert* SceneWick::showAlertAndMoveToTitleScene(const std::string& message) {
    auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, message);
    alert->onTapOkBtn = [this] { moveToTitleScene(); };
    return alert;
}

void SceneWick::showAlertAndMoveToSettingScene() {
    auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, game()->getWordParam().account_ban_text);
    alert->onTapOkBtn = [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Setting)); };
}

void SceneWick::showCommunicationAlertPopup() {
    setAlertVisible(CSPopupAlert::BtnType::Ok, SceneAlerts::communicationFailed);
}

void SceneWick::setCommunicationAlertVisible() { _alerts.setCommunicationAlertVisible(!common()->hasServerTime()); }

void SceneWick::showErrorPopup(int code) { _alerts.showError(code); }
