#include "Scene/Game/LogoScene.h"
#include "ApiCenter.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Scene/Game/DataRecovery.h"
#include "SceneManager.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/SettingService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/CompensationService.h"
#include "Service/Story/TutorialService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/Util.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/base/Worker.h"
#include "engine/draw/Sprite.h"
#include "engine/platform/System.h"
#include "engine/scene/Action.h"

using namespace engine;
namespace device = NativeExt::CommonNativeBridge;

static const SceneManager::Builder logo(SceneType::Logo, {}, [](const SceneStackInfo&) { return make<LogoScene>(); });

static constexpr const char* splashTimer = "splash";
static constexpr const char *dataRestoredText = "セーブデータが壊れていたため、\n%sの\nバックアップから復元しました。",
                            *newVersionText =
                                "新しいバージョンがあります。\nストアから最新版に\nアップデートしてください。";

// ---- The view ----

void LogoScene::initUI() {
    SceneWick::initUI();
    _loading = make<SimpleCsb>("loading_scene.csb");
    _loading->playAnimation("wait", true);
    addChild(_loading);
    // The first picture covers the second one, which appears when the first has faded out.
    constexpr float fadeSeconds = 0.1f, firstEnds = 1, secondEnds = 1.5f;
    for (auto [picture, seconds] : {std::pair{"splash_2.png", secondEnds}, {"splash_1.png", firstEnds}}) {
        auto* splash = make<Sprite>(picture);
        if (!splash) return;
        splash->setAnchor({0, 0});
        splash->setScale(size().height / splash->size().height);
        splash->run(sequence({delay(seconds), fadeOut(fadeSeconds)}));
        addChild(splash);
    }
    scheduleOnce(this, splashTimer, secondEnds + fadeSeconds, [this] { finishLoading(); });
}

// ---- The server's time ----

void LogoScene::onEnterTransitionDidFinish() {
    Scene::onEnterTransitionDidFinish();  // not SceneWick's, whose listeners need the game's services
    listen(GameEvent::showErrorPopup, [this](int code) { showStartError(code); });
    listen(GameEvent::validateDollTicketCount, [] { DataMigrationService::getInstance()->regularBackup(); });
    listen(GameEvent::onDoneRegularBackup, [this] { moveToNextScene(); });
    listen(GameEvent::onResume, [this](bool isMaintenance) {
        if (onGetServerTime(isMaintenance) && common()->hasServerTime()) onResume();
    });
    post([self = RefPtr<LogoScene>(this)] { self->startInitializeSeaquence(); });
}

void LogoScene::startInitializeSeaquence() {
    // On a restart, drop the previous run's state.
    if (GameManager::canCallGMI) GameManager::destroy();
    SceneManager::destroy();
    constexpr int timeout = 5;
    auto answered = [this](PWServerTimeUtil::Status status, std::int64_t difference) {
        GameManager::canCallGMI = true;
        common()->onGetServerTime(status == PWServerTimeUtil::Status::Success, difference);
        if (onGetServerTime(status == PWServerTimeUtil::Status::Maintenance)) startDownLoadIfNeeded();
    };
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(whileAlive(this, answered), timeout);
}

void LogoScene::showStartError(int code) {
    if (!GameManager::canCallGMI) return;  // startDownLoadIfNeeded() will show it, when the data has been checked
    const bool isDataLost = DataMigrationService::getInstance()->isDataLost();
    isDataLost ? showDataLossPopup(this) : showErrorPopup(code);
}

// ---- Master data ----

// Stored master data is valid only for the app version that downloaded it.
static bool isStoredMasterDataUsable() { return player().already_download_masterdata && !common()->checkVersionUp(); }

void LogoScene::startDownLoadIfNeeded() {
    if (isMaintenanceVisible() || _isDownloading || !common()->hasServerTime()) return;
    if (!db::isSaving()) return showStartError(db::whyStopped());
    _isDownloading = true;
    requestMasterDownload(kMasterType::Version);
}

// In the background, so that the animations keep running.
static void importInBackground(kMasterType archive, const Bytes& download, std::function<void(bool isImported)> done) {
    runInBackground([=] {
        const bool isImported = parseMasterData(archive, download);
        post([=] { done(isImported); });
    });
}

void LogoScene::requestMasterDownload(kMasterType archive, const std::string& query) {
    auto imported = [this, archive](bool isImported) { onParseEnd(archive, isImported); };
    auto answered = [this, archive, imported](HttpRequest&, const HttpResponse& response) {
        if (!PWUtils::Util::validateAPIResponse(response)) return failDownloadMasterData();
        importInBackground(archive, response.body, whileAlive(this, imported));
    };
    ApiCenter::getData(masterArchiveUrl(archive) + query, whileAlive(this, answered));
}

void LogoScene::onParseEnd(kMasterType archive, bool isImported) {
    if (archive == kMasterType::Version) return onVersionsImported(isImported);
    if (!isImported && !isStoredMasterDataUsable()) return failDownloadMasterData();

    _received.insert(archive);
    // Without its new version in the player's record, an archive that could not be imported is fetched at the next
    // start.
    for (const MasterArchive& other : versionedMasterArchives())
        if (isImported && other.type == archive) player().*other.stored = _versions.*other.wanted;
    nextMasterDL();
}

