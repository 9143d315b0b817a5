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
#include "Utils/MathUtil.h"
#include "Utils/PWServerTimeUtil.h"
#include "engine/base/Clock.h"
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

void addDebugBtn(SceneWick* scene) {
    constexpr float fontSize = 24, y = 1116;
    constexpr Color black{0, 0, 0};
    auto* button = make<Text>("DEBUG", fontSize);
    button->setName("btn_debug");
    button->setOutline(black, 3);
    button->setPosition({designWidth / 2, y});
    button->setTouchFunction([scene](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) scene->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::DebugMenu));
    });
    scene->addChild(button, topmost);
}

}  // namespace

SceneWick::SceneWick() {
    _alerts.onServerAnswer = [this](bool isMaintenance) {
        onGetServerTime(isMaintenance);
        if (!isMaintenance) onResume();
    };
}

// ---- The wrap node ----

bool SceneWick::init() {
    initUI();
    return true;
}

// The wrap node will hold all that the screen shows, and centres it. On a display that is wider than the game's
// screens, pictures fill the space on both sides.
void SceneWick::initUI() {
    _wrapNode = make<Node>();
    _wrapNode->setX((size().width - designWidth) / 2);
    Scene::attach(_wrapNode, 0, "");  // addChild() would add _wrapNode to itself

    const bool isWiderThanDesign = size().width > designWidth;
    if (!isWiderThanDesign) return;
    const float left = _wrapNode->position().x, right = left + designWidth;
    constexpr Vec2 lowerRightCorner{1, 0}, lowerLeftCorner{0, 0};
    addSidePicture(left, /*anchor=*/lowerRightCorner);
    addSidePicture(right, /*anchor=*/lowerLeftCorner);
}

void SceneWick::addSidePicture(float x, Vec2 anchor) {
    auto* picture = make<Sprite>("iPad.jpg");
    if (!picture) return;
    picture->setAnchor(anchor);
    picture->setPosition({x, 0});
    Scene::attach(picture, topmost, "");
}

void SceneWick::attach(Node* child, int z, const std::string& name) { _wrapNode->attach(child, z, name); }
void SceneWick::detach(Node* child, bool stopActions) { _wrapNode->detach(child, stopActions); }
Node* SceneWick::lookUpChild(const std::string& name) const { return _wrapNode->lookUpChild(name); }

// A pack of coins can come with gifts. The store may deliver it at any time, so the gifts are stored until a screen has
// shown them.
void SceneWick::showUnseenCoinBonus() {
    // If the player has moved to another phone, only that phone shows the gifts.
    const bool hasPlayerMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    if (_showsCoinBonus || hasPlayerMoved || !GameManager::_isInitialized) return;
    const std::optional<std::vector<BonusItemDTO>> gifts = gachas()->loadUnseenCoinBonus();
    if (!gifts) return;

    _showsCoinBonus = true;
    showCoinBonusPopup(*gifts, [this] {
        _showsCoinBonus = false;
        gachas()->markCoinBonusSeen();
        showUnseenCoinBonus();  // of the next pack
    });
}

// ---- Entering and leaving ----

void SceneWick::onEnter() {
    Scene::onEnter();
    if (music()) sounds()->playBackgroundMusic(music());
    subscribeToVideoEvents();
    _isMoving = false;
    NativeExt::AdNativeBridge::releaseAdstirRectangle();  // else the large ad of the previous screen would stay
}

// The player can watch videos for a reward, which AdService gives them. The screen only reacts: onVideoAdRewarded() is
// called as soon as the reward is earned, and onVideoAdFinished() shows it when the video has ended.
void SceneWick::subscribeToVideoEvents() {
    using namespace GameEvent;
    listen(adstirVideoOnStartFailed, [this] { onVideoAdFailedToStart(); });
    for (auto rewarded : {adstirVideoOnReward, admobVideoOnRewarded}) listen(rewarded, [this] { onVideoAdRewarded(); });
    for (auto finished : {adstirVideoOnFinished, admobVideoOnClosed}) listen(finished, [this] { onVideoAdFinished(); });
    // An ad network may confirm the reward only after the end of the video. At that end, the screen had no reward to
    // show, so onVideoAdFinished() is called once more.
    listen(lateVideoReward, [this] { onVideoAdFinished(); });
    // If there is no video, the player can watch a full-screen ad for the same reward. When it closes, the reward is
    // earned and can be shown at once.
    listen(fullScreenInterstitialClosed, [this] {
        onVideoAdRewarded();
        onVideoAdFinished();
    });
}

