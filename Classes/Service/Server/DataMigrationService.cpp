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

// The database of another device is first downloaded to downloadedFile(). When the server has agreed to the move, this
// file is renamed to movedFile(), which replaces the game's database at the next start.
static std::string downloadedFile() { return writablePath() + "temp.db"; }
static std::string movedFile() { return writablePath() + "moved.db"; }

static std::string dateText(const char* format, std::int64_t time) {
    const std::tm parts = PWUtils::TimeUtil::localTime(time);
    char text[100];
    return {text, std::strftime(text, sizeof text, format, &parts)};
}

// The folder in cloud storage for this kind of copy. The kinds named "Staging" are for tests.
static std::string folderOf(Target target) {
    // Each path begins with a bucket, a separate part of the storage.
    const std::string &shared = settings().migrationBucket, &regularBackups = settings().backupBucket;
    switch (target) {
    // What players have sent to the support team
    case Target::SupportStaging: return shared + "/cs/stg/1";
    case Target::Support: return shared + "/cs/prd/1";
    // Regular backups. The caller adds the month, as each month has a folder of its own, such as "/backup/prd/202612"
    case Target::RegularStaging: return regularBackups + "/backup/stg/";
    case Target::Regular: return regularBackups + "/backup/prd/";
    // The backups of older versions of the game
    case Target::BackupStaging: return shared + "/backup/stg/1";
    case Target::Backup: return shared + "/backup/prd/1";
    // The data of players who move to another device
    case Target::MigrationStaging: return shared + "/data_migration/stg/1";
    case Target::Migration: return shared + "/data_migration/prd/1";
    }
    return "";
}

// The result of an upload. After the file was sent, the cloud storage is asked whether it has arrived.
struct Upload {
    bool isSent = false;
    std::int64_t storedAt = 0;  // 0: the cloud storage does not have the file
    bool hasArrived() const { return storedAt != 0; }
};
using Uploaded = std::function<void(Upload)>;

// Uploads a file, and then asks whether the cloud storage really has the file. `done` gets both results.
static void upload(const std::string& folder, const std::string& name, const Bytes& content, Uploaded done) {
    CloudStorage::upload(folder, name, content, [=](bool isSent) {
        if (isSent)
            CloudStorage::requestUploadTime(folder, name,
                                            [done](std::int64_t time) { done({.isSent = true, .storedAt = time}); });
        else
            done({.isSent = false});
    });
}

// The SQL assignments for the player's row that make the game download all master data again.
static std::string masterReset() {
    std::string reset = "already_download_masterdata = 0";
    for (const MasterArchive& archive : versionedMasterArchives()) reset += ", " + archive.versionColumn() + " = 0";
    return reset;
}

static void uploadDatabase(const std::string& migrationId, Uploaded done) {
    upload(folderOf(Target::Migration), migrationId, readWholeDatabase().value_or(Bytes()), std::move(done));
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
    if (record().isInherited) setMigrationId("");  // another device has used the id: it is no longer valid
    return !getMigrationId().empty() && getMigrationId() != "0";
}

// ---- The old device ----

// Logs the number and size of the player's photos, which stay on the old device.
static void logPhotosLeftBehind(tamberlink::LogType type) {
    static const std::regex photoName("\\d{10}.jpg");
    std::uintmax_t bytes = 0;
    long count = 0;
    for (const std::string& file : filesIn(writablePath())) {
        if (!std::regex_match(file, photoName)) continue;
        bytes += fileSize(writablePath() + file).value_or(0);
        ++count;
    }
    api()->requestMigrateFileSizeLog(type, static_cast<long>(bytes / 1024), count);  // in kilobytes
}

// Called when the player wants to move to another device. Gets an id from the server, which the player will type there,
// and uploads the data.
void DataMigrationService::generateMigrationID(Done done) {
    api()->requestGenerateMigrationId([this, done](const std::optional<std::string>& id) {
        const bool isUsable = id && CloudStorage::isFileName(*id);  // the uploaded file is named after the id
        if (isUsable)
            onMigrationIdReceived(*id, done);
        else
            done(Failed);
    });
}