void LogoScene::onVersionsImported(bool isImported) {
    const std::optional<VersionInfoEntity> versions = masterVersions();
    if (!isImported || !versions) return failDownloadMasterData();
    _versions = *versions;
    const bool isAppSupported =
        PWUtils::MasterUtil::isUnlockTargetAppVer(_versions.min_version_android, device::getAppVersion());
    isAppSupported ? nextMasterDL() : showForceUpdatePopup();
}

// Downloads the next outdated archive. When there is none left, starts the game.
void LogoScene::nextMasterDL() {
    const bool wantsAll = common()->checkVersionUp() || _versions.every_time_update == 1;
    for (const MasterArchive& archive : versionedMasterArchives()) {
        const int wantedVersion = _versions.*archive.wanted;
        const bool isOutdated = wantsAll || wantedVersion != player().*archive.stored;
        if (!isOutdated || _received.contains(archive.type)) continue;
        // Each version has its own URL. Otherwise an HTTP cache could answer with an old archive, which would be taken
        // for the new one and never be replaced.
        return requestMasterDownload(archive.type, "?v=" + std::to_string(wantedVersion));
    }
    initData();
}

void LogoScene::failDownloadMasterData() {
    if (isStoredMasterDataUsable()) return initData();
    _isDownloading = false;
    // Shows the alert for a missing server time. Its button asks for the time again, and then the download starts anew.
    common()->onGetServerTime(/*isKnown=*/false, 0);
    setCommunicationAlertVisible();
}

void LogoScene::showForceUpdatePopup() {
    const bool hasLink = !_versions.force_update_link.empty();
    auto* popup = make<CSPopupAlert>(hasLink ? CSPopupAlert::BtnType::Ok : CSPopupAlert::BtnType::None, newVersionText);
    popup->setAutoHideEnabled(false);
    popup->onTapOkBtn = [link = _versions.force_update_link] { openUrl(link); };
    addChild(popup, topmost);
    popup->show();
}

// ---- The game ----

void LogoScene::initData() {
    if (showDataRecoveryPopup(this, [this] { _loading->playAnimation("stopped"); })) return;
    game()->addSearchPath();  // first, since the services ask what this app can show
    if (!game()->init()) return db::stopSaving();
    constexpr float patience = 10;
    auto restored = whileAlive(this, [this] {
        if (!std::exchange(_arePurchasesRestored, true)) initDataAfterRestorePurchase();
    });
    scheduleOnce(this, "restore_purchase_wait_schedule", patience, restored);
    auto answered = [restored](Outcome outcome) {
        if (outcome == Outcome::Done) restored();  // else the server gets some time to recover
    };
    NativeExt::InAppPurchaseBridge::initPurhcaseFramework([answered] {
        if (auto* coins = game()->getCoinSvc()) coins->finishOpenDeals(answered);
    });
}

void LogoScene::initDataAfterRestorePurchase() {
    unschedule(this, "restore_purchase_wait_schedule");
    if (std::string id = game()->getSID(); !id.empty()) device::registerUserIdentifier(id);

    SettingService::applyQuality();
    auto* sound = sounds();
    sound->setBackgroundMusicVolume(player().bgm_volume);
    sound->setEffectVolume(player().se_volume);
    sound->setVoiceVolume(player().voice_volume);
    for (const char* music :
         {Sound::roadMusic, Sound::quizMusic, Sound::roomMusic, Sound::casinoMusic, Sound::feverMusic})
        sound->preloadBackgroundMusic(music);

    if (common()->checkVersionUp()) common()->resetReview();
    common()->replaseLocalAppVersion();
    api()->initUserData();
    game()->getCompensationSvc()->checkTotalCompensation();
    finishLoading();
    initAdSettings();
    common()->recoverVideoCountIfPossible();
}

// Called twice: when the purchases are restored, and when the splash pictures have been shown. The later call goes on.
void LogoScene::finishLoading() {
    const bool isSplashOver = !isScheduled(this, splashTimer);
    if (!_arePurchasesRestored || !isSplashOver) return;
    _loading->playAnimation("in", false, [] {
        // Both send validateDollTicketCount. That starts a backup, after which the next scene follows.
        if (common()->isMainTutorialFinished())
            events()->validateDollCount();
        else
            dispatchEvent(GameEvent::validateDollTicketCount);
        sounds()->playBackgroundMusic(Sound::roomMusic);
    });
}

void LogoScene::initAdSettings() {
    using namespace NativeExt::AdNativeBridge;
    releaseAdstirBanner();
    initAdstirBanner(game()->getCommonParam().ad_banner_interval);
    releaseAdstirInterstitial();
    initAdstirInterstitial();
    releaseAdstirInterstitialVideoFailed();
    initAdstirInterstitialVideoFailed();
    releaseAdstirInterstitialSlot();
    initAdstirInterstitialSlot();
    initAdstirVideoDice();
    initAdstirVideoSquare();
    initAdstirVideoCasino();
}

void LogoScene::moveToNextScene() {
    if (!db::isSaving()) return;
    const std::string backupTime = DataMigrationService::getInstance()->takeRestoredTime();
    if (!backupTime.empty()) {  // damaged data was restored from a backup
        auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, PWUtils::StringUtil::fill(dataRestoredText, {backupTime}));
        alert->onTapOkBtn = [this] { moveToNextScene(); };
        return;
    }
    const bool isNewPlayer = player().tutorial_phase == TutorialPhase::NewPlayer;
    moveToNextSceneWithSceneStackInfo(isNewPlayer ? SceneStackInfo(SceneType::Initial)
                                                  : SceneManager::getTitleSceneStackInfo());
}