void SceneWick::onEnterTransitionDidFinish() {
    Scene::onEnterTransitionDidFinish();
    common()->setCurrScreenName(title());  // for the log
    constexpr float secondsBetweenClears = 5;
    schedule(this, "textureCachePeriodicClear", textureCachePeriodicClear, secondsBetweenClears);
    subscribeToGameEvents();
    showLastingAlerts();
    const bool isDebugMenu = scenes()->getCurrentSceneStackInfo().type == SceneType::DebugMenu;
    const bool lacksDebugButton = !isDebugMenu && !child("btn_debug");
    if (debugAllowed() && lacksDebugButton) addDebugBtn(this);
}

void SceneWick::showLastingAlerts() {
    if (db::hasSavingStopped()) showErrorPopup(db::whyStopped());
    if (!common()->hasServerTime()) setCommunicationAlertVisible();
    confirmDataMigrationProgress();
}

// Every screen reacts to these events, except LogoScene, which has listeners of its own, and LoadingScene.
void SceneWick::subscribeToGameEvents() {
    listen(GameEvent::onPause, [this] { onPause(); });
    listen(GameEvent::onResume, [this](bool isMaintenance) {
        // In the next frame, when all other listeners have reacted to the player's return.
        post(whileAlive(this, [this, isMaintenance] { resumeFromBackground(isMaintenance); }));
    });
    listen(GameEvent::onGetServerTime, [this](bool isMaintenance) { onGetServerTime(isMaintenance); });
    listen(GameEvent::showErrorPopup, [this](int code) { showErrorPopup(code); });
    // After a move to another phone, requests from this one fail, and an alert tells why.
    listen(GameEvent::serverOnFailedRequest, [this] {
        if (DataMigrationService::getInstance()->isMigraioneFinished()) confirmDataMigrationProgress();
    });
    listen(GameEvent::updateCoinCount, [this] { showUnseenCoinBonus(); });
    listen(GameEvent::openCoinShop, [this] { showCoinShop(); });
    listen(GameEvent::showLevelUpPopup, [this] { showLevelUpPopupIfNeeded(); });
    listen(GameEvent::onTapEventBanner, [this](const Value& banner) { onTapEventBanner(banner); });
    listen(GameEvent::moveShopScene,
           [this] { moveToNextSceneWithSceneStackInfo(ShopScene::at(ShopScene::ListType::Items)); });
    listen(GameEvent::openLoginBonus,
           [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::LoginBonus)); });
}

void SceneWick::onExitTransitionDidStart() {
    Scene::onExitTransitionDidStart();
    unschedule(this, "textureCachePeriodicClear");
}

void SceneWick::onExit() {
    Scene::onExit();
    dropUnusedPictures();
    if (!GameManager::canCallGMI) return;
    if (EventService* events = game()->getEventSvc()) events->clearCB();  // its callbacks would use the deleted screen
}

void SceneWick::onExecSceneTransition() { common()->onExecSceneTransition(); }

// ---- Back from the background, and maintenance ----

// Tells players that they are banned, and then opens the settings. During a turn on the board, the alert waits: a turn
// is usually saved at its end, but the change to the settings would save it at once, half finished.
static void showBanAlert() {
    const bool isDuringTurn = game()->getIsPreventingSave();
    if (isDuringTurn) {
        constexpr float secondsUntilNextTry = 1;
        // By then, one screen may be replacing another, and neither could show the alert.
        scheduleOnce(api(), "tell_of_ban", secondsUntilNextTry,
                     [] { LoadingScene::callAfterSceneChange(showBanAlert); });
        return;
    }
    auto* screen = dynamic_cast<SceneWick*>(runningScene());
    if (screen) screen->showAlertAndMoveToSettingScene();
}

// Called when the player has come back to the app, and the game has asked the server for the time. During a
// maintenance, the player sees only that. Without an answer, an alert says so. Otherwise the screen shows what is new,
// such as login bonuses.
void SceneWick::resumeFromBackground(bool isMaintenance) {
    onGetServerTime(isMaintenance);  // shows the maintenance screen or, without an answer, an alert
    if (isMaintenance) return;       // at its end, this function is called again
    auto onBanned = [] { LoadingScene::callAfterSceneChange(showBanAlert); };
    if (ServerService* server = api()) server->resume(onBanned);  // asks for gifts, and whether the player is banned

    const bool hasAnswered = common()->hasServerTime();
    if (!hasAnswered) return;    // the alert's button asks the server again, and then calls onResume()
    if (!_isMoving) onResume();  // shows new login bonuses, but not on a screen that the player is leaving
    confirmDataMigrationProgress();
}

void SceneWick::onGetServerTime(bool isMaintenance) {
    setMaintenanceVisible(isMaintenance);
    if (!isMaintenance) setCommunicationAlertVisible();
}