// Called when the server has given the player an id for the move. Uploads the data under this id. If that fails, the
// player has no id again, as the new device would find no data under it.
void DataMigrationService::onMigrationIdReceived(const std::string& id, const Done& done) {
    setMigrationId(id);
    uploadDatabase(id, [this, done](Upload upload) {
        if (upload.isSent) logPhotosLeftBehind(tamberlink::LogType::MigrationIdIssued);
        _lastModified = upload.storedAt;  // 0 after a failure
        if (!upload.hasArrived()) setMigrationId("");
        backup();  // also after a failure, so that the backup has the same migration id as the game
        done(upload.hasArrived() ? Success : Failed);
    });
}

// Called when the player wants to upload the data for the new device again, under the same id.
void DataMigrationService::updateMigrationData(Done done) {
    if (getMigrationId().empty()) {  // the player has not asked for an id yet
        post([done] { done(Refused); });
        return;
    }
    uploadDatabase(getMigrationId(), [this, done](Upload upload) {
        const bool isNewer = upload.storedAt > _lastModified;      // else the upload has failed
        const bool hasOldFile = upload.storedAt != 0 && !isNewer;  // the upload has not replaced the earlier one
        if (upload.isSent && !hasOldFile) logPhotosLeftBehind(tamberlink::LogType::MigrationDataUpdated);
        if (isNewer) _lastModified = upload.storedAt;
        done(isNewer ? Success : Failed);
    });
}

// Asks the cloud storage whether the uploaded data is still there.
void DataMigrationService::validateMigraionID(Done done) {
    if (!hasMigrationId()) {
        post([done] { done(NoId); });
        return;
    }
    CloudStorage::requestUploadTime(folderOf(Target::Migration), getMigrationId(), [this, done](std::int64_t time) {
        const bool isStored = time != 0;
        if (isStored) _lastModified = time;
        renewUpload();  // the player may be about to type the id on the new device
        done(isStored ? Success : Failed);
    });
}

// Under this key, the phone's storage has the number of changes that the uploaded data lacks: deals in coins, and draws
// that were shown. The number is stored, as the game may be killed before the next upload.
static constexpr const char* missingDealsKey = "missingDeals";

void DataMigrationService::markUploadOutdated() {
    if (isWaitingForMigraionCompleted()) store::set(missingDealsKey, store::getInt(missingDealsKey) + 1);
}

// While the player is moving to another device, uploads the data again if deals in coins were made since the last
// upload. Otherwise these deals would be lost on the new device.
void DataMigrationService::renewUpload() {
    const int missingDeals = store::getInt(missingDealsKey);  // how many changes the last upload lacks
    if (missingDeals == 0 || _isRenewing || !isWaitingForMigraionCompleted()) return;
    _isRenewing = true;
    uploadDatabase(getMigrationId(), [this, missingDeals](Upload upload) {
        _isRenewing = false;
        if (!upload.hasArrived()) return;  // the next call tries again: on a slow line, another try now would fail, too
        // Only deals that were made during the upload are still missing. If there are any, the data is uploaded again.
        store::set(missingDealsKey, store::getInt(missingDealsKey) - missingDeals);
        renewUpload();
    });
}

// Asks the server whether the player has moved, so that another device has the data now.
void DataMigrationService::confirmMigrationProgress(Done done) {
    if (!hasMigrationId()) {  // without an id, the player cannot have moved
        post([done] { done(Waiting); });
        return;
    }
    api()->requestConfirmMigrationProgress(getMigrationId(), [this, done](std::optional<bool> isMoved) {
        if (isMoved == true) {
            _isFinished = true;
            done(Completed);
        } else {
            const bool hasAnswer = isMoved.has_value();
            done(hasAnswer ? Waiting : Failed);
        }
    });
}

std::string DataMigrationService::getLastModifiedAt() const { return timeText(_lastModified); }
std::string DataMigrationService::timeText(std::int64_t time) { return time ? dateText("%Y/%m/%d %H：%M", time) : ""; }

// ---- The new device ----

static constexpr const char* arrivalKey = "arrivedBy";  // the migration id with which the player has moved here

// Whether the player has typed this device's own migration id, or the id with which the player has moved here. The
// server still accepts the second id, but the data under it is old: the player could sell things, and get them back by
// moving here again.
static bool isOwnCode(const std::string& id) { return id == record().migration_id || id == store::getText(arrivalKey); }

