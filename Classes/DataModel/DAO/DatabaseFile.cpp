#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/Album/PlayerCaptureCharaEntity.h"
#include "DataModel/Album/PlayerCaptureSubCharaEntity.h"
#include "DataModel/DAO/Connection.h"
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Statement.h"
#include "DataModel/Game/PlayerDataMigrationEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "engine/base/Log.h"
#include <array>
#include <filesystem>
#include <sqlite3.h>

// For a file that has taken, or will take, another's place: the journal that the other left when the phone died would
// be applied to it.
static void removeJournal(const std::string& file) { engine::removeFile(file + "-journal"); }

// From here on, writers wait until the connection closes.
static int beginReading(const db::Connection& database) {
    db::Statement(database, "BEGIN").run();
    return db::Statement(database, "SELECT count(*) FROM sqlite_master").run();
}

// Reads every page, which checks that it is intact and was encrypted with our key. Returns 0, SQLITE_CORRUPT or
// SQLITE_NOTADB for damage, and any other code for what keeps the file from being read.
static int check(const db::Connection& database) {
    db::Statement check(database, "PRAGMA quick_check(1)");
    const int code = check.step();
    if (code != SQLITE_ROW) return code;
    const std::string_view found = reinterpret_cast<const char*>(sqlite3_column_text(check.handle(), 0));
    return found == "ok" ? SQLITE_OK : SQLITE_CORRUPT;
}

// The same for the player's own file, which is not read again until somebody has written to it.
static int checkOwn(const db::Connection& database) {
    static std::filesystem::file_time_type lastWhole;
    if (const int code = beginReading(database); code != SQLITE_OK) return code;
    std::error_code ignored;
    const auto written = std::filesystem::last_write_time(databasePath(), ignored);
    if (written == lastWhole) return SQLITE_OK;
    const int code = check(database);
    if (code == SQLITE_OK) lastWhole = written;
    return code;
}

std::optional<engine::Bytes> readDatabase() {
    db::Connection reading(databasePath());  // its own, which sees only what is stored
    return beginReading(reading) == SQLITE_BUSY ? std::nullopt : engine::readPlainFile(databasePath());
}

std::optional<engine::Bytes> readWholeDatabase() {
    if (!db::isSaving()) return {};
    db::Connection reading(databasePath());
    return checkOwn(reading) == SQLITE_OK ? engine::readPlainFile(databasePath()) : std::nullopt;
}

// Removes the tables from the schema of a copy, since DROP TABLE would read their pages. Then exports the rest of it.
std::optional<engine::Bytes> withoutMasterData(const engine::Bytes& save, const std::string& reset) {
    const std::string copy = databasePath() + ".copy", rest = databasePath() + ".rest";
    auto forget = [&] {
        db::Connection file(copy);
        file.run("PRAGMA synchronous = OFF");
        file.run("BEGIN");
        file.run(std::string("UPDATE ") + PlayerEntity::tableName + " SET " + reset);
        file.run("PRAGMA writable_schema = ON");
        file.run("DELETE FROM sqlite_master WHERE tbl_name NOT GLOB 'player*' AND tbl_name NOT GLOB 'sqlite*'");
        return file.run("COMMIT") == SQLITE_OK;
    };
    auto exportRest = [&] {
        db::Connection file(copy);
        file.attach(rest, "rest");
        file.run("PRAGMA rest.synchronous = OFF");
        return file.run("SELECT sqlcipher_export('rest')") == SQLITE_OK;
    };
    engine::removeFile(rest);
    removeJournal(copy);
    const bool isDone = engine::writeFile(copy, save) && forget() && exportRest();
    auto bytes = isDone ? engine::readPlainFile(rest) : std::nullopt;
    engine::removeFile(copy);
    engine::removeFile(rest);
    return bytes;
}

std::optional<engine::Bytes> readReadableDatabase() {
    const std::string file = databasePath() + ".readable";
    engine::removeFile(file);
    int result;
    {
        db::Connection database(databasePath());
        database.run("ATTACH DATABASE ? AS readable KEY ''", {file});
        {
            db::Statement copy(database, "SELECT sqlcipher_export('readable')");
            copy.step();
        }
        database.run("PRAGMA readable.secure_delete = ON");  // else the file still holds them
        database.run(std::string("DELETE FROM readable.") + PlayerPurchaseEntity::tableName);
        result = database.run("DETACH DATABASE readable");
    }
    auto bytes = result == SQLITE_OK ? engine::readPlainFile(file) : std::nullopt;
    engine::removeFile(file);
    return bytes;
}

static bool finds(const db::Connection& database, const std::string& sql, const Texts& values = {}) {
    return db::Statement(database, sql, values).step() == SQLITE_ROW;
}

bool holdsForeignSql(const db::Connection& save) {
    const char* isForeign = "SELECT 1 FROM sqlite_master WHERE sql NOT GLOB 'CREATE TABLE *' AND "
                            "sql NOT GLOB 'CREATE INDEX *' AND sql NOT GLOB 'CREATE UNIQUE INDEX *'";
    return finds(save, isForeign);
}

static bool has(const db::Connection& database, const char* table) {
    return finds(database, "SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?", {table});
}

static bool holdsPlayer(const db::Connection& database) {
    return has(database, PlayerEntity::tableName) &&
           finds(database, std::string("SELECT 1 FROM ") + PlayerEntity::tableName + " WHERE id = 1");
}

