#include "Service/Server/DataMigrationService.h"
#include "ApiCenter.h"
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/ErrorLogUserEntity.h"
#include "DataModel/Game/PlayerDataMigrationEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/CloudStorage.h"
#include "Service/Server/ServerService.h"
#include "Settings.h"
#include "Utils/DEBUG_TRACE_LOG.h"
#include "Utils/MasterDataArchive.h"
#include "Utils/MathUtil.h"
#include "Utils/OnlyOnce.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/io/Store.h"
#include <algorithm>
#include <regex>

using namespace engine;
using enum DataMigrationService::Result;
using Target = DataMigrationService::Target;

// The database of another device is downloaded to downloadedFile(). When the server has agreed to the move, it becomes
// movedFile(), which replaces the game's own at the next start.
static std::string downloadedFile() { return writablePath() + "temp.db"; }
static std::string movedFile() { return writablePath() + "moved.db"; }

static std::string dateText(const char* format, std::int64_t time) {
    const std::tm parts = PWUtils::TimeUtil::localTime(time);
    char text[100];
    return {text, std::strftime(text, sizeof text, format, &parts)};
}

// The folder in the cloud storage for each kind of save: under "prd" for real players, under "stg" for tests. All are
// complete but those for regular backups, to which the caller adds the month.
static std::string folderOf(Target target) {
    const std::string &shared = settings().migrationBucket, &regularBackups = settings().backupBucket;
    switch (target) {
    // What players have sent to the support team
    case Target::SupportStaging: return shared + "/cs/stg/1";
    case Target::Support: return shared + "/cs/prd/1";
    // The backups that the game uploads regularly, with a folder for each month, such as "/backup/prd/202612"
    case Target::RegularStaging: return regularBackups + "/backup/stg/";
    case Target::Regular: return regularBackups + "/backup/prd/";
    // The backups of older versions of the game, all in one folder
    case Target::BackupStaging: return shared + "/backup/stg/1";
    case Target::Backup: return shared + "/backup/prd/1";
    // Saves for a move to another device, named after the migration id
    case Target::MigrationStaging: return shared + "/data_migration/stg/1";
    case Target::Migration: return shared + "/data_migration/prd/1";
    }
    return "";
}

struct Upload {
    enum Result {
        NotStored,
        Unconfirmed,  // sent, but perhaps not stored
        Stored,
    };
    Result result;
    std::int64_t storedAt = 0;  // 0: not confirmed
};
using Uploaded = std::function<void(Upload)>;

// Uploads a file, and then asks the cloud storage when it was stored: only this answer shows that the file has arrived.
static void upload(const std::string& folder, const std::string& name, const Bytes& content, Uploaded done) {
    auto onUploadTime = [done](std::int64_t time) {  // 0: no such file, or no answer
        if (time != 0)
            done({.result = Upload::Stored, .storedAt = time});
        else
            done({.result = Upload::Unconfirmed});
    };
    CloudStorage::upload(folder, name, content, [=](bool isSent) {
        if (isSent)
            CloudStorage::requestUploadTime(folder, name, onUploadTime);
        else
            done({.result = Upload::NotStored});
    });
}

static std::optional<Bytes> copyWithoutMasterData(const Bytes& save) {
    // SQL assignments to the player's row in the copy
    std::string downloadAgain = "already_download_masterdata = 0";
    for (const MasterArchive& archive : versionedMasterArchives())
        downloadAgain += ", " + archive.versionColumn() + " = 0";
    return withoutMasterData(save, downloadAgain);
}

// Uploads the save for a move to another device. `earlierUpload` is the time of the last upload under this id: if the
// storage still reports it, the new file has not arrived.
static void uploadDatabase(const std::string& migrationId, std::int64_t earlierUpload, Uploaded done) {
    // Without content, upload() reports a failure.
    const Bytes database = readWholeDatabase().value_or(Bytes());
    upload(folderOf(Target::Migration), migrationId, database, [=](Upload answer) {
        const bool isOldFile = answer.result == Upload::Stored && answer.storedAt <= earlierUpload;
        done(isOldFile ? Upload{.result = Upload::NotStored} : answer);
    });
}

// Calls `done` in a later frame, as DataMigrationService promises for all its callbacks.
static void reportLater(const auto& done, auto... results) {
    post([=] { done(results...); });
}

