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
#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <sqlite3.h>

// If the phone died during a write, the journal still exists, and SQLite would apply it to a new file.
static void removeJournal(const std::string& file) { engine::removeFile(file + "-journal"); }

struct TemporaryDatabase {
    const std::string path;

    // A crash may have left the file.
    explicit TemporaryDatabase(const char* extension) : path(databasePath() + extension) { remove(); }
    ~TemporaryDatabase() { remove(); }
    TemporaryDatabase(const TemporaryDatabase&) = delete;
    TemporaryDatabase& operator=(const TemporaryDatabase&) = delete;

private:
    void remove() const {
        engine::removeFile(path);
        removeJournal(path);
    }
};

// Nobody else can write until this connection is closed. Returns an SQLite code.
static int lockForReading(const db::Connection& database) {
    db::Statement(database, "BEGIN").run();
    return db::Statement(database, "SELECT count(*) FROM sqlite_master").run();
}

// Reads every page. SQLITE_CORRUPT and SQLITE_NOTADB mean damage or another key; any other code but 0, that the file
// could not be read, as when it is locked.
static int checkIntegrity(const db::Connection& database) {
    db::Statement check(database, "PRAGMA quick_check(1)");
    const int code = check.step();
    if (code != SQLITE_ROW) return code;
    const std::string_view verdict = reinterpret_cast<const char*>(sqlite3_column_text(check.handle(), 0));
    return verdict == "ok" ? SQLITE_OK : SQLITE_CORRUPT;
}

// Looks for damage in the save. This takes long, so it is skipped if the file has not changed since the last check.
static int checkSaveIntegrity(const db::Connection& database) {
    static std::filesystem::file_time_type checkedVersion;
    const int lockCode = lockForReading(database);  // until the caller closes `database`
    if (lockCode != SQLITE_OK) return lockCode;

    std::error_code ignored;
    const auto version = std::filesystem::last_write_time(databasePath(), ignored);
    if (version == checkedVersion) return SQLITE_OK;
    const int code = checkIntegrity(database);
    if (code == SQLITE_OK) checkedVersion = version;
    return code;
}

std::optional<engine::Bytes> readDatabase() {
    db::Connection reading(databasePath());
    if (lockForReading(reading) == SQLITE_BUSY) return {};
    return engine::readPlainFile(databasePath());
}

std::optional<engine::Bytes> readWholeDatabase() {
    if (db::hasSavingStopped()) return {};
    db::Connection reading(databasePath());
    if (checkSaveIntegrity(reading) != SQLITE_OK) return {};
    return engine::readPlainFile(databasePath());
}

// Makes a copy of the save smaller, for a backup: deletes the master data, and notes in the player's row that the game
// has to download them again. `playerAssignments` is the SQL for this note, such as "a = 0, b = 0".
static bool deleteMasterTables(const std::string& file, const std::string& playerAssignments) {
    db::Connection database(file);
    database.run("PRAGMA synchronous = OFF");
    database.run("BEGIN");
    database.run(std::string("UPDATE ") + PlayerEntity::tableName + " SET " + playerAssignments);
    // DROP TABLE would fail if a table is damaged. So the tables are only deleted from SQLite's list of all tables,
    // sqlite_master, which this pragma makes writable.
    database.run("PRAGMA writable_schema = ON");
    // All tables hold master data, except the player's and SQLite's own.
    database.run("DELETE FROM sqlite_master WHERE tbl_name NOT GLOB 'player*' AND tbl_name NOT GLOB 'sqlite*'");
    // Once a run() has failed, all later ones fail, too. So this result is that of all of them.
    return database.run("COMMIT") == SQLITE_OK;
}

static bool exportTables(const std::string& from, const std::string& to) {
    db::Connection database(from);
    database.attach(to, "copy");
    database.run("PRAGMA copy.synchronous = OFF");
    return database.run("SELECT sqlcipher_export('copy')") == SQLITE_OK;
}

