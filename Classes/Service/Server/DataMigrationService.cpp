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

// A database from another device is first downloaded, then renamed to wait for the next start of the game.
static std::string downloadedFile() { return writablePath() + "temp.db"; }
static std::string movedFile() { return writablePath() + "moved.db"; }

static std::string dateText(const char* format, std::int64_t time) {
    const std::tm parts = PWUtils::TimeUtil::localTime(time);
    char text[100];
    return {text, std::strftime(text, sizeof text, format, &parts)};
}

static std::string folderOf(Target target) {
    const std::string &moves = settings().migrationBucket, &backups = settings().backupBucket;
    switch (target) {
    case Target::SupportStaging: return moves + "/cs/stg/1";
    case Target::Support: return moves + "/cs/prd/1";
    case Target::RegularStaging: return backups + "/backup/stg/";
    case Target::Regular: return backups + "/backup/prd/";
    case Target::BackupStaging: return moves + "/backup/stg/1";
    case Target::Backup: return moves + "/backup/prd/1";
    case Target::MigrationStaging: return moves + "/data_migration/stg/1";
    case Target::Migration: return moves + "/data_migration/prd/1";
    }
    return "";
}

struct Upload {
    bool isSent;
    std::int64_t storedAt;  // 0: the storage does not have it
};
using Uploaded = std::function<void(Upload)>;

static void upload(const std::string& folder, const std::string& name, const Bytes& content, Uploaded done) {
    CloudStorage::upload(folder, name, content, [=](bool isSent) {
        if (!isSent) return done({false, 0});
        CloudStorage::askWhenStored(folder, name, [done](std::int64_t time) { done({true, time}); });
    });
}

// What makes the game fetch all master data again.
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

// ---- The record of the move ----

static PlayerDataMigrationEntity& record() { return *game()->_playerDataMigrationEntity; }

const std::string& DataMigrationService::getMigrationId() const { return record().migration_id; }

static void setMigrationId(const std::string& id) {
    record().migration_id = id;
    record().isInherited = false;
    game()->savePlayerDataMigrationData();
}

bool DataMigrationService::hasMigrationId() {
    if (getMigrationId().empty()) return false;
    if (record().isInherited) setMigrationId("");
    return !getMigrationId().empty() && getMigrationId() != "0";
}

// ---- The old device ----

// Logs the number and size of the player's photos, which are not migrated.
static void logPhotos(tamberlink::LogType type) {
    static const std::regex photo("\\d{10}.jpg");
    std::uintmax_t bytes = 0;
    long count = 0;
    for (const std::string& file : filesIn(writablePath())) {
        if (!std::regex_match(file, photo)) continue;
        bytes += fileSize(writablePath() + file).value_or(0);
        ++count;
    }
    api()->requestMigrateFileSizeLog(type, static_cast<long>(bytes / 1024), count);
}

void DataMigrationService::generateMigrationID(Done done) {
    api()->requestGenerateMigrationId([this, done](const std::optional<std::string>& id) {
        if (!id || !CloudStorage::isFileName(*id)) return done(Failed);
        setMigrationId(*id);
        uploadDatabase(*id, [this, done](Upload upload) {
            if (upload.isSent) logPhotos(tamberlink::LogType::MigrationIdIssued);
            _lastModified = upload.storedAt;
            if (_lastModified == 0) setMigrationId("");
            backup();  // an older one would not know of the move
            done(_lastModified ? Success : Failed);
        });
    });
}

void DataMigrationService::updateMigrationData(Done done) {
    if (getMigrationId().empty()) return post([done] { done(Refused); });
    uploadDatabase(getMigrationId(), [this, done](Upload upload) {
        const bool isNewer = upload.storedAt > _lastModified, isMissing = upload.isSent && upload.storedAt == 0;
        if (isNewer || isMissing) logPhotos(tamberlink::LogType::MigrationDataUpdated);
        if (isNewer) _lastModified = upload.storedAt;
        done(isNewer ? Success : Failed);
    });
}

void DataMigrationService::validateMigraionID(Done done) {
    if (!hasMigrationId()) return post([done] { done(NoId); });
    CloudStorage::askWhenStored(folderOf(Target::Migration), getMigrationId(), [this, done](std::int64_t time) {
        if (time != 0) _lastModified = time;
        renewUpload();  // the player may be about to type the id on the new device
        done(time ? Success : Failed);
    });
}

