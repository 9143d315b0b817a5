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

    if (size().width <= designWidth) return;
    // On a wider display, a picture fills the space on each side of the content.
    const float left = _wrapNode->position().x, right = left + designWidth;
    constexpr Vec2 rightCorner{1, 0}, leftCorner{0, 0};
    for (auto [edge, anchor] : {std::pair{left, rightCorner}, {right, leftCorner}}) {
        auto* picture = make<Sprite>("iPad.jpg");
        if (!picture) return;
        picture->setAnchor(anchor);
        picture->setPosition({edge, 0});
        Scene::attach(picture, topmost, "");
    }
}

void SceneWick::attach(Node* child, int z, const std::string& name) { _wrapNode->attach(child, z, name); }
void SceneWick::detach(Node* child, bool cleanUp) { _wrapNode->detach(child, cleanUp); }
Node* SceneWick::lookUp(const std::string& name) const { return _wrapNode->lookUp(name); }

// Shows the gifts that came with packs of coins. A pack may arrive at any time, so they are kept until a screen has
// shown them. A phone that the player has moved away from shows none, though it also hears of the new phone's packs.
void SceneWick::showUnseenCoinBonus() {
    const bool hasPlayerMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    if (_showsCoinBonus || hasPlayerMoved || !GameManager::_isInitialized) return;
    const std::optional<std::vector<BonusItemDTO>> bonus = gachas()->takeUpUnseenCoinBonus();
    if (!bonus) return;

    _showsCoinBonus = true;
    showCoinBonusPopup(*bonus, [this] {
        _showsCoinBonus = false;
        gachas()->setCoinBonusSeen();
        showUnseenCoinBonus();  // of the next pack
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
    // These two may have begun on an earlier screen, which has left with its alerts.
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
    const bool isDebugMenu = scenes()->getCurrentSceneStackInfo().type == SceneType::DebugMenu;
    if (debugAllowed() && !isDebugMenu && !child("btn_debug")) addDebugBtn(this);
}

void SceneWick::onExitTransitionDidStart() {
    Scene::onExitTransitionDidStart();
    unschedule(this, "textureCachePeriodicClear");
}

void SceneWick::onExit() {
    Scene::onExit();
    dropUnusedPictures();
    if (!GameManager::canCallGMI) return;
    if (EventService* events = game()->getEventSvc()) events->clearCB();  // else they would use this screen
}

void SceneWick::onExecSceneTransition() { common()->onExecSceneTransition(); }

// ---- Back from the background, and maintenance ----

// Called when the server has said that the player is banned, on whatever screen that finds them.
static void showBanAlert() {
    const bool isDuringTurn = game()->getIsPreventingSave();
    if (isDuringTurn) {  // wait for its end: leaving the board now would store half of the turn
        constexpr float interval = 1;
        scheduleOnce(api(), "tell_of_ban", interval, [] { LoadingScene::afterSceneChange(showBanAlert); });
        return;
    }
    auto* screen = dynamic_cast<SceneWick*>(runningScene());
    if (screen) screen->showAlertAndMoveToSettingScene();
}

void SceneWick::resumeFromBackground(bool isMaintenance) {
    const bool canGoOn = onGetServerTime(isMaintenance);
    if (!canGoOn) return;
    if (ServerService* server = api()) server->resume([] { LoadingScene::afterSceneChange(showBanAlert); });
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
        _maintenance->removeFromParent();
        _maintenance = nullptr;
        const auto refusedMove = std::exchange(_refusedMove, {});
        if (refusedMove) tryMove(refusedMove);
    }
}

void SceneWick::confirmDataMigrationProgress() {
    auto* migration = DataMigrationService::getInstance();
    // An earlier screen or a payment may have asked the server already.
    if (migration->isMigraioneFinished()) {
        if (!_alerts.isShowing()) finishMigraion();
        return;
    }
    if (!migration->hasMigrationId()) return showUnseenCoinBonus();
    migration->confirmMigrationProgress(whileAlive(this, [=, this](DataMigrationService::Result result) {
        if (result == DataMigrationService::Result::Completed) finishMigraion();
        if (result != DataMigrationService::Result::Waiting) return;
        migration->renewUpload();  // in case the last one failed, or the game was killed during it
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
