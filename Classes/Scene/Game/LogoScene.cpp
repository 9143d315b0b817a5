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

static constexpr const char *splashTimer = "splash", *purchaseTimer = "restore_purchase_wait_schedule";
static constexpr float splashFadeSeconds = 0.1f;
static constexpr const char *dataRestoredText = "セーブデータが壊れていたため、\n%sの\nバックアップから復元しました。",
                            *newVersionText =
                                "新しいバージョンがあります。\nストアから最新版に\nアップデートしてください。";

// ---- The view ----

bool LogoScene::addSplash(const char* picture, float secondsShown) {
    auto* splash = make<Sprite>(picture);
    if (!splash) return false;
    splash->setAnchor({0, 0});
    splash->setScale(size().height / splash->size().height);
    splash->run(sequence({delay(secondsShown), fadeOut(splashFadeSeconds)}));
    addChild(splash);
    return true;
}

// While the game starts, the player sees two splash pictures, one after the other, and then the loading animation.
void LogoScene::initUI() {
    SceneWick::initUI();
    _loading = make<SimpleCsb>("loading_scene.csb");
    _loading->playAnimation("wait", true);
    addChild(_loading);
    constexpr float firstEnds = 1, secondEnds = 1.5f;
    // The second picture is added first, so that the first one covers it. If one is missing, the timer below does not
    // start, which leaveIfReady() takes as the end of the pictures.
    if (!addSplash("splash_2.png", secondEnds)) return;
    if (!addSplash("splash_1.png", firstEnds)) return;
    // The next screen opens when the pictures are over and the player's data is loaded. Whichever comes last counts, so
    // both call leaveIfReady().
    scheduleOnce(this, splashTimer, secondEnds + splashFadeSeconds, [this] { leaveIfReady(); });
}

// ---- The server's time ----

void LogoScene::onEnterTransitionDidFinish() {
    Scene::onEnterTransitionDidFinish();  // skips SceneWick, whose listeners need the game's services
    listenToStart();
    post([self = RefPtr<LogoScene>(this)] { self->startInitializeSeaquence(); });
}

// The start of the game has these steps, each of which begins the next one:
//
//     startInitializeSeaquence()    asks for the server's time
//     startDownLoadIfNeeded()       downloads new master data
//     initData()                    loads the player's data
//     settlePurchases()             ends purchases that were interrupted
//     leaveIfReady()                checks the player's tickets; then come a backup and the next screen
//
// Some steps have to wait for an event, and these listeners begin them.
void LogoScene::listenToStart() {
    listen(GameEvent::showErrorPopup, [this](int code) { showStartError(code); });
    listen(GameEvent::dollTicketsChecked, [] { DataMigrationService::getInstance()->regularBackup(); });
    listen(GameEvent::backupDone, [this] { moveToNextScene(); });
    // Without an answer from the server, or during a maintenance, the start has to wait before the download. It can go
    // on when the player comes back to the app, or when the maintenance ends.
    listen(GameEvent::onResume, [this](bool isMaintenance) {
        onGetServerTime(isMaintenance);  // shows the maintenance screen or, without an answer, an alert
        if (!isMaintenance && common()->hasServerTime()) onResume();  // begins the download, unless it has begun
    });
}

// True after the first request for the server's time has ended, with or without an answer.
static bool canCallGame() { return GameManager::canCallGMI; }

static void deleteLastRun() {
    const bool isRestart = canCallGame();  // still true from the last run
    if (isRestart) GameManager::destroy();
    SceneManager::destroy();
}

// The first step of the start. Each step calls the next one.
void LogoScene::startInitializeSeaquence() {
    deleteLastRun();            // the old services, if the game was restarted
    constexpr int timeout = 5;  // in seconds
    auto onAnswer = [this](PWServerTimeUtil::Status status, std::int64_t clockDifference) {
        onFirstServerTime(status, clockDifference);
    };
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(whileAlive(this, onAnswer), timeout);
}