// How many deals the uploaded data lack, or hold as unseen. It outlasts the game, which may be killed before then.
static constexpr const char* missingDealsKey = "missingDeals";

void DataMigrationService::markUploadOutdated() {
    if (isWaitingForMigraionCompleted()) store::set(missingDealsKey, store::getInt(missingDealsKey) + 1);
}

void DataMigrationService::renewUpload() {
    const int deals = store::getInt(missingDealsKey);
    if (deals == 0 || _isRenewing || !isWaitingForMigraionCompleted()) return;
    _isRenewing = true;
    uploadDatabase(getMigrationId(), [this, deals](Upload upload) {
        _isRenewing = false;
        if (upload.storedAt == 0) return;  // on a slow line, another one at once would fail as well
        store::set(missingDealsKey, store::getInt(missingDealsKey) - deals);
        renewUpload();
    });
}

void DataMigrationService::confirmMigrationProgress(Done done) {
    if (!hasMigrationId()) return post([done] { done(Waiting); });
    api()->requestConfirmMigrationProgress(getMigrationId(), [this, done](std::optional<bool> isMoved) {
        if (isMoved.value_or(false)) _isFinished = true;
        done(!isMoved ? Failed : *isMoved ? Completed : Waiting);
    });
}

std::string DataMigrationService::getLastModifiedAt() const { return timeText(_lastModified); }
std::string DataMigrationService::timeText(std::int64_t time) { return time ? dateText("%Y/%m/%d %H：%M", time) : ""; }

// ---- The new device ----

static constexpr const char* arrivalKey = "arrivedBy";  // the code with which the player has come to this device

// The server still accepts the code that brought the player here, which could restore what was sold since.
static bool isOwnCode(const std::string& id) { return id == record().migration_id || id == store::getText(arrivalKey); }

void DataMigrationService::validateForMigrate(const std::string& id,
                                              std::function<void(Result, const std::string&)> done) {
    if (id.empty()) return post([done] { done(Refused, ""); });
    if (isOwnCode(id)) return post([done] { done(Own, ""); });
    api()->requestValidateMigrationId(id, [id, done](std::optional<bool> isValid) {
        if (!isValid.value_or(false)) return done(isValid ? Refused : Failed, "");
        CloudStorage::askWhenStored(folderOf(Target::Migration), id,
                                    [done](std::int64_t time) { done(time > 0 ? Success : Failed, timeText(time)); });
    });
}

// Downloads the database, and accepts it only if it is intact and holds a player.
static void download(const std::string& folder, const std::string& name, DataMigrationService::Done done) {
    if (!CloudStorage::isFileName(name)) return post([done] { done(Failed); });
    const std::string address = settings().storageDownloadEndpoint + folder + "/" + name + ".db";
    ApiCenter::getData(address, [address, done](HttpRequest&, const HttpResponse& response) {
        enum Problem { None = 0, NoAnswer = 1, NoData = 2, NotWritten = 4 };
        Problem problem = !response.succeeded || response.status != 200 ? NoAnswer
                          : response.body.empty()                       ? NoData
                          : !writeFile(downloadedFile(), response.body) ? NotWritten
                          : !adaptDatabase(downloadedFile(), player())  ? NoData
                                                                        : None;
        if (problem != None) api()->requestMigrateActionLog(problem, response.status, address);
        done(problem == None ? Success : Failed);
    });
}

// The moved file replaces the database at the next start, so writes to the old data until then do no harm.
static DataMigrationService::Result takeOver() { return moveFile(downloadedFile(), movedFile()) ? Success : Failed; }

void DataMigrationService::migrate(const std::string& sid, const std::string& id, Done done) {
    if (sid.empty() || id.empty()) return post([done] { done(Refused); });
    if (isOwnCode(id)) return post([done] { done(Own); });
    // The device's own sid is allowed: its player may have moved away and be coming back. Only the server can tell.
    const Result refusal = sid == game()->getSID() ? Own : Refused;
    download(folderOf(Target::Migration), id, [=](Result result) {
        if (result != Success) return done(result);
        PlayerPurchaseEntity credentials;
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->getEntityDataById(1, credentials);
        api()->requestMigration(sid, id, credentials.user_id, [=](std::optional<int> status) {
            const Result taken = status == 0 ? takeOver() : status == 1 || status == 2 ? refusal : Failed;
            if (taken == Success) store::set(arrivalKey, id);
            done(taken);
        });
    });
}