// The end of the maintenance counts as a return to the app.
static void resumeIfMaintenanceIsOver() {
    using Status = PWServerTimeUtil::Status;
    constexpr int timeout = 5;  // in seconds
    auto onAnswer = [](Status status, std::int64_t clockDifference) {
        if (status != Status::Success) return;  // the maintenance goes on, or the server has not answered
        common()->onGetServerTime(/*isKnown=*/true, clockDifference);
        dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
    };
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(onAnswer, timeout);
}

static void keepAskingForEnd(CSMaintenanceScene* maintenance) {
    ScopedRandomSequence ownSequence;  // else the maintenance would change the next throws of the die
    // Random, so that not all players come back in the same second.
    const float secondsBetweenRequests = PWUtils::MathUtil::getRandomReal(60.f, 120.f);
    schedule(maintenance, "ask_for_end", [](float) { resumeIfMaintenanceIsOver(); }, secondsBetweenRequests);
}

void SceneWick::setMaintenanceVisible(bool visible) {
    if (visible && !_maintenance) {
        _maintenance = make<CSMaintenanceScene>();
        addChild(_maintenance, topmost);
        _maintenance->playAnimation("wait", true);
        keepAskingForEnd(_maintenance);
    } else if (!visible && _maintenance) {
        _maintenance->removeFromParent();
        _maintenance = nullptr;
        moveAfterMaintenance();  // to the screen that the player has chosen meanwhile, if any
    }
}

void SceneWick::moveAfterMaintenance() {
    const std::function<SceneStackInfo()> chooseTarget = std::exchange(_moveAfterMaintenance, {});
    if (chooseTarget) moveUnlessInMaintenance(chooseTarget);
}

// Called when a screen opens, and when the player comes back to the app. If the player has moved to another phone, an
// alert says that the game goes on only there. If not, shows new gifts that came with a pack of coins.
void SceneWick::confirmDataMigrationProgress() {
    auto* migration = DataMigrationService::getInstance();
    const bool hasPlayerMoved = migration->isMigraioneFinished();
    if (hasPlayerMoved) {
        if (!_alerts.isShowing()) finishMigraion();  // else the same alert could appear twice
    } else if (migration->hasMigrationId()) {
        requestMigrationState();  // the player has a code for a move, and may have used it on the other phone
    } else {
        showUnseenCoinBonus();
    }
}

// The player has a code for a move to another phone. Asks the server whether it was used there.
void SceneWick::requestMigrationState() {
    using Result = DataMigrationService::Result;
    DataMigrationService::getInstance()->confirmMigrationProgress(whileAlive(this, [this](Result result) {
        switch (result) {
        case Result::Moved: finishMigraion(); break;
        case Result::NotMoved:
            DataMigrationService::getInstance()->reuploadIfOutdated();  // the last upload may have failed
            showUnseenCoinBonus();  // has waited for this answer: after a move, only the other phone shows these gifts
            break;
        default: break;  // the server has not answered: the next screen asks again
        }
    }));
}

void SceneWick::finishMigraion() {
    auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, game()->getWordParam().migration_finished_v2);
    alert->onTapOkBtn = [this] { moveToNextSceneWithSceneStackInfo(SceneManager::getTitleSceneStackInfo()); };
}

// ---- Coins ----

// Here the player buys coins for real money.
void SceneWick::showCoinShop() {
    const bool isLeaving = leaveIfClosed();  // true if this screen's event has closed
    if (isLeaving) return;
    const std::shared_ptr<BusyScreen> busy = BusyScreen::cover(this);
    auto onPrices = [this, busy](const CSPopupShopC::Prices& prices) {
        busy->end();
        openCoinShop(prices);
    };
    updateMasterData([this, onPrices] { CSPopupShopC::requestPrices(whileAlive(this, onPrices)); });
}

void SceneWick::openCoinShop(const std::map<std::string, std::string>& prices) {
    auto* shop = make<CSPopupShopC>(prices);
    shop->leaveIfClosed = [this] { return leaveIfClosed(); };
    shop->onClose = [this] { onCoinShopClosed(); };
    openPopup(this, shop);
}

// ---- Alerts ----

CSPopupAlert* SceneWick::setAlertVisible(CSPopupAlert::BtnType type, const std::string& message) {
    return _alerts.isShowing() ? nullptr : queueAlert(type, message);
}

CSPopupAlert* SceneWick::queueAlert(CSPopupAlert::BtnType type, const std::string& message) {
    return _alerts.queueAlert(type, message);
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

void SceneWick::showErrorPopup(int code) { _alerts.showSavingError(code); }