DataMigrationService* DataMigrationService::getInstance() {
    static auto* service = new DataMigrationService;
    return service;
}

// ---- The migration id ----

static PlayerDataMigrationEntity& record() { return *game()->_playerDataMigrationEntity; }

const std::string& DataMigrationService::getMigrationId() const { return record().migration_id; }

static void setMigrationId(const std::string& id) {
    record().migration_id = id;
    record().isInherited = false;
    game()->savePlayerDataMigrationData();
}

bool DataMigrationService::hasMigrationId() {
    if (getMigrationId().empty()) return false;
    if (record().isInherited) setMigrationId("");  // another device has used the id
    return !getMigrationId().empty() && getMigrationId() != "0";
}

// ---- The old device ----

// When the player moves to another device, the photos stay on the old one.
static void logPhotosLeftBehind(tamberlink::LogType type) {
    static const std::regex photoName("\\d{10}.jpg");
    std::uintmax_t bytes = 0;
    long count = 0;
    for (const std::string& file : filesIn(writablePath())) {
        if (!std::regex_match(file, photoName)) continue;
        bytes += fileSize(writablePath() + file).value_or(0);
        ++count;
    }
    api()->requestMigrateFileSizeLog(type, static_cast<long>(bytes / 1024), count);
}

// The player wants to move to another device, and will type this id there.
void DataMigrationService::generateMigrationID(Done done) {
    api()->requestGenerateMigrationId([this, done](const std::optional<std::string>& id) {
        const bool isUsable = id && CloudStorage::isFileName(*id);  // the uploaded file is named after the id
        if (isUsable)
            onMigrationIdReceived(*id, done);
        else
            done(Failed);
    });
}

// Uploads the save for another device, to which the player will move. `earlierUpload`: the time of the last upload
// under this id, or 0. The new save has only arrived if the storage then reports a later time. `done` gets that time,
// or 0 if the upload has failed or is not confirmed.
static void uploadForMove(const std::string& migrationId, std::int64_t earlierUpload, tamberlink::LogType logType,
                          std::function<void(std::int64_t storedAt)> done) {
    uploadDatabase(migrationId, earlierUpload, [=](Upload answer) {
        // The photos stay on this device. The server's log notes how many, and whether this was the first upload under
        // the id (`logType`).
        const bool mayBeStored = answer.result != Upload::NotStored;
        if (mayBeStored) logPhotosLeftBehind(logType);
        done(answer.storedAt);
    });
}

// The player wants to move to another device, and the server has given an id for this. The new device will look for the
// save under this id, so it is uploaded now. If this fails, the id is useless, and deleted.
void DataMigrationService::onMigrationIdReceived(const std::string& id, const Done& done) {
    setMigrationId(id);
    auto onUploaded = [this, done](std::int64_t storedAt) {
        const bool isStored = storedAt != 0;
        if (!isStored) setMigrationId("");
        _uploadedAt = storedAt;  // 0 after a failure: there is no save for the new device
        // Renews the backup that stays on this phone. It contains the id, too: if it ever replaces a damaged save, the
        // id must be the present one.
        backup();
        done(isStored ? Success : Failed);
    };
    uploadForMove(id, /*earlierUpload=*/0, tamberlink::LogType::MigrationIdIssued, onUploaded);  // the id is new
}

// The player is about to move to another device, and uploads the save once more, as the game has gone on since.
void DataMigrationService::updateMigrationData(Done done) {
    if (getMigrationId().empty()) return reportLater(done, Refused);  // the player has not asked for an id yet
    auto onUploaded = [this, done](std::int64_t storedAt) {
        const bool isStored = storedAt != 0;
        if (!isStored) return done(Failed);  // the migration id stays valid, as the earlier upload may still be there
        _uploadedAt = storedAt;
        done(Success);
    };
    // _uploadedAt is the time of the earlier upload. If the storage still reports it, the new save has not arrived.
    uploadForMove(getMigrationId(), _uploadedAt, tamberlink::LogType::MigrationDataUpdated, onUploaded);
}