void DataMigrationService::adoptMovedData() {
    DEBUG_TRACE_LOG trace;
    if (!fileSize(movedFile())) return;
    deleteBackup();  // the previous player's backup would block the new one's
    if (!replaceDatabase(movedFile())) return;
    _isFinished = false;
    _lastModified = 0;
}

// ---- Copies ----

static constexpr const char *ownerKey = "sid", *copyKey = "nbk", *copiedKey = "copiedAt", *tripLevelsKey = "tripLv",
                            *loveRatesKey = "loveRate", *uploadedKey = "lastRegularUpdatedAt";

void DataMigrationService::backup() {
    DEBUG_TRACE_LOG trace;
    if (game()->getIsPreventingSave()) return;  // the file lacks what is held back
    using namespace PWUtils::StringUtil;
    const std::string sid = game()->getSID(), owner = store::getText(ownerKey, sid);
    if (sid.empty() || sid != owner) return;
    store::set(ownerKey, sid);
    if (!common()->isMainTutorialFinished()) return;
    std::vector<int> levels, rates;
    for (const CharaDTO& chara : game()->_playerCharaList) {
        levels.push_back(chara.trip_level);
        rates.push_back(chara.love_rate);
    }
    auto showsMore = [](const char* key, const std::vector<int>& now) {
        std::vector<int> copied = split_int(store::getText(key), ",");
        return copied.size() == now.size() && !std::equal(now.begin(), now.end(), copied.begin(), std::greater_equal());
    };
    if (showsMore(tripLevelsKey, levels) || showsMore(loveRatesKey, rates)) return;
    auto copy = readWholeDatabase();
    if (!copy || !store::set(copyKey, *copy)) return;
    store::set(copiedKey, static_cast<double>(PWUtils::TimeUtil::getNow()));
    store::set(tripLevelsKey, join_int(levels, ","));
    store::set(loveRatesKey, join_int(rates, ","));
}

void DataMigrationService::regularBackup() {
    DEBUG_TRACE_LOG trace;
    auto done = [isTold = std::make_shared<bool>()] {
        if (!std::exchange(*isTold, true)) post([] { dispatchEvent(GameEvent::onDoneRegularBackup); });
    };
    const CommonParamEntity& parameters = game()->getCommonParam();
    if (!parameters.regular_back_up_enabled) return done();
    backup();
    const std::string owner = store::getText(ownerKey);
    const Bytes copy = store::getBytes(copyKey);
    const std::int64_t now = PWUtils::TimeUtil::getNow(),
                       last = static_cast<std::int64_t>(store::getDouble(uploadedKey));
    // A last time that is still ahead was told by a wrong clock.
    bool isDue = last <= 0 || last > now || now >= last + parameters.regular_back_up_term;
    if (owner.empty() || copy.empty() || !isDue) return done();

    constexpr double patience = 10;  // seconds until the game starts without waiting further
    postAfter(patience, done);
    auto uploaded = [done](Upload upload) {
        if (upload.storedAt) store::set(uploadedKey, static_cast<double>(PWUtils::TimeUtil::getNow()));
        done();
    };
    // Once the player has moved away, the backup of that day is the other device's.
    confirmMigrationProgress([=](Result progress) {
        if (progress != Waiting) return done();
        upload(folderOf(Target::Regular) + dateText("%Y%m", now), owner + dateText("_%Y%m%d", now),
               withoutMasterData(copy, masterReset()).value_or(copy), uploaded);
    });
}

bool DataMigrationService::isListedForRecovery(const std::string& sid) {
    auto isThisPlayer = [&sid](const ErrorLogUserEntity& user) { return user.type == 0 && user.sid == sid; };
    return !sid.empty() && std::ranges::any_of(allRows<ErrorLogUserEntity>(), isThisPlayer);
}