// Whether a file that others had in their hands can be used. Its triggers, views, virtual tables and expressions would
// run their SQL here. So it may hold only tables like the game's own, whose columns need no parentheses.
static bool isUsable(const db::Connection& database) {
    db::Statement(database, "PRAGMA trusted_schema = OFF").run();  // newer libraries have this
    db::Statement(database, "PRAGMA cell_size_check = ON").run();
    const char* isPlain = "SELECT 1 WHERE NOT EXISTS (SELECT 1 FROM sqlite_master WHERE (type = 'table' AND "
                          "name NOT GLOB '*[^A-Za-z0-9_]*' AND sql GLOB 'CREATE TABLE [a-z]*' AND "
                          "sql NOT GLOB '*(*(*') IS NOT 1)";
    return finds(database, isPlain) && check(database) == SQLITE_OK && holdsPlayer(database);
}

// Photo files stay on the device that has taken them, and so do their rows. Whoever comes back to it finds them there.
static void exchangePhotos(db::Connection& other, const std::string& table, const RowList& photos) {
    if (!has(other, table.c_str())) return;
    other.run("DELETE FROM " + table);
    for (const RowMap& photo : photos) {
        const std::string& id = photo.at("id");
        other.run("INSERT INTO " + table + " (id) VALUES (?)", {id});
        // The other device's app may be older, and lack a column.
        for (auto& [column, value] : photo)
            db::Statement(other, "UPDATE " + table + " SET " + column + " = ? WHERE id = ?", {value, id}).run();
    }
}

static std::array<const db::Table*, 2> photoTables() {
    return {PlayerDAO<PlayerCaptureCharaEntity>::getInstance(), PlayerDAO<PlayerCaptureSubCharaEntity>::getInstance()};
}

bool adaptDatabase(const std::string& file, const PlayerEntity& here) {
    removeJournal(file);
    db::Connection other(file);
    const std::string anyPlayer = std::string("SELECT 1 FROM ") + PlayerPurchaseEntity::tableName + " WHERE id = 1";
    if (!isUsable(other) || !has(other, PlayerPurchaseEntity::tableName) || !finds(other, anyPlayer)) return false;
    const bool isBack = finds(other, anyPlayer + " AND user_id = ?", {rowOrBlank<PlayerPurchaseEntity>(1).user_id});

    other.run("BEGIN");
    for (const db::Table* photos : photoTables())
        exchangePhotos(other, photos->name(), isBack ? photos->getAllData() : RowList());
    // The migration id stays on the old device, too.
    if (has(other, PlayerDataMigrationEntity::tableName))
        other.run(std::string("UPDATE ") + PlayerDataMigrationEntity::tableName +
                  " SET migration_id = '', isInherited = 0");
    // The resource packs stay there too, and this device keeps its own. Other photos in its folder are nobody's now.
    other.run(std::string("UPDATE ") + PlayerEntity::tableName +
                  " SET resource_ver = ?, should_clear_cache = ?, is_deleted_unused_capture_file = 0",
              {here.resource_ver, std::to_string(here.should_clear_cache)});
    return other.run("COMMIT") == SQLITE_OK;
}

bool replaceDatabase(const std::string& file) {
    removeJournal(databasePath());
    return engine::moveFile(file, databasePath());
}

// ---- Damage ----

DatabaseState checkDatabase() {
    if (engine::fileSize(databasePath()).value_or(0) == 0) return DatabaseState::NoPlayer;
    db::Connection database(databasePath());
    if (holdsForeignSql(database)) {
        engine::logWarning("The save holds SQL of its own, which could harm this device. It was set aside");
        engine::moveFile(databasePath(), brokenDatabasePath());
        return DatabaseState::NoPlayer;
    }
    switch (checkOwn(database)) {
    case SQLITE_OK: return holdsPlayer(database) ? DatabaseState::Whole : DatabaseState::NoPlayer;
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB: return DatabaseState::Damaged;
    default: return DatabaseState::Unreadable;
    }
}

std::optional<Texts> damagedTables() {
    Texts damaged;
    db::Connection list(databasePath());
    std::optional<db::Connection> reading;
    db::Statement tables(list, "SELECT name FROM sqlite_master WHERE type = 'table'");
    int code = tables.step();
    for (; code == SQLITE_ROW; code = tables.step()) {
        const std::string name = reinterpret_cast<const char*>(sqlite3_column_text(tables.handle(), 0));
        if (!reading) reading.emplace(databasePath());
        if (db::Statement(*reading, "SELECT * FROM " + name).run() == SQLITE_OK) continue;
        damaged.push_back(name);
        reading.reset();  // after a damaged page, a connection reads nothing more
    }
    return code == SQLITE_DONE ? std::optional(damaged) : std::nullopt;
}

std::string brokenDatabasePath() { return databasePath() + ".broken"; }

// Takes the photos over from the damaged save, if it still names them: the copy lacks those that were taken since.
static void keepPhotos(db::Connection& restored) {
    restored.run("BEGIN");
    for (const db::Table* table : photoTables()) {
        db::Connection damaged(databasePath());  // its own, since after a damaged page a connection reads nothing more
        db::Statement rows(damaged, "SELECT * FROM " + table->name());
        RowList photos;
        int code = rows.step();
        for (; code == SQLITE_ROW; code = rows.step()) photos.push_back(db::textsOf(rows.handle()));
        if (code == SQLITE_DONE) exchangePhotos(restored, table->name(), photos);
    }
    restored.run("COMMIT");
}

bool restoreDatabase(const engine::Bytes& copy) {
    const std::string restored = databasePath() + ".restored";
    auto prepare = [&] {
        db::Connection file(restored);
        const bool isGood = isUsable(file);
        if (isGood && engine::fileExists(databasePath())) keepPhotos(file);
        return isGood;
    };
    const bool isRestored =
        !copy.empty() && engine::writeFile(restored, copy) && prepare() &&
        (!engine::fileSize(databasePath()) || engine::moveFile(databasePath(), brokenDatabasePath())) &&
        replaceDatabase(restored);
    engine::removeFile(restored);
    return isRestored;
}