// Called when the player looks up the id for a move to another device. It is useless without the uploaded save, so this
// asks the cloud storage whether the save is still there.
void DataMigrationService::validateMigraionID(Done done) {
    if (!hasMigrationId()) return reportLater(done, NoId);
    // Uploads the save again if the player has bought something since. The storage carries out one request after the
    // other, so the one below gets the time of the new upload.
    reuploadIfOutdated();
    CloudStorage::requestUploadTime(folderOf(Target::Migration), getMigrationId(), [this, done](std::int64_t time) {
        if (time == 0) return done(Failed);
        _uploadedAt = time;
        done(Success);
    });
}

// The number of changes that the uploaded data lacks. Kept on the phone, as the game may be killed before the next
// upload.
static constexpr const char* missingChangesKey = "missingDeals";

void DataMigrationService::markUploadOutdated() {
    if (isWaitingForMigraionCompleted()) store::set(missingChangesKey, store::getInt(missingChangesKey) + 1);
}

// The player has uploaded the save for a move to another device, but has not moved yet. What the player has bought
// since would be lost in the move, so the save is uploaded again.
void DataMigrationService::reuploadIfOutdated() {
    const int missingChanges = store::getInt(missingChangesKey);  // since the last upload
    if (missingChanges == 0 || _isReuploading || !isWaitingForMigraionCompleted()) return;
    _isReuploading = true;
    // _uploadedAt is the time of the last upload. If the storage still reports it afterwards, the new save has not
    // arrived.
    uploadDatabase(getMigrationId(), _uploadedAt, [this, uploadedChanges = missingChanges](Upload answer) {
        _isReuploading = false;
        if (answer.result != Upload::Stored) return;  // the next call tries again
        _uploadedAt = answer.storedAt;
        // The new save lacks what the player has bought during the upload, and is then uploaded once more.
        const int changesDuringUpload = store::getInt(missingChangesKey) - uploadedChanges;
        store::set(missingChangesKey, changesDuringUpload);
        reuploadIfOutdated();  // does nothing if changesDuringUpload is 0
    });
}

// Once the player has moved to another device, the game goes on only there.
void DataMigrationService::confirmMigrationProgress(Done done) {
    if (!hasMigrationId()) return reportLater(done, NotMoved);
    api()->requestConfirmMigrationProgress(getMigrationId(), [this, done](std::optional<bool> isMoved) {
        const bool hasAnswer = isMoved.has_value();
        if (!hasAnswer) return done(Failed);
        if (!*isMoved) return done(NotMoved);
        _hasMoved = true;
        done(Moved);
    });
}

std::string DataMigrationService::getLastModifiedAt() const { return timeText(_uploadedAt); }
std::string DataMigrationService::timeText(std::int64_t time) { return time ? dateText("%Y/%m/%d %H：%M", time) : ""; }

// ---- The new device ----

static constexpr const char* arrivalKey = "arrivedBy";  // the migration id with which the player has moved here

// Whether the player must not move here with this id: it is this device's own, or was already used for a move here. The
// server would accept the latter again, but its old save could bring back what the player has sold since.
static bool isOwnCode(const std::string& id) { return id == record().migration_id || id == store::getText(arrivalKey); }

// The player wants to move to this device, and has typed the id that the old one shows. Before the move, a popup tells
// how old the save is that will come from there, and asks for a confirmation.
void DataMigrationService::validateForMigrate(const std::string& id,
                                              std::function<void(Result, const std::string&)> done) {
    if (id.empty()) return reportLater(done, Refused, "");
    if (isOwnCode(id)) return reportLater(done, Own, "");
    api()->requestValidateMigrationId(id, [=](std::optional<bool> isValid) {
        const bool hasAnswer = isValid.has_value();
        if (!hasAnswer) return done(Failed, "");
        if (!*isValid) return done(Refused, "");
        CloudStorage::requestUploadTime(folderOf(Target::Migration), id, [done](std::int64_t time) {
            if (time > 0)
                done(Success, timeText(time));
            else
                done(Failed, "");
        });
    });
}

// The numbers are for the server's log.
enum class DownloadProblem { None = 0, NoAnswer = 1, InvalidSave = 2, NotWritten = 4 };