void DataMigrationService::deleteBackup() {
    for (const char* key : {ownerKey, copyKey, copiedKey, tripLevelsKey, loveRatesKey, uploadedKey}) store::remove(key);
}

void DataMigrationService::renameBackup(const std::string& sid, const std::string& newSid) {
    if (sid != newSid && store::getText(ownerKey) == sid) store::set(ownerKey, newSid);
}

// ---- Damaged data ----

// Removes master data that cannot be read, and has it fetched again. Returns false when the player's own tables are
// damaged too.
static bool discardDamagedMasterData() {
    const auto damaged = damagedTables();
    const auto isMaster = [](const std::string& name) {
        return !name.starts_with("player") && !name.starts_with("sqlite");
    };
    if (!damaged || !std::ranges::all_of(*damaged, isMaster)) return false;
    const auto save = readDatabase();
    const auto rest = save ? withoutMasterData(*save, masterReset()) : std::nullopt;
    return rest && writeFile(databasePath(), *rest);
}

// A repair writes two copies of what it works on.
static bool hasRoomForRepair(const Bytes& backup) {
    return freeSpace() >= 2 * std::max<std::uintmax_t>(fileSize(databasePath()).value_or(0), backup.size());
}

void DataMigrationService::restoreDamagedData() {
    const DatabaseState state = checkDatabase();
    _isRestored = _isLost = false;
    if (state == DatabaseState::Unreadable) {
        logError("The player's data cannot be read now");
        return db::stopSaving();
    }
    if (state == DatabaseState::Whole) return;
    const Bytes backup = store::getBytes(copyKey);
    if (state == DatabaseState::NoPlayer && backup.empty()) return;  // a new player
    // Without room, less would be saved than can be: an older state, or nothing.
    if (!hasRoomForRepair(backup)) {
        logError("The player's data is damaged, and the storage too full to repair it");
        return db::stopSaving(db::diskFull);
    }
    if (state == DatabaseState::Damaged && discardDamagedMasterData()) return;
    _isRestored = restoreDatabase(backup);
    _restoredTime = static_cast<std::int64_t>(store::getDouble(copiedKey));
    _isLost = !_isRestored;
    logError("The player's data is damaged, and %s", _isLost ? "lost" : "was restored");
    _isLost ? db::stopSaving() : db::resumeSaving();
}

std::string DataMigrationService::takeRestoredTime() {
    if (!std::exchange(_isRestored, false)) return "";
    // An older version did not note it. But the copy is at least as new as her last leaving.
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

// Uploads the files one after the other.
static void uploadForSupport(std::vector<File> files, std::function<void(bool isStored)> done) {
    if (files.empty()) return done(true);
    const File first = files.front();
    files.erase(files.begin());
    upload(folderOf(Target::Support), first.name, first.content,
           [files, done](Upload upload) { upload.storedAt ? uploadForSupport(files, done) : done(false); });
}

void DataMigrationService::generateMigraionIdForReserch(std::function<void(Result, const std::string&)> done,
                                                        bool isReadable) {
    // Without characters that look alike.
    const std::string signs = "abcdefghkmnpqrstuvwxyzABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::string id;
    for (int i = 0; i < 8; ++i) id += signs[PWUtils::MathUtil::getRandomInteger<std::size_t>(0, signs.size() - 1)];
    std::vector<File> files{{id, (isReadable ? readReadableDatabase() : readDatabase()).value_or(Bytes())}};
    if (Bytes copy = store::getBytes(copyKey); !copy.empty()) files.push_back({id + "_bk", copy});
    if (auto broken = readPlainFile(brokenDatabasePath())) files.push_back({id + "_broken", *broken});
    uploadForSupport(std::move(files), [id, done](bool isStored) { isStored ? done(Success, id) : done(Failed, ""); });
}

void DataMigrationService::migrateForResearch(const std::string& name, Target target, Done done) {
    std::string folder = folderOf(target);
    std::smatch date;  // regular copies lie in a folder for each month
    if ((target == Target::Regular || target == Target::RegularStaging) &&
        std::regex_search(name, date, std::regex("_(20\\d{4})\\d{2}")))
        folder += date[1];
    download(folder, name, [done](Result result) { done(result == Success ? takeOver() : result); });
}
