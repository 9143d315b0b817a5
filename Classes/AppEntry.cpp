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

// Saving needs an initialised game and a known server time.
static bool canSave() { return GameManager::_isInitialized && common()->hasServerTime(); }

bool AppEntry::launched() {
    setScrambleKey(settings().scrambleKey);
    setDatabaseKey(settings().databaseKey);
    setCertificateAuthority(fullPath(settings().certificateAuthority));

    setShowingStatistics(false);
    setFrameInterval(1 / 60.f);
    setViewSize({640, 1136});
    ZutaUtils::Resource::addDefaultSearchPath("");
    ZutaUtils::Resource::addDefaultSearchPath(ResourceDownloadService::getUnzippedStoragePath());
    for (const char* outdated : {"resources/", "resources_v2/"})
        if (folderExists(writablePath() + outdated)) removeFolder(writablePath() + outdated);

    CommonService::setAdCB();
    // A receipt may arrive before the game has started. A save that cannot be read is left to the game.
    const DatabaseState save = checkDatabase();
    if (save == DatabaseState::Whole || save == DatabaseState::NoPlayer) {
        PlayerDAO<PlayerPurchaseReceiptEntity>::getInstance()->createTable();
        PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->createTable();
    }
    NativeExt::InAppPurchaseBridge::addTransactionObserver();
    auto* first = make<Scene>();
    first->addChild(scenes()->getScene(SceneStackInfo(SceneType::Logo)));
    replaceScene(first);
    return true;
}

// Stores everything, since the system may soon end the game. Returns false when nothing but last_played_at has changed
// since the player last left: then the backup is still good.
static bool saveOnLeaving() {
    const auto savedAt = [] {
        std::error_code none;
        return std::filesystem::last_write_time(databasePath(), none);
    };
    static std::filesystem::file_time_type lastTime;
    const bool isNew = savedAt() != lastTime;
    Transaction together;
    game()->savePlayerData();
    rooms()->updateVisitPlan();
    game()->savePlayerRoomData();
    const bool hasChanges = together.hasChanges();
    player().last_played_at = PWUtils::TimeUtil::getNow();
    game()->savePlayerData();
    together.commit();
    lastTime = savedAt();
    return isNew || hasChanges;
}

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

void AppEntry::willEnterForeground() {
    if (!common()->getInBgFlg()) return;
    common()->setInBgFlg(false);
    constexpr int timeout = 5;
    static int returns = 0;
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(
        [thisOne = ++returns](PWServerTimeUtil::Status status, std::int64_t difference) {
            if (thisOne != returns) return;  // the player had left again
            GameManager::canCallGMI = true;
            common()->onGetServerTime(status == PWServerTimeUtil::Status::Success, difference);
            LoadingScene::afterSceneChange([isMaintenance = status == PWServerTimeUtil::Status::Maintenance] {
                dispatchEvent(GameEvent::onResume, isMaintenance);
            });
        },
        timeout);
    if (canSave()) common()->recoverVideoCountIfPossible();
    audio::resumeMusic();
}