// Called when the download of another device's save has ended, maybe without success.
static DownloadProblem storeDownload(const HttpResponse& response) {
    using enum DownloadProblem;
    if (!response.succeeded || response.status != 200) return NoAnswer;
    if (response.body.empty()) return InvalidSave;
    if (!writeFile(downloadedFile(), response.body)) return NotWritten;
    // Fits the save to this device, which keeps its own photos. False if the save is damaged, or has no player.
    const bool isValid = adaptDatabase(downloadedFile(), player());
    if (isValid) return None;
    removeFile(downloadedFile());  // on a full device, it would leave no room for the game's own data
    return db::wasDiskFull() ? NotWritten : InvalidSave;
}

// Downloads the save that was uploaded as `name`. The game only uses it after a call of useDownloadAtNextStart().
static void download(const std::string& folder, const std::string& name, DataMigrationService::Done done) {
    if (!CloudStorage::isFileName(name)) return reportLater(done, Failed);
    const std::string address = settings().storageDownloadEndpoint + folder + "/" + name + ".db";
    ApiCenter::getData(address, [address, done](HttpRequest&, const HttpResponse& response) {
        const DownloadProblem problem = storeDownload(response);
        if (problem == DownloadProblem::None) {
            done(Success);
        } else {
            api()->requestMigrateActionLog(static_cast<int>(problem), response.status, address);
            done(problem == DownloadProblem::NotWritten ? StorageFull : Failed);
        }
    });
}

// adoptMovedData() replaces the database at the next start. Until then, the game still writes to the old one.
static DataMigrationService::Result useDownloadAtNextStart() {
    const bool isMoved = moveFile(downloadedFile(), movedFile());
    return isMoved ? Success : Failed;
}

static DataMigrationService::Result completeMove(const std::string& migrationId) {
    const DataMigrationService::Result result = useDownloadAtNextStart();
    // The player cannot use the id here again.
    if (result == Success) store::set(arrivalKey, migrationId);
    return result;
}

// The player moves to this device, and has typed two ids that the old one shows: `sid` stands for the player, and
// `migrationId` for the move. Asks the server to agree.
static void requestMove(const std::string& sid, const std::string& migrationId,
                        const DataMigrationService::Done& done) {
    const std::string userId = rowOrBlank<PlayerPurchaseEntity>(1).user_id;  // by which the server knows this device
    api()->requestMigration(sid, migrationId, userId, [=](std::optional<int> answer) {
        constexpr int agreed = 0, wrongId = 1, refused = 2;
        if (answer == agreed) return done(completeMove(migrationId));
        const bool isRefused = answer == wrongId || answer == refused;
        if (!isRefused) return done(Failed);  // the server has not answered
        // The player may have typed this device's own sid by mistake. This is only checked after a refusal, as it can
        // also be right: a player who comes back to a former device has the same sid on both.
        const bool isOwnSid = sid == game()->getSID();
        done(isOwnSid ? Own : Refused);
    });
}

// Called on the new device, where the player has typed two ids that the old one shows: `sid` stands for the player, and
// `migrationId` for the move. The save is downloaded first: once the server agrees, the old device is locked.
void DataMigrationService::migrate(const std::string& sid, const std::string& migrationId, Done done) {
    if (sid.empty() || migrationId.empty()) return reportLater(done, Refused);
    if (isOwnCode(migrationId)) return reportLater(done, Own);
    download(folderOf(Target::Migration), migrationId, [=](Result result) {
        if (result == Success)
            requestMove(sid, migrationId, done);
        else
            done(result);
    });
}

// Stored while the backup may belong to this device's former player.
static constexpr const char* formerBackupKey = "hasFormerBackup";

// The former player's backup has to go, as backup() never replaces the backup of another player.
void DataMigrationService::deleteFormerBackup() {
    deleteBackup();
    store::remove(formerBackupKey);
}

// Called at each start. If the player has moved to this device, the old device's save was downloaded (movedFile()), and
// now replaces the one here. The backup of the replaced save is deleted, too.
void DataMigrationService::adoptMovedData() {
    DEBUG_TRACE_LOG trace;
    const bool hasMovedFile = fileSize(movedFile()).has_value();
    if (hasMovedFile) {
        // If the game is killed before the backup is deleted, this note makes the next start delete it.
        store::set(formerBackupKey, true);
        const bool isReplaced = replaceDatabase(movedFile());
        if (!isReplaced) return;  // the next start tries again
        // Both were about the replaced save: whether another device has taken it over, and when it was uploaded.
        _hasMoved = false;
        _uploadedAt = 0;
        deleteFormerBackup();
    } else if (store::getBool(formerBackupKey)) {
        deleteFormerBackup();  // at the last start, the game was killed before it could do this
    }
}

