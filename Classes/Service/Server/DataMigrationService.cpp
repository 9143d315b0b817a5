#include "Service/Server/DataMigrationService.h"
#include "ApiCenter.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/Game/ErrorLogUserEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/CloudStorage.h"
#include "Service/Server/ServerService.h"
#include "Settings.h"
#include "Utils/DEBUG_TRACE_LOG.h"
#include "Utils/MathUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/io/Store.h"
#include <algorithm>
#include <regex>

using namespace engine;
using enum DataMigrationService::Result;
using Target = DataMigrationService::Target;

// A database from another device is first downloaded, then renamed to wait for the next start of the game.
static std::string downloadedFile() { return writablePath() + "temp.db"; }
static std::string movedFile() { return writablePath() + "moved.db"; }

static std::string dateText(const char* format, std::time_t time) {
    std::tm parts{};
    localtime_r(&time, &parts);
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

// Receives the upload's time: 0 when the file is not there after all, nullopt when the upload failed.
using Uploaded = std::function<void(std::optional<long> time)>;

static void upload(const std::string& folder, const std::string& name, const Bytes& content, Uploaded done) {
    CloudStorage::upload(folder, name, content, [=](bool succeeded) {
        if (!succeeded) return done(std::nullopt);
        CloudStorage::askWhenStored(folder, name, done);
    });
}

static void uploadDatabase(Target target, const std::string& name, Uploaded done) {
    upload(folderOf(target), name, readDatabase().value_or(Bytes()), std::move(done));
}

DataMigrationService* DataMigrationService::getInstance() {
    static auto* service = new DataMigrationService;
    return service;
}

// ---- The record of the move ----

static PlayerDataMigrationEntity& record() { return game()->_playerDataMigrationEntity; }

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
        uploadDatabase(Target::Migration, *id, [this, done](std::optional<long> time) {
            if (time) logPhotos(tamberlink::LogType::MigrationIdIssued);
            _lastModified = time.value_or(0);
            if (_lastModified == 0) setMigrationId("");
            done(_lastModified ? Success : Failed);
        });
    });
}

void DataMigrationService::updateMigrationData(Done done) {
    if (getMigrationId().empty()) return post([done] { done(Refused); });
    uploadDatabase(Target::Migration, getMigrationId(), [this, done](std::optional<long> time) {
        const bool isNewer = time > _lastModified;
        if (isNewer || time == 0) logPhotos(tamberlink::LogType::MigrationDataUpdated);
        if (isNewer) _lastModified = *time;
        done(isNewer ? Success : Failed);
    });
}