void LogoScene::onFirstServerTime(PWServerTimeUtil::Status status, std::int64_t clockDifference) {
    GameManager::canCallGMI = true;  // from now on, game() may be called
    common()->onGetServerTime(status == PWServerTimeUtil::Status::Success, clockDifference);
    const bool isMaintenance = status == PWServerTimeUtil::Status::Maintenance;
    onGetServerTime(isMaintenance);
    if (!isMaintenance) startDownLoadIfNeeded();
}

// Called when the player's data cannot be read or saved.
void LogoScene::showStartError(int code) {
    // The popups need game(), which must not be called before the server's first answer. After that answer,
    // startDownLoadIfNeeded() shows the error.
    if (!canCallGame()) return;
    const bool isDataLost = DataMigrationService::getInstance()->isDataLost();
    if (isDataLost)
        showDataLossPopup(this);
    else
        showErrorPopup(code);
}

// ---- Master data ----

static bool isStoredMasterDataUsable() { return player().already_download_masterdata && !common()->checkVersionUp(); }

void LogoScene::startDownLoadIfNeeded() {
    if (isMaintenanceVisible() || _isDownloading || !common()->hasServerTime()) return;
    if (db::hasSavingStopped()) return showStartError(db::whyStopped());
    _isDownloading = true;
    requestMasterDownload(kMasterType::Version);
}

// On the main thread, the import would stop the animations.
static void importInBackground(kMasterType archive, const Bytes& download, std::function<void(bool isImported)> done) {
    runInBackground([=] {
        const bool isImported = parseMasterData(archive, download);
        post([=] { done(isImported); });
    });
}

void LogoScene::requestMasterDownload(kMasterType archive, const std::string& query) {
    auto onAnswer = [this, archive](HttpRequest&, const HttpResponse& response) { onDownloaded(archive, response); };
    ApiCenter::getData(masterArchiveUrl(archive) + query, whileAlive(this, onAnswer));
}

void LogoScene::onDownloaded(kMasterType archive, const HttpResponse& response) {
    if (!PWUtils::Util::validateAPIResponse(response)) return failDownloadMasterData();
    auto onImported = [this, archive](bool isImported) { onParseEnd(archive, isImported); };
    importInBackground(archive, response.body, whileAlive(this, onImported));
}

// Called when an archive of the master data was downloaded and read. The first one, Version, tells which of the others
// are needed. If one of these was broken, the game can go on with what it has stored earlier.
void LogoScene::onParseEnd(kMasterType archive, bool isImported) {
    if (archive == kMasterType::Version) return onMasterVersionsImported(isImported);
    if (!isImported && !isStoredMasterDataUsable()) return failDownloadMasterData();

    _finished.insert(archive);
    if (isImported) storeArchiveVersion(archive);  // else the next start downloads the archive again
    nextMasterDL();
}

void LogoScene::storeArchiveVersion(kMasterType type) {
    for (const MasterArchive& archive : versionedMasterArchives())
        if (archive.type == type) player().*archive.installed = archive.latestVersion(_versions);
}

// The first download names the latest versions of the game's data, and the oldest app that can use them.
void LogoScene::onMasterVersionsImported(bool isImported) {
    const std::optional<VersionInfoEntity> versions = masterVersions();
    if (!isImported || !versions) return failDownloadMasterData();
    _versions = *versions;
    const bool isAppSupported =
        PWUtils::MasterUtil::isUnlockTargetAppVer(_versions.min_version_android, device::getAppVersion());
    if (isAppSupported)
        nextMasterDL();
    else
        showForceUpdatePopup();
}