// ---- Backups ----

// Keys in the phone's storage.
static constexpr const char* ownerKey = "sid";
static constexpr const char* copyKey = "nbk";  // the whole database
static constexpr const char* copyTimeKey = "copiedAt";
static constexpr const char* tripLevelsKey = "tripLv";
static constexpr const char* loveRatesKey = "loveRate";
static constexpr const char* uploadedKey = "lastRegularUpdatedAt";
static constexpr const char* restoredKey = "restoredFrom";  // the time of a restored backup, until the player knows

// Whether any level was higher in the backup: then the present data is damaged or outdated.
static bool isBackupAhead(const char* key, const std::vector<int>& levelsNow) {
    const std::vector<int> levelsThen = PWUtils::StringUtil::split_int(store::getText(key), ",");
    if (levelsThen.size() != levelsNow.size()) return false;
    return !std::equal(levelsNow.begin(), levelsNow.end(), levelsThen.begin(), std::greater_equal());
}

static std::vector<int> valuesOfParty(int PlayerCharaEntity::* column) {
    std::vector<int> values;
    for (const CharaDTO& chara : game()->_playerCharaList) values.push_back(chara.*column);
    return values;
}

// If the last backup has characters with higher levels, it has more of the player's progress, and is kept.
static void storeCopyIfNotBehind() {
    const std::vector<int> tripLevels = valuesOfParty(&PlayerCharaEntity::trip_level);
    const std::vector<int> loveRates = valuesOfParty(&PlayerCharaEntity::love_rate);
    if (isBackupAhead(tripLevelsKey, tripLevels) || isBackupAhead(loveRatesKey, loveRates)) return;
    const std::optional<Bytes> copy = readWholeDatabase();
    const bool isStored = copy && store::set(copyKey, *copy);
    if (!isStored) return;  // the database is damaged, or the phone's storage is full
    store::set(copyTimeKey, static_cast<double>(PWUtils::TimeUtil::getNow()));
    store::set(tripLevelsKey, PWUtils::StringUtil::join_int(tripLevels, ","));
    store::set(loveRatesKey, PWUtils::StringUtil::join_int(loveRates, ","));
}

// Copies the save to the phone's storage. If the save is ever damaged, the copy replaces it.
void DataMigrationService::backup() {
    DEBUG_TRACE_LOG trace;
    if (game()->getIsPreventingSave()) return;  // during a turn on the board, the file is not up to date
    const std::string sid = game()->getSID();
    if (sid.empty()) return;                             // the server does not know the player yet
    const std::string owner = store::getText(ownerKey);  // the player whose backup may be on this phone
    const bool isOfOtherPlayer = !owner.empty() && owner != sid;
    if (isOfOtherPlayer) return;  // that backup stays, as it may be all that is left of the other player's save
    // Stored even if no backup follows: a player whose save is lost needs the sid for the support team.
    store::set(ownerKey, sid);
    // Replaces the player's last backup, unless that one has more progress. During the tutorial, there is no progress
    // to lose.
    if (common()->isMainTutorialFinished()) storeCopyIfNotBehind();
}

static bool hasBackup() { return !store::getText(ownerKey).empty() && !store::getBytes(copyKey).empty(); }

static bool isUploadDue() {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    // 0 if nothing was uploaded yet
    const auto last = static_cast<std::int64_t>(store::getDouble(uploadedKey));
    const bool isLastInFuture = last > now;  // stored while the clock was wrong
    return last <= 0 || isLastInFuture || now >= last + game()->getCommonParam().regular_back_up_term;
}

// Uploads the backup that backup() has stored on the phone. `done` is also called if the upload fails.
static void uploadBackup(std::function<void()> done) {
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const std::string folder = folderOf(Target::Regular) + dateText("%Y%m", now);
    const std::string name = store::getText(ownerKey) + dateText("_%Y%m%d", now);
    const Bytes backup = store::getBytes(copyKey);
    const Bytes content = copyWithoutMasterData(backup).value_or(backup);  // the master data takes most of the space
    upload(folder, name, content, [done](Upload answer) {
        if (answer.result == Upload::Stored) store::set(uploadedKey, static_cast<double>(PWUtils::TimeUtil::getNow()));
        done();
    });
}