// Called on the new device, when the player has typed the id that the old device shows. Checks the id, and asks when
// the data was uploaded: `done` gets that time as text.
void DataMigrationService::validateForMigrate(const std::string& id,
                                              std::function<void(Result, const std::string&)> done) {
    if (id.empty() || isOwnCode(id)) {
        // `Own`: the id belongs to this device.
        const Result problem = id.empty() ? Refused : Own;
        post([done, problem] { done(problem, ""); });
        return;
    }
    api()->requestValidateMigrationId(id, [id, done](std::optional<bool> isValid) {
        if (isValid == true) {
            auto answered = [done](std::int64_t time) { done(time > 0 ? Success : Failed, timeText(time)); };
            CloudStorage::requestUploadTime(folderOf(Target::Migration), id, answered);
        } else {
            const bool hasAnswer = isValid.has_value();
            done(hasAnswer ? Refused : Failed, "");
        }
    });
}

// Why a download has failed. The numbers are for the server's log.
enum class DownloadProblem { None = 0, NoAnswer = 1, NoData = 2, NotWritten = 4 };

// Stores a downloaded database, if it is intact and holds a player. Returns what was wrong, if anything.
static DownloadProblem storeDownload(const HttpResponse& response) {
    using enum DownloadProblem;
    if (!response.succeeded || response.status != 200) return NoAnswer;
    if (response.body.empty()) return NoData;
    if (!writeFile(downloadedFile(), response.body)) return NotWritten;
    const bool isUsable = adaptDatabase(downloadedFile(), player());  // keeps what belongs to this device
    return isUsable ? None : NoData;
}

// Downloads the database of another device, which is stored under this name.
static void download(const std::string& folder, const std::string& name, DataMigrationService::Done done) {
    if (!CloudStorage::isFileName(name)) {
        post([done] { done(Failed); });
        return;
    }
    const std::string address = settings().storageDownloadEndpoint + folder + "/" + name + ".db";
    ApiCenter::getData(address, [address, done](HttpRequest&, const HttpResponse& response) {
        const DownloadProblem problem = storeDownload(response);
        if (problem == DownloadProblem::None) {
            done(Success);
        } else {
            // The server's log gets the reason.
            api()->requestMigrateActionLog(static_cast<int>(problem), response.status, address);
            done(Failed);
        }
    });
}

// The next start replaces the game's database by the downloaded one. Until then, the game may still write to the old
// database.
static DataMigrationService::Result useDownloadAtNextStart() {
    const bool isMoved = moveFile(downloadedFile(), movedFile());
    return isMoved ? Success : Failed;
}

// Called when the data of the old device is downloaded. Asks the server to agree to the move. If the server agrees,
// this device uses the data from the next start on.
static void requestMove(const std::string& sid, const std::string& id, const DataMigrationService::Done& done) {
    // The player may have typed this device's own sid. That is allowed when a player who has moved away comes back, so
    // the server decides. But if the server refuses, the player is told that the sid is this device's own.
    const DataMigrationService::Result refusal = sid == game()->getSID() ? Own : Refused;
    const auto credentials =
        rowOrBlank<PlayerPurchaseEntity>(1);  // the id and token by which the server knows this device
    api()->requestMigration(sid, id, credentials.user_id, [=](std::optional<int> status) {  // nullopt: no answer
        const bool isAccepted = status == 0;
        const bool isRefused = status == 1 || status == 2;
        if (!isAccepted) {
            done(isRefused ? refusal : Failed);
            return;
        }
        const DataMigrationService::Result outcome = useDownloadAtNextStart();
        if (outcome == Success) store::set(arrivalKey, id);  // the player cannot use the same id here again
        done(outcome);
    });
}

// Called on the new device: moves the player to it. `sid` is the player's id on the old device, and `id` is the
// migration id. The player has typed both.
void DataMigrationService::migrate(const std::string& sid, const std::string& id, Done done) {
    const bool isComplete = !sid.empty() && !id.empty();
    if (!isComplete || isOwnCode(id)) {
        // `Own`: the id belongs to this device.
        const Result problem = isComplete ? Own : Refused;
        post([done, problem] { done(problem); });
        return;
    }
    download(folderOf(Target::Migration), id, [=](Result result) {
        if (result == Success)
            requestMove(sid, id, done);
        else
            done(result);
    });
}

