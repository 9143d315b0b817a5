#include "AppEntry.h"
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/PlayerPurchaseHistoryEntity.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Scene/LoadingScene.h"
#include "SceneManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ResourceDownloadService.h"
#include "Settings.h"
#include "SoundManager.h"
#include "Utils/PWServerTimeUtil.h"
#include "Utils/TimeUtil.h"
#include "Utils/ZutaUtils.h"
#include "engine/engine.h"
#include <filesystem>

using namespace engine;

static AppEntry app;

// Whether the game has been initialised and knows the server's time.
static bool canSave() { return GameManager::_isInitialized && common()->hasServerTime(); }

// Older versions of the game have stored their downloads in other folders. They are of no use any more.
static void deleteOldDownloads() {
    for (const std::string folder : {"resources/", "resources_v2/"})
        if (folderExists(writablePath() + folder)) removeFolder(writablePath() + folder);
}

// The store may deliver a receipt before GameManager creates the player's tables, so the tables for receipts come
// first. A damaged save is left alone here, since GameManager repairs it.
static void createReceiptTables() {
    const DatabaseState save = checkDatabase();
    const bool isReadable = save == DatabaseState::Whole || save == DatabaseState::NoPlayer;
    if (!isReadable) return;
    PlayerDAO<PlayerPurchaseReceiptEntity>::getInstance()->createTable();
    PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->createTable();
}

// Called once, when the process has started. Shows the logo, which then loads the game.
bool AppEntry::launched() {
    setScrambleKey(settings().scrambleKey);
    setDatabaseKey(settings().databaseKey);
    setCertificateAuthority(fullPath(settings().certificateAuthority));

    setShowingStatistics(false);
    setFrameInterval(1 / 60.f);
    setViewSize({640, 1136});
    ZutaUtils::Resource::addDefaultSearchPath("");
    ZutaUtils::Resource::addDefaultSearchPath(ResourceDownloadService::getUnzippedStoragePath());
    deleteOldDownloads();

    CommonService::setAdCB();
    createReceiptTables();
    NativeExt::InAppPurchaseBridge::addTransactionObserver();  // from now on, the store may deliver receipts
    auto* firstScene = make<Scene>();
    firstScene->addChild(scenes()->getScene(SceneStackInfo(SceneType::Logo)));
    replaceScene(firstScene);
    return true;
}

static std::filesystem::file_time_type getTimeOfLastSave() {
    std::error_code ignored;
    return std::filesystem::last_write_time(databasePath(), ignored);
}

// Called when the app goes to the background: saves everything, since the system may soon end the game. Returns whether
// the player's data has changed since the last call. If not, no new backup is needed.
static bool saveOnLeaving() {
    static std::filesystem::file_time_type saveOfLastCall;
    const bool hasSavedSince = getTimeOfLastSave() != saveOfLastCall;
    Transaction together;
    game()->savePlayerData();
    rooms()->updateVisitPlan();  // so that the phone can notify the player when visitors arrive
    game()->savePlayerRoomData();
    const bool hasChanges = together.hasChanges();  // asked before last_played_at changes, which does not count
    player().last_played_at = PWUtils::TimeUtil::getNow();
    game()->savePlayerData();
    together.commit();
    saveOfLastCall = getTimeOfLastSave();
    return hasSavedSince || hasChanges;
}

// Called when the player leaves the app. The system may end it without another call.
void AppEntry::enteredBackground() {
    if (canSave()) {
        dispatchEvent(GameEvent::onPause);
        common()->recoverVideoCountIfPossible();
        const bool hasChanged = saveOnLeaving();
        common()->registLocalPush();
        if (hasChanged) DataMigrationService::getInstance()->backup();
        DataMigrationService::getInstance()->renewUpload();
    }
    common()->setInBgFlg(true);
    audio::pauseMusic();
}

// Called after a return to the app, when the server has answered with its time, or has failed to answer.
static void onServerTimeAnswered(PWServerTimeUtil::Status status, std::int64_t difference) {
    const bool isTimeKnown = status == PWServerTimeUtil::Status::Success;
    const bool isMaintenance = status == PWServerTimeUtil::Status::Maintenance;
    GameManager::canCallGMI = true;
    common()->onGetServerTime(isTimeKnown, difference);
    LoadingScene::callAfterSceneChange([isMaintenance] { dispatchEvent(GameEvent::onResume, isMaintenance); });
}

// Called when the player comes back to the app. The device's clock may be wrong, so the server is asked for its time.
void AppEntry::willEnterForeground() {
    if (!common()->getInBgFlg()) return;
    common()->setInBgFlg(false);
    constexpr int timeout = 5;  // seconds
    static int returnCount = 0;
    ++returnCount;
    auto onAnswer = [thisReturn = returnCount](PWServerTimeUtil::Status status, std::int64_t difference) {
        const bool hasLeftAgain = thisReturn != returnCount;
        if (!hasLeftAgain) onServerTimeAnswered(status, difference);
    };
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(onAnswer, timeout);
    if (canSave()) common()->recoverVideoCountIfPossible();
    audio::resumeMusic();
}