// Makes a small copy of the save, for a backup: without the master data, which the game can download again.
// `playerAssignments`, SQL such as "a = 0, b = 0", notes in the player's row of the copy that they are missing.
std::optional<engine::Bytes> withoutMasterData(const engine::Bytes& save, const std::string& playerAssignments) {
    const TemporaryDatabase copy(".copy"), smallCopy(".rest");
    if (!engine::writeFile(copy.path, save)) return {};
    if (!deleteMasterTables(copy.path, playerAssignments)) return {};
    // The deleted tables still take up space in the first copy, but not in an export.
    if (!exportTables(copy.path, smallCopy.path)) return {};
    return engine::readPlainFile(smallCopy.path);
}

// Makes a copy of the save that the support team can read. The player's credentials for the server are deleted in it:
// if this fails, there is no copy.
std::optional<engine::Bytes> readUnencryptedDatabase() {
    const TemporaryDatabase readable(".readable");
    db::Connection database(databasePath());
    database.run("ATTACH DATABASE ? AS readable KEY ''", {readable.path});
    // Copies all tables. If one is damaged, the copy ends there, but is still useful. So this is not done by run(),
    // which would refuse all further steps after a failure.
    const bool isWhole = db::Statement(database, "SELECT sqlcipher_export('readable')").step() == SQLITE_ROW;
    if (!isWhole) engine::logError("The readable copy of the save lacks tables");
    // This table has the credentials. With secure_delete, they are also overwritten in the file.
    database.run("PRAGMA readable.secure_delete = ON");
    database.run(std::string("DELETE FROM readable.") + PlayerPurchaseEntity::tableName);
    // After a failed run(), all further ones fail, too. So if this last one succeeds, the DELETE has succeeded.
    const bool areCredentialsDeleted = database.run("DETACH DATABASE readable") == SQLITE_OK;
    return areCredentialsDeleted ? engine::readPlainFile(readable.path) : std::nullopt;
}

static bool findsRow(const db::Connection& database, const std::string& select, const Texts& values = {}) {
    return db::Statement(database, select, values).step() == SQLITE_ROW;
}

bool holdsForeignSql(const db::Connection& save) {
    return findsRow(save, "SELECT 1 FROM sqlite_master WHERE sql NOT GLOB 'CREATE TABLE *' AND "
                          "sql NOT GLOB 'CREATE INDEX *' AND sql NOT GLOB 'CREATE UNIQUE INDEX *'");
}

static bool hasTable(const db::Connection& database, const char* table) {
    return findsRow(database, "SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?", {table});
}

static bool holdsPlayer(const db::Connection& database) {
    return hasTable(database, PlayerEntity::tableName) &&
           findsRow(database, std::string("SELECT 1 FROM ") + PlayerEntity::tableName + " WHERE id = 1");
}

// nullopt: not all rows can be read.
static std::optional<RowList> readAll(const db::Connection& database, const std::string& select) {
    RowList rows;
    db::Statement statement(database, select);
    int code = statement.step();
    for (; code == SQLITE_ROW; code = statement.step()) rows.push_back(db::textsOf(statement.handle()));
    return code == SQLITE_DONE ? std::optional(rows) : std::nullopt;
}