// Called at each start. If migrate() has downloaded the data of another device, that data now replaces the data of this
// device.
void DataMigrationService::adoptMovedData() {
    DEBUG_TRACE_LOG trace;
    const bool hasMovedFile = fileSize(movedFile()).has_value();
    if (!hasMovedFile) return;
    deleteBackup();  // else the backup of this device's former player would never be replaced
    const bool isReplaced = replaceDatabase(movedFile());
    if (!isReplaced) return;
    _isFinished = false;  // the player now plays on this device
    _lastModified = 0;    // the data was not uploaded for another move yet
}

// ---- Backups ----

// The backup is kept in the phone's storage under these keys.
static constexpr const char* ownerKey = "sid";
static constexpr const char* copyKey = "nbk";  // the copy of the whole database
static constexpr const char* copiedKey = "copiedAt";
static constexpr const char* tripLevelsKey = "tripLv";
static constexpr const char* loveRatesKey = "loveRate";
static constexpr const char* uploadedKey = "lastRegularUpdatedAt";

// Whether any character has a higher level in the backup than now. Then the present data is damaged or outdated, and
// must not replace the backup.
static bool isBackupAhead(const char* key, const std::vector<int>& levelsNow) {
    const std::vector<int> levelsThen = PWUtils::StringUtil::split_int(store::getText(key), ",");
    if (levelsThen.size() != levelsNow.size()) return false;
    return !std::equal(levelsNow.begin(), levelsNow.end(), levelsThen.begin(), std::greater_equal());
}

// The trip levels or love rates of all characters.
static std::vector<int> valuesOfParty(int PlayerCharaEntity::* column) {
    std::vector<int> values;
    for (const CharaDTO& chara : game()->_playerCharaList) values.push_back(chara.*column);
    return values;
}

// Stores a copy of the whole database on the device, with the levels by which isBackupAhead() compares it later.
static void storeBackup(const std::vector<int>& tripLevels, const std::vector<int>& loveRates) {
    const std::optional<Bytes> copy = readWholeDatabase();
    const bool isStored = copy && store::set(copyKey, *copy);
    if (!isStored) return;  // the database is damaged, or the phone's storage is full
    store::set(copiedKey, static_cast<double>(PWUtils::TimeUtil::getNow()));
    store::set(tripLevelsKey, PWUtils::StringUtil::join_int(tripLevels, ","));
    store::set(loveRatesKey, PWUtils::StringUtil::join_int(loveRates, ","));
}

// Makes a backup on the device. If the last backup belongs to another player or has more progress, the last backup is
// kept instead.
void DataMigrationService::backup() {
    DEBUG_TRACE_LOG trace;
    if (game()->getIsPreventingSave()) return;  // during a turn on the board, the file is not up to date
    const std::string sid = game()->getSID();
    const std::string owner =
        store::getText(ownerKey, /*default=*/sid);  // the player of the last backup, if there is one
    const bool isOfThisPlayer = !sid.empty() && sid == owner;
    if (!isOfThisPlayer) return;
    store::set(ownerKey, sid);                        // for getLostPlayerId(), even if there is no copy yet
    if (!common()->isMainTutorialFinished()) return;  // a new player has nothing to lose yet
    const std::vector<int> tripLevels = valuesOfParty(&PlayerCharaEntity::trip_level);
    const std::vector<int> loveRates = valuesOfParty(&PlayerCharaEntity::love_rate);
    const bool hasMoreProgress = isBackupAhead(tripLevelsKey, tripLevels) || isBackupAhead(loveRatesKey, loveRates);
    if (!hasMoreProgress) storeBackup(tripLevels, loveRates);
}

static bool isUploadDue(std::int64_t now) {
    const auto last = static_cast<std::int64_t>(store::getDouble(uploadedKey));  // 0: there was none
    const bool isLastInFuture = last > now;                                      // stored while the clock was wrong
    return last <= 0 || isLastInFuture || now >= last + game()->getCommonParam().regular_back_up_term;
}

