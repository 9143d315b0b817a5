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

static bool canSave() { return GameManager::_isInitialized && common()->hasServerTime(); }

// Older versions of the game have stored their downloads in these folders.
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

static void configureEngine() {
    setScrambleKey(settings().scrambleKey);
    setDatabaseKey(settings().databaseKey);
    setCertificateAuthority(fullPath(settings().certificateAuthority));
    setShowingStatistics(false);
    setFrameInterval(1 / 60.f);
    setViewSize({640, 1136});
    ZutaUtils::Resource::addDefaultSearchPath("");  // the app's own files
    ZutaUtils::Resource::addDefaultSearchPath(ResourceDownloadService::getUnzippedStoragePath());
}

// Called once, when the app starts. Shows the logo, whose screen then loads the game.
bool AppEntry::launched() {
    configureEngine();
    deleteOldDownloads();
    CommonService::setAdCB();  // from now on, the ad networks report how their videos go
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

// Saves the game when the player leaves the app, since the phone may end it then. Returns whether anything has changed
// since the player last left, so that a new backup is needed.
static bool saveOnLeaving() {
    // Some changes were already saved during play. Then the file is newer than when the player last left.
    static std::filesystem::file_time_type savedAtLastCall;
    const bool hasSavedChanges = getTimeOfLastSave() != savedAtLastCall;
    // Saves the changes that are still only in memory. hasChanges() tells whether there were any.
    Transaction transaction;
    game()->savePlayerData();
    rooms()->updateVisitPlan();  // so that the phone can notify the player when visitors arrive
    game()->savePlayerRoomData();
    const bool hasUnsavedChanges = transaction.hasChanges();

    // The time of leaving always changes, and is no reason for a backup. So it is stored only after hasChanges().
    player().last_played_at = PWUtils::TimeUtil::getNow();
    game()->savePlayerData();
    transaction.commit();
    savedAtLastCall = getTimeOfLastSave();
    return hasSavedChanges || hasUnsavedChanges;
}

void AppEntry::enteredBackground() {
    if (canSave()) {
        dispatchEvent(GameEvent::onPause);
        common()->recoverVideoCountIfPossible();  // on a new day, the player can watch all reward videos again
        const bool hasChanged = saveOnLeaving();
        common()->registLocalPush();                                    // schedules the notifications
        if (hasChanged) DataMigrationService::getInstance()->backup();  // on this phone
        DataMigrationService::getInstance()->reuploadIfOutdated();      // for a player who is moving to another phone
    }
    common()->setInBgFlg(true);
    audio::pauseMusic();
}

// Also called if the server has not answered.
static void onServerTimeAnswered(PWServerTimeUtil::Status status, std::int64_t difference) {
    const bool isTimeKnown = status == PWServerTimeUtil::Status::Success;
    const bool isMaintenance = status == PWServerTimeUtil::Status::Maintenance;
    GameManager::canCallGMI = true;
    common()->onGetServerTime(isTimeKnown, difference);
    LoadingScene::callAfterSceneChange([isMaintenance] { dispatchEvent(GameEvent::onResume, isMaintenance); });
}

// Called when the player returns to the app: the device's clock may have been changed in the meantime.
static void askForServerTime() {
    constexpr int timeout = 5;  // in seconds
    static int lastRequest = 0;
    ++lastRequest;
    auto onAnswer = [request = lastRequest](PWServerTimeUtil::Status status, std::int64_t difference) {
        // If the player has left and returned once more, only the answer to the newer request counts.
        const bool isOutdated = request != lastRequest;
        if (!isOutdated) onServerTimeAnswered(status, difference);
    };
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(onAnswer, timeout);
}

void AppEntry::willEnterForeground() {
    if (!common()->getInBgFlg()) return;
    common()->setInBgFlg(false);
    NativeExt::InAppPurchaseBridge::onReturnToGame();
    askForServerTime();  // after the answer, the screen shows what is new, such as a login bonus
    // On a new day, the player can watch all reward videos again. While the game is still loading, there is no player.
    if (canSave()) common()->recoverVideoCountIfPossible();
    audio::resumeMusic();
}