// Only such names from a file may become part of an SQL text.
static bool isPlainName(const std::string& name) {
    return !name.empty() && std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

// Whether this entry of sqlite_master is a table with nothing but columns. Triggers, or defaults that are expressions,
// could run SQL.
static bool isPlainTable(const RowMap& entry) {
    const std::string &name = entry.at("name"), &sql = entry.at("sql");
    if (entry.at("type") != "table" || !isPlainName(name)) return false;
    const bool hasExpression = std::ranges::count(sql, '(') > 1;  // the first "(" begins the columns
    // The statement must begin with the same plain name: a manipulated file could have a quoted one there, which can
    // contain anything, even SQL.
    return sql.starts_with("CREATE TABLE " + name) && !hasExpression;
}

// Unlike after Connection::run(), a failure does not stop further statements.
static void tryToRun(const db::Connection& database, const std::string& sql, const Texts& values = {}) {
    db::Statement(database, sql, values).run();
}

// Whether a file from a server or another device is whole, and has no SQL of its own that could do harm.
static bool isUsable(const db::Connection& database) {
    // Keeps SQL in the file, such as a default value, from calling unsafe functions. Older versions of SQLite ignore
    // this.
    tryToRun(database, "PRAGMA trusted_schema = OFF");
    tryToRun(database, "PRAGMA cell_size_check = ON");  // finds more kinds of damage
    const auto entries = readAll(database, "SELECT type, name, sql FROM sqlite_master");
    const bool hasOnlyPlainTables = entries && std::ranges::all_of(*entries, isPlainTable);
    return hasOnlyPlainTables && checkIntegrity(database) == SQLITE_OK && holdsPlayer(database);
}

// `other`, a backup or another device's save, is to become the save on this device. So it has to list the photos that
// are stored here.
static void replacePhotos(db::Connection& other, const std::string& table, const RowList& photos) {
    if (!hasTable(other, table.c_str())) return;
    other.run("DELETE FROM " + table);
    for (const RowMap& photo : photos) {
        const std::string& id = photo.at("id");
        other.run("INSERT INTO " + table + " (id) VALUES (?)", {id});
        // One statement for each column, as an older app may lack some of them.
        for (const auto& [column, value] : photo)
            if (isPlainName(column))  // else the name could contain SQL
                tryToRun(other, "UPDATE " + table + " SET " + column + " = ? WHERE id = ?", {value, id});
    }
}

static std::array<const db::Table*, 2> photoTables() {
    return {PlayerDAO<PlayerCaptureCharaEntity>::getInstance(), PlayerDAO<PlayerCaptureSubCharaEntity>::getInstance()};
}

static void adaptPhotos(db::Connection& other, bool isSamePlayer) {
    for (const db::Table* photos : photoTables())
        replacePhotos(other, photos->name(), isSamePlayer ? photos->getAllData() : RowList());
    // Lets the next start delete the files of photos that are no longer listed.
    other.run(std::string("UPDATE ") + PlayerEntity::tableName + " SET is_deleted_unused_capture_file = 0");
}

// The id is only valid on the device that has requested it.
static void clearMigrationId(db::Connection& other) {
    if (hasTable(other, PlayerDataMigrationEntity::tableName))
        other.run(std::string("UPDATE ") + PlayerDataMigrationEntity::tableName +
                  " SET migration_id = '', isInherited = 0");
}

// Called when the player moves to this device. `file` is the save from the other device, and is about to replace the
// save here. Some of its data only fit the other device: this function changes them in `file`. false: the game cannot
// use the file.
bool adaptDatabase(const std::string& file, const PlayerEntity& here) {
    removeJournal(file);  // of an older download, which SQLite would apply to this one
    db::Connection other(file);
    // The player's id and token, without which the game's server would not know the player.
    const std::string selectCredentials =
        std::string("SELECT 1 FROM ") + PlayerPurchaseEntity::tableName + " WHERE id = 1";
    const bool hasCredentials =
        isUsable(other) && hasTable(other, PlayerPurchaseEntity::tableName) && findsRow(other, selectCredentials);
    if (!hasCredentials) return false;
    // The photos on this device only stay in the album if the same player has taken them. So the other save has to
    // contain the id of the player on this device.
    const std::string ownId = rowOrBlank<PlayerPurchaseEntity>(1).user_id;
    const bool isSamePlayer = findsRow(other, selectCredentials + " AND user_id = ?", {ownId});

    other.run("BEGIN");
    adaptPhotos(other, isSamePlayer);  // lists the photos on this device instead
    clearMigrationId(other);           // an id that only works on the other device
    // This device keeps its packs of pictures and sounds. So the file gets the entries about them from `here`, the
    // player's row on this device.
    other.run(std::string("UPDATE ") + PlayerEntity::tableName + " SET resource_ver = ?, should_clear_cache = ?",
              {here.resource_ver, std::to_string(here.should_clear_cache)});
    return other.run("COMMIT") == SQLITE_OK;
}

bool replaceDatabase(const std::string& file) {
    removeJournal(databasePath());
    return engine::moveFile(file, databasePath());
}

// ---- Damage ----

// Finds out whether the game can start with the save. One that holds SQL of its own is moved away, as if there were
// none.
static DatabaseState readState() {
    if (engine::fileSize(databasePath()).value_or(0) == 0) return DatabaseState::NoPlayer;
    db::Connection database(databasePath());
    if (holdsForeignSql(database)) {
        engine::logWarning("The save holds SQL of its own, which could harm this device. It was set aside");
        engine::moveFile(databasePath(), brokenDatabasePath());  // still open, but only for reading
        return DatabaseState::NoPlayer;
    }
    switch (checkSaveIntegrity(database)) {
    case SQLITE_OK: return holdsPlayer(database) ? DatabaseState::Whole : DatabaseState::NoPlayer;
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB:
    case SQLITE_IOERR:  // the phone's storage has lost a part of the file for good
        return DatabaseState::Damaged;
    default: return DatabaseState::Unreadable;  // perhaps only for now, as when another program has locked the file
    }
}

DatabaseState checkDatabase() {
    const DatabaseState state = readState();
    return state == DatabaseState::Damaged ? readState() : state;  // an error of the phone's storage may pass
}

// A manipulated save could hold SQL as a table's name.
static std::string quoted(const std::string& name) {
    std::string text;
    for (const char letter : name) text += letter == '"' ? "\"\"" : std::string(1, letter);
    return '"' + text + '"';
}

std::optional<Texts> damagedTables() {
    const auto tables = readAll(db::Connection(databasePath()), "SELECT name FROM sqlite_master WHERE type = 'table'");
    if (!tables) return std::nullopt;
    Texts damaged;
    std::optional<db::Connection> reading(databasePath());
    for (const RowMap& table : *tables) {
        const std::string& name = table.at("name");
        const bool isIntact = db::Statement(*reading, "SELECT * FROM " + quoted(name)).run() == SQLITE_OK;
        if (isIntact) continue;
        damaged.push_back(name);
        reading.emplace(databasePath());  // after a damaged page, a connection cannot go on reading
    }
    return damaged;
}

std::string brokenDatabasePath() { return databasePath() + ".broken"; }

// The backup is about to replace a damaged save. As the player may have taken photos since the backup, it gets the list
// of photos from the save, as far as this can be read.
static void copyPhotosFromSave(db::Connection& backup) {
    backup.run("BEGIN");
    for (const db::Table* table : photoTables()) {
        db::Connection save(databasePath());  // a new one, as damage in one table would also stop reading the next
        const auto photos = readAll(save, "SELECT * FROM " + table->name());
        if (photos) replacePhotos(backup, table->name(), *photos);
    }
    backup.run("COMMIT");
}

// Replaces a damaged save by its last backup, but keeps the list of photos, as the player may have taken some since.
bool restoreDatabase(const engine::Bytes& backup) {
    const TemporaryDatabase restored(".restored");
    if (backup.empty() || !engine::writeFile(restored.path, backup)) return false;
    {
        db::Connection database(restored.path);
        if (!isUsable(database)) return false;
        const bool hasSave = engine::fileSize(databasePath()).has_value();
        if (hasSave) copyPhotosFromSave(database);
    }  // closes the file before it is moved
    // The damaged save is copied, not moved: if the phone dies now, the next start restores the backup again, and needs
    // the list of photos in this save.
    const std::optional<engine::Bytes> damaged = engine::readPlainFile(databasePath());
    if (damaged && !engine::writeFile(brokenDatabasePath(), *damaged)) return false;
    return replaceDatabase(restored.path);
}