// The master data comes in several archives, and the game needs the latest version of each. This downloads only the
// first one that is outdated. When it is there, onParseEnd() calls this again for the next one. When none is left, the
// start of the game goes on.
void LogoScene::nextMasterDL() {
    // After an update of the app, which checkVersionUp() reports until the start is over, all stored data is invalid.
    const bool wasAppUpdated = common()->checkVersionUp();
    const bool areAllOutdated = wasAppUpdated || _versions.every_time_update == 1;  // 1: each start downloads all
    for (const MasterArchive& archive : versionedMasterArchives()) {
        const int latest = archive.latestVersion(_versions);
        const bool isOutdated = areAllOutdated || archive.installedVersion(player()) != latest;
        const bool isNeeded = isOutdated && !_finished.contains(archive.type);  // false if it was just downloaded
        if (!isNeeded) continue;
        // A URL for each version: an HTTP cache could answer with an old archive, which would be taken for the new one
        // for ever.
        return requestMasterDownload(archive.type, "?v=" + std::to_string(latest));
    }
    initData();
}

// Called when the new master data could not be downloaded. If this version of the app can use what is stored from
// earlier, the game starts with that. Otherwise an alert lets the player try again.
void LogoScene::failDownloadMasterData() {
    if (isStoredMasterDataUsable()) return initData();
    if (db::wasDiskFull()) db::stopSaving(db::diskFull);
    if (db::hasSavingStopped()) return;  // an alert tells the player why, and the one below would cover it
    _isDownloading = false;
    // The alert says that the server does not answer. Its button asks for the server's time, and with the answer, the
    // download begins anew.
    common()->onGetServerTime(/*isKnown=*/false, 0);  // the alert only opens while the time is unknown
    setCommunicationAlertVisible();
}

void LogoScene::showForceUpdatePopup() {
    const bool hasLink = !_versions.force_update_link.empty();
    auto* popup = make<CSPopupAlert>(hasLink ? CSPopupAlert::BtnType::Ok : CSPopupAlert::BtnType::None, newVersionText);
    popup->setAutoHideEnabled(false);  // the popup stays open after a tap on its button
    popup->onTapOkBtn = [link = _versions.force_update_link] { openUrl(link); };
    addChild(popup, topmost);
    popup->show();
}

// ---- The game ----

// Called when the master data is there. Loads the player's data, and goes on with the start. But if the support team
// needs this data for a repair, a popup asks the player to send it, and the game does not start.
void LogoScene::initData() {
    // The animation "stopped" says that the player can close the app.
    const bool isDataInRepair = showDataRecoveryPopup(this, /*done=*/[this] { _loading->playAnimation("stopped"); });
    if (isDataInRepair) return;
    game()->addSearchPath();  // before init(), in which the services look for files
    const bool areServicesReady = game()->init();
    if (areServicesReady)
        settlePurchases();  // the next step of the start
    else
        db::stopSaving();  // the start ends here, with an alert that asks the player to restart the app
}

// Settles purchases that were interrupted when the game was closed. The start waits for that, but ten seconds at most.
void LogoScene::settlePurchases() {
    constexpr float maxSecondsToWait = 10;
    // Called when all is settled, and at the timeout. onPurchasesSettled() ignores all calls but the first.
    auto goOn = whileAlive(this, [this] { onPurchasesSettled(); });
    scheduleOnce(this, purchaseTimer, maxSecondsToWait, goOn);
    // The store calls this when it is ready, and again for each purchase that it reports unasked, such as one that was
    // paid only now.
    NativeExt::InAppPurchaseBridge::initPurhcaseFramework([goOn] {
        CoinService* coins = game()->getCoinSvc();
        if (!coins) return;
        coins->finishPendingDeals([goOn](Outcome outcome) {
            if (outcome == Outcome::Done) goOn();  // else waits for the timeout, in case the server recovers
        });
    });
}

void LogoScene::onPurchasesSettled() {
    if (_arePurchasesRestored) return;
    _arePurchasesRestored = true;
    unschedule(this, purchaseTimer);
    initDataAfterRestorePurchase();
}