static void continueStart() {
    post([] { dispatchEvent(GameEvent::backupDone); });
}

// Called at the start of the game, which waits for continueStart().
void DataMigrationService::regularBackup() {
    DEBUG_TRACE_LOG trace;
    const bool isEnabled = game()->getCommonParam().regular_back_up_enabled;
    if (!isEnabled) return continueStart();
    backup();
    if (hasBackup() && isUploadDue())
        uploadBackupUnlessMigrated();  // calls continueStart() at the end
    else
        continueStart();
}

// After a move to another device, the save on this one is out of date.
void DataMigrationService::uploadBackupUnlessMigrated() {
    const auto continueOnce = onlyOnce<std::function<void()>>(continueStart);  // the game's start waits for this
    constexpr double timeLimit = 10;  // seconds; then the game starts without the upload
    postAfter(timeLimit, continueOnce);
    confirmMigrationProgress([continueOnce](Result progress) {
        if (progress == NotMoved)
            uploadBackup(continueOnce);
        else  // the player has moved, or the server has not answered
            continueOnce();
    });
}

bool DataMigrationService::isDataRequestedBySupport(const std::string& sid) {
    constexpr int wantsCopy = 0;
    auto isThisPlayer = [&sid](const ErrorLogUserEntity& user) { return user.type == wantsCopy && user.sid == sid; };
    return !sid.empty() && std::ranges::any_of(allRows<ErrorLogUserEntity>(), isThisPlayer);
}

void DataMigrationService::deleteBackup() {
    for (const char* key : {ownerKey, copyKey, copyTimeKey, tripLevelsKey, loveRatesKey, uploadedKey, restoredKey})
        store::remove(key);
}

void DataMigrationService::changeBackupOwner(const std::string& oldSid, const std::string& newSid) {
    if (oldSid != newSid && store::getText(ownerKey) == oldSid) store::set(ownerKey, newSid);
}

// ---- Damaged data ----

// A repair writes up to two copies of the database or of its backup.
static bool hasRoomForRepair() {
    const std::uintmax_t databaseSize = fileSize(databasePath()).value_or(0);
    const std::uintmax_t backupSize = store::getBytes(copyKey).size();
    return freeSpace() >= 2 * std::max(databaseSize, backupSize);
}

// SQLite's own tables count, too: the player's tables need them.
static bool isPlayerTable(const std::string& name) { return name.starts_with("player") || name.starts_with("sqlite"); }

// Called at the start of the game if the save is damaged. It also holds the master data, which is the same for all
// players, and can be downloaded again. So if only that part is damaged, this deletes it, and keeps the player's
// tables. false: that is not possible, and the caller tries the backup.
static bool repairDatabase() {
    if (!hasRoomForRepair()) return false;
    const std::optional<std::vector<std::string>> damaged = damagedTables();
    if (!damaged || std::ranges::any_of(*damaged, isPlayerTable)) return false;
    const std::optional<Bytes> save = readDatabase();
    if (!save) return false;
    const std::optional<Bytes> repaired = copyWithoutMasterData(*save);
    return repaired && writeFile(databasePath(), *repaired);
}

void DataMigrationService::restoreDamagedData() {
    _isLost = false;  // restoreBackup() sets it if there is no usable backup
    switch (checkDatabase()) {
    case DatabaseState::Whole: return;
    case DatabaseState::NoPlayer: {
        const bool isNewPlayer = store::getBytes(copyKey).empty();  // a backup shows that there was a player
        if (!isNewPlayer) restoreBackup();
        return;
    }
    case DatabaseState::Damaged: {
        const bool isRepaired = repairDatabase();
        if (!isRepaired) restoreBackup();
        return;
    }
    case DatabaseState::Unreadable:
        logError("The player's data cannot be read now");
        db::stopSaving();  // else a new player's data would replace the damaged data
        return;
    }
}