void DataMigrationService::validateMigraionID(Done done) {
    if (!hasMigrationId()) return post([done] { done(NoId); });
    CloudStorage::askWhenStored(folderOf(Target::Migration), getMigrationId(), [this, done](long time) {
        if (time != 0) _lastModified = time;
        done(time ? Success : Failed);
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
std::string DataMigrationService::timeText(long time) { return time ? dateText("%Y/%m/%d %H：%M", time) : ""; }

// ---- The new device ----

void DataMigrationService::validateForMigrate(const std::string& id,
                                              std::function<void(Result, const std::string&)> done) {
    if (id.empty()) return post([done] { done(Refused, ""); });
    if (id == getMigrationId()) return post([done] { done(Own, ""); });
    api()->requestValidateMigrationId(id, [id, done](std::optional<bool> isValid) {
        if (!isValid.value_or(false)) return done(isValid ? Refused : Failed, "");
        CloudStorage::askWhenStored(folderOf(Target::Migration), id,
                                    [done](long time) { done(time > 0 ? Success : Failed, timeText(time)); });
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
                          : !adaptDatabase(downloadedFile())            ? NoData
                                                                        : None;
        if (problem != None) api()->requestMigrateActionLog(problem, response.status, address);
        done(problem == None ? Success : Failed);
    });
}

// The moved file replaces the database at the next start, so writes to the old data until then do no harm.
static DataMigrationService::Result takeOver() { return moveFile(downloadedFile(), movedFile()) ? Success : Failed; }

void DataMigrationService::migrate(const std::string& sid, const std::string& id, Done done) {
    if (sid.empty() || id.empty()) return post([done] { done(Refused); });
    if (sid == game()->getSID() || id == getMigrationId()) return post([done] { done(Own); });
    download(folderOf(Target::Migration), id, [=](Result result) {
        if (result != Success) return done(result);
        PlayerPurchaseEntity credentials;
        PlayerDAO<PlayerPurchaseEntity>::getInstance()->getEntityDataById(1, credentials);
        api()->requestMigration(sid, id, credentials.user_id, [done](std::optional<int> status) {
            if (status == 0) return done(takeOver());
            done(status == 1 || status == 2 ? Refused : Failed);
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

static constexpr const char *ownerKey = "sid", *copyKey = "nbk", *tripLevelsKey = "tripLv", *loveRatesKey = "loveRate",
                            *uploadedKey = "lastRegularUpdatedAt";

void DataMigrationService::backup() {
    DEBUG_TRACE_LOG trace;
    if (game()->getIsPreventingSave()) return;  // the file is older than what the copy would be noted for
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
    auto copy = readDatabase();
    if (!copy || copy->empty() || !store::set(copyKey, *copy)) return;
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
    const long now = PWUtils::TimeUtil::getNow(), last = static_cast<long>(store::getDouble(uploadedKey));
    bool isDue = last <= 0 || now >= last + parameters.regular_back_up_term;
    if (owner.empty() || copy.empty() || !isDue) return done();

    constexpr double patience = 10;  // seconds until the game starts without waiting further
    postAfter(patience, done);
    upload(folderOf(Target::Regular) + dateText("%Y%m", now), owner + dateText("_%Y%m%d", now), copy,
           [done](std::optional<long> time) {
               if (time > 0) store::set(uploadedKey, static_cast<double>(PWUtils::TimeUtil::getNow()));
               done();
           });
}

bool DataMigrationService::isListedForRecovery(const std::string& sid) {
    auto isThisPlayer = [&sid](const ErrorLogUserEntity& user) { return user.type == 0 && user.sid == sid; };
    return !sid.empty() && std::ranges::any_of(allRows<ErrorLogUserEntity>(), isThisPlayer);
}

void DataMigrationService::deleteBackup() {
    for (const char* key : {ownerKey, copyKey, tripLevelsKey, loveRatesKey, uploadedKey}) store::remove(key);
}

// ---- For the support team ----

void DataMigrationService::generateMigraionIdForReserch(std::function<void(Result, const std::string&)> done,
                                                        bool isReadable) {
    // Without characters that look alike.
    const std::string signs = "abcdefghkmnpqrstuvwxyzABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::string id;
    for (int i = 0; i < 8; ++i) id += signs[PWUtils::MathUtil::getRandomInteger<std::size_t>(0, signs.size() - 1)];
    auto finish = [id, done](std::optional<long> time) { time > 0 ? done(Success, id) : done(Failed, ""); };
    Bytes database = (isReadable ? readReadableDatabase() : readDatabase()).value_or(Bytes());
    upload(folderOf(Target::Support), id, database, [id, finish](std::optional<long> time) {
        Bytes copy = store::getBytes(copyKey);
        if (time.value_or(0) == 0 || copy.empty()) return finish(time);
        upload(folderOf(Target::Support), id + "_bk", copy, finish);
    });
}

void DataMigrationService::migrateForResearch(const std::string& name, Target target, Done done) {
    std::string folder = folderOf(target);
    std::smatch date;  // regular copies lie in a folder for each month
    if ((target == Target::Regular || target == Target::RegularStaging) &&
        std::regex_search(name, date, std::regex("_(20\\d{4})\\d{2}")))
        folder += date[1];
    download(folder, name, [done](Result result) { done(result == Success ? takeOver() : result); });
}