// The store adds the player's id to the receipts of purchases.
static void registerPlayer() {
    const std::string playerId = game()->getSID();
    if (!playerId.empty()) device::registerUserIdentifier(playerId);
}

static void initSounds() {
    SoundManager* sound = sounds();
    sound->setBackgroundMusicVolume(player().bgm_volume);
    sound->setEffectVolume(player().se_volume);
    sound->setVoiceVolume(player().voice_volume);
    for (const char* music :
         {Sound::roadMusic, Sound::quizMusic, Sound::roomMusic, Sound::casinoMusic, Sound::feverMusic})
        sound->preloadBackgroundMusic(music);
}

static void noteAppVersion() {
    const bool wasAppUpdated = common()->checkVersionUp();
    if (wasAppUpdated) common()->resetReview();
    common()->replaseLocalAppVersion();
}

static void askForGifts() {
    api()->initUserData();                                   // for this player
    game()->getCompensationSvc()->checkTotalCompensation();  // for all players
}

// The last part of the start, when the store has settled interrupted purchases, or has not answered in time.
void LogoScene::initDataAfterRestorePurchase() {
    registerPlayer();
    SettingService::applyFrameRate();
    initSounds();
    noteAppVersion();
    askForGifts();
    leaveIfReady();  // begins with an animation, during which the ads can load
    reloadAds();
    common()->recoverVideoCountIfPossible();  // on a new day, the player can watch all reward videos again
}

// Sends dollTicketsChecked at its end, on which listenToStart() begins the backup.
static void checkDollTickets() {
    const bool canHaveTickets = common()->isMainTutorialFinished();
    if (canHaveTickets)
        events()->validateDollCount();
    else
        dispatchEvent(GameEvent::dollTicketsChecked);
}

// The game leaves this screen when the splash pictures are over and interrupted purchases are settled. This is called
// after both, and the later call begins the last steps.
void LogoScene::leaveIfReady() {
    const bool isSplashOver = !isScheduled(this, splashTimer);
    if (!_arePurchasesRestored || !isSplashOver) return;
    _loading->playAnimation("in", /*loop=*/false, [] {
        // At the end of this check, the event dollTicketsChecked begins a backup. After that, the event backupDone
        // opens the next screen.
        checkDollTickets();
        sounds()->playBackgroundMusic(Sound::roomMusic);
    });
}

// First removes the ads from before a restart.
void LogoScene::reloadAds() {
    using namespace NativeExt::AdNativeBridge;
    releaseAdstirBanner();
    initAdstirBanner(game()->getCommonParam().ad_banner_interval);
    releaseAdstirInterstitial();
    initAdstirInterstitial();
    releaseAdstirInterstitialVideoFailed();
    initAdstirInterstitialVideoFailed();
    releaseAdstirInterstitialSlot();
    initAdstirInterstitialSlot();
    initAdstirVideoDice();  // on Android, videos load by themselves: these three calls do nothing
    initAdstirVideoSquare();
    initAdstirVideoCasino();
}

// The last step of the game's start. Leads to the title or, for a new player, to the terms of use.
void LogoScene::moveToNextScene() {
    if (db::hasSavingStopped()) return;  // an alert has told the player that the game cannot go on
    const std::string backupTime = DataMigrationService::getInstance()->getRestoredTime();
    const bool wasDataRestored = !backupTime.empty();  // the player's data was damaged, and a backup has replaced it
    if (wasDataRestored) {
        auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, PWUtils::StringUtil::fill(dataRestoredText, {backupTime}));
        alert->onTapOkBtn = [this] {
            DataMigrationService::getInstance()->forgetRestoredTime();
            moveToNextScene();
        };
        return;
    }
    const bool isNewPlayer = player().tutorial_phase == TutorialPhase::NewPlayer;
    moveToNextSceneWithSceneStackInfo(isNewPlayer ? SceneStackInfo(SceneType::Initial)
                                                  : SceneManager::getTitleSceneStackInfo());
}