// Uploads a backup to the folder of this month. `done` is also called if the upload fails.
static void uploadRegularBackup(const std::string& owner, const Bytes& backup, std::int64_t now,
                                std::function<void()> done) {
    const std::string folder = folderOf(Target::Regular) + dateText("%Y%m", now);
    const std::string name = owner + dateText("_%Y%m%d", now);
    // The game can download the master data again, so the upload leaves it out, if possible.
    const Bytes content = withoutMasterData(backup, masterReset()).value_or(backup);
    upload(folder, name, content, [done](Upload upload) {
        if (upload.hasArrived()) store::set(uploadedKey, static_cast<double>(PWUtils::TimeUtil::getNow()));
        done();
    });
}

// Makes a backup on the device and, if the last upload was long ago, uploads it. Called at the start of the game, which
// then waits for GameEvent::onDoneRegularBackup.
void DataMigrationService::regularBackup() {
    DEBUG_TRACE_LOG trace;
    const bool isEnabled = game()->getCommonParam().regular_back_up_enabled;
    if (isEnabled) backup();
    const std::string owner = store::getText(ownerKey);
    const Bytes copy = store::getBytes(copyKey);
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const bool hasBackup = !owner.empty() && !copy.empty();
    const bool shouldUpload = isEnabled && hasBackup && isUploadDue(now);
    if (!shouldUpload) {
        post([] { dispatchEvent(GameEvent::onDoneRegularBackup); });
        return;
    }

    // Called when the upload has ended, and also when the time limit is over. Only the first call sends the event.
    auto done = [hasSentEvent = std::make_shared<bool>(false)] {
        if (*hasSentEvent) return;
        *hasSentEvent = true;
        post([] { dispatchEvent(GameEvent::onDoneRegularBackup); });
    };
    constexpr double timeLimit = 10;  // seconds, after which the game starts without waiting for the upload
    postAfter(timeLimit, done);
    confirmMigrationProgress([=](Result progress) {
        if (progress == Waiting)
            uploadRegularBackup(owner, copy, now, done);
        else
            done();  // the player may have moved to another device, which uploads its own backups
    });
}

bool DataMigrationService::isListedForRecovery(const std::string& sid) {
    constexpr int wantsCopy = 0;
    auto isThisPlayer = [&sid](const ErrorLogUserEntity& user) { return user.type == wantsCopy && user.sid == sid; };
    return !sid.empty() && std::ranges::any_of(allRows<ErrorLogUserEntity>(), isThisPlayer);
}

void DataMigrationService::deleteBackup() {
    for (const char* key : {ownerKey, copyKey, copiedKey, tripLevelsKey, loveRatesKey, uploadedKey}) store::remove(key);
}

void DataMigrationService::renameBackup(const std::string& sid, const std::string& newSid) {
    if (sid != newSid && store::getText(ownerKey) == sid) store::set(ownerKey, newSid);
}

// ---- Damaged data ----

// If only tables of the master data are damaged, deletes all master data, which the game then downloads again. Returns
// false when the player's own tables are damaged, too.
static bool discardDamagedMasterData() {
    const auto damaged = damagedTables();
    const auto isMaster = [](const std::string& name) {
        return !name.starts_with("player") && !name.starts_with("sqlite");
    };
    const bool isOnlyMasterDamaged = damaged && std::ranges::all_of(*damaged, isMaster);
    if (!isOnlyMasterDamaged) return false;
    const std::optional<Bytes> save = readDatabase();
    if (!save) return false;
    // masterReset() makes the game download the master data again.
    const std::optional<Bytes> playerData = withoutMasterData(*save, masterReset());
    return playerData && writeFile(databasePath(), *playerData);
}

// Whether the phone has room for the two copies that a repair writes, of the database or of its backup.
static bool hasRoomForRepair(const Bytes& backup) {
    const std::uintmax_t copySize = std::max<std::uintmax_t>(fileSize(databasePath()).value_or(0), backup.size());
    return freeSpace() >= 2 * copySize;
}