// The player's save is missing, or damaged beyond repair. Replaces it by the backup. If there is no usable one, the
// game saves nothing any more, so that the support team can still look into the damaged save.
void DataMigrationService::restoreBackup() {
    if (!hasRoomForRepair()) {  // half a replacement could destroy what can still be saved
        logError("The player's data is damaged, and the storage too full to repair it");
        db::stopSaving(db::diskFull);  // also shows the player a message
        return;
    }
    // Noted first, as the game may be killed right after the replacement: the player is told from when the backup is.
    store::set(restoredKey, store::getDouble(copyTimeKey));
    const bool isRestored = restoreDatabase(store::getBytes(copyKey));
    logError("The player's data is damaged, and %s", isRestored ? "was restored" : "lost");
    if (!isRestored) {
        forgetRestoredTime();
        _isLost = true;
        db::stopSaving();
        return;
    }
    db::resumeSaving();  // reading the damaged data may have stopped the saving
}

std::string DataMigrationService::getRestoredTime() const {
    constexpr double none = -1;
    const auto time = static_cast<std::int64_t>(store::getDouble(restoredKey, none));
    if (time < 0) return "";
    // An older version did not store the time of the backup, but made one whenever the player left the game.
    return timeText(time ? time : player().last_played_at);
}

void DataMigrationService::forgetRestoredTime() { store::remove(restoredKey); }

std::string DataMigrationService::getPlayerIdForSupport() const {
    const std::string id = game()->getSID();
    return id.empty() ? store::getText(ownerKey) : id;
}

// ---- For the support team ----

struct File {
    std::string name;
    Bytes content;
};

// Uploads the files one after the other, and stops at the first failure.
static void uploadForSupport(std::vector<File> files, std::function<void(bool areAllStored)> done) {
    if (files.empty()) {
        done(/*areAllStored=*/true);
        return;
    }
    const File first = files.front();
    files.erase(files.begin());
    upload(folderOf(Target::Support), first.name, first.content, [files, done](Upload answer) {
        if (answer.result == Upload::Stored)
            uploadForSupport(files, done);
        else
            done(/*areAllStored=*/false);
    });
}

// The player tells this id to the support team, which then finds the uploaded save.
static std::string drawSupportId() {
    constexpr std::size_t length = 8;
    const std::string letters =
        "abcdefghkmnpqrstuvwxyzABCDEFGHJKLMNPQRSTUVWXYZ23456789";  // without letters that look alike
    std::string id;
    while (id.size() < length) id += letters[PWUtils::MathUtil::getRandomInteger<std::size_t>(0, letters.size() - 1)];
    return id;
}

// Sends the player's save to the support team, for example when the game does not start any more. The team finds it by
// the id that `done` gets.
void DataMigrationService::generateMigraionIdForReserch(std::function<void(Result, const std::string&)> done,
                                                        bool isReadable) {
    const std::string id = drawSupportId();
    // The present save. `isReadable`: not encrypted, so that the team can look into it with any tool.
    const std::optional<Bytes> database = isReadable ? readUnencryptedDatabase() : readDatabase();
    const Bytes backup = store::getBytes(copyKey);                             // the last backup on this phone
    const std::optional<Bytes> damaged = readPlainFile(brokenDatabasePath());  // a save that a backup has replaced
    // If the save cannot be read now, an empty file makes the upload fail, so that the player tries again.
    std::vector<File> files{{id, database.value_or(Bytes())}};
    if (!backup.empty()) files.push_back({id + "_bk", backup});
    if (damaged) files.push_back({id + "_broken", *damaged});
    uploadForSupport(files, [id, done](bool areAllStored) {
        if (areAllStored)
            done(Success, id);
        else
            done(Failed, "");
    });
}

// Called in the debug menu, to look into a player's problem: downloads that player's save, which has this name in the
// cloud storage, and goes on with it here.
void DataMigrationService::migrateForResearch(const std::string& name, Target target, Done done) {
    std::string folder = folderOf(target);
    const bool isRegular = target == Target::Regular || target == Target::RegularStaging;
    std::smatch match;
    const bool hasDate = std::regex_search(name, match, std::regex("_(20\\d{4})\\d{2}"));
    if (isRegular && hasDate) folder += match[1];  // regular backups have a folder for each month, such as "202612"
    download(folder, name, [done](Result result) {
        if (result == Success) result = useDownloadAtNextStart();  // it replaces this device's own save
        done(result);
    });
}