// Called at each start, before the player is loaded. Repairs the data or, if the player's own data is damaged or lost,
// replaces everything by the last backup on this device.
void DataMigrationService::restoreDamagedData() {
    _isRestored = false;
    _isLost = false;
    const DatabaseState state = checkDatabase();
    if (state == DatabaseState::Whole) return;
    if (state == DatabaseState::Unreadable) {
        logError("The player's data cannot be read now");
        db::stopSaving();  // else the game would overwrite the damaged data with that of a new player
        return;
    }
    const Bytes backup = store::getBytes(copyKey);
    const bool isNewPlayer = state == DatabaseState::NoPlayer && backup.empty();
    if (isNewPlayer) return;
    const bool canRepair = state == DatabaseState::Damaged && hasRoomForRepair(backup);
    const bool isRepaired = canRepair && discardDamagedMasterData();
    if (!isRepaired) restoreBackup(backup);
}

// Replaces the player's data by the backup. If the storage is too full, the player first has to make room: else the
// repair would fail halfway, and lose what can still be saved.
void DataMigrationService::restoreBackup(const Bytes& backup) {
    if (!hasRoomForRepair(backup)) {
        logError("The player's data is damaged, and the storage too full to repair it");
        db::stopSaving(db::diskFull);  // also shows the player a message
        return;
    }
    _isRestored = restoreDatabase(backup);
    _isLost = !_isRestored;
    logError("The player's data is damaged, and %s", _isLost ? "lost" : "was restored");
    if (_isLost) {
        db::stopSaving();
        return;
    }
    db::resumeSaving();  // reading the damaged data may have stopped the saving
    // When the backup was made. The player is told once that the data is from that time: see takeRestoredTime().
    _restoredTime = static_cast<std::int64_t>(store::getDouble(copiedKey));
}

std::string DataMigrationService::takeRestoredTime() {
    if (!_isRestored) return "";
    _isRestored = false;
    // An older version did not store the time of the backup. But that version made a backup whenever the player left
    // the game.
    return timeText(_restoredTime ? _restoredTime : player().last_played_at);
}

std::string DataMigrationService::getLostPlayerId() const {
    const std::string id = game()->getSID();
    return id.empty() ? store::getText(ownerKey) : id;
}

// ---- For the support team ----

struct File {
    std::string name;
    Bytes content;
};

// Uploads the files one after the other. Stops when the cloud storage does not get one of them.
static void uploadForSupport(std::vector<File> files, std::function<void(bool areAllStored)> done) {
    if (files.empty()) {
        done(/*areAllStored=*/true);
        return;
    }
    const File first = files.front();
    files.erase(files.begin());
    upload(folderOf(Target::Support), first.name, first.content, [files, done](Upload upload) {
        if (upload.hasArrived())
            uploadForSupport(files, done);
        else
            done(/*areAllStored=*/false);
    });
}

// Makes a random id, under which the support team finds a player's data.
static std::string drawSupportId() {
    constexpr std::size_t length = 8;
    const std::string letters =
        "abcdefghkmnpqrstuvwxyzABCDEFGHJKLMNPQRSTUVWXYZ23456789";  // without letters that look alike
    std::string id;
    while (id.size() < length) id += letters[PWUtils::MathUtil::getRandomInteger<std::size_t>(0, letters.size() - 1)];
    return id;
}

// Called when the player sends the data to the support team. `done` gets the id by which the team finds the files.
void DataMigrationService::generateMigraionIdForReserch(std::function<void(Result, const std::string&)> done,
                                                        bool isReadable) {
    const std::string id = drawSupportId();
    // `isReadable`: the database is sent unencrypted.
    const std::optional<Bytes> database = isReadable ? readReadableDatabase() : readDatabase();
    const Bytes backup = store::getBytes(copyKey);
    const std::optional<Bytes> damaged = readPlainFile(brokenDatabasePath());  // which a repair has replaced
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

// Called in the debug menu. Downloads a copy of a player's data, which this device uses from its next start on.
void DataMigrationService::migrateForResearch(const std::string& name, Target target, Done done) {
    std::string folder = folderOf(target);
    const bool isRegular = target == Target::Regular || target == Target::RegularStaging;
    std::smatch match;
    const bool hasDate = std::regex_search(name, match, std::regex("_(20\\d{4})\\d{2}"));
    if (isRegular && hasDate) folder += match[1];  // regular backups have a folder for each month, such as "202612"
    download(folder, name, [done](Result result) {
        if (result == Success) result = useDownloadAtNextStart();
        done(result);
    });
}
