#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/Album/PlayerCaptureCharaEntity.h"
#include "DataModel/Album/PlayerCaptureSubCharaEntity.h"
#include "DataModel/DAO/Connection.h"
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Statement.h"
#include "DataModel/Game/PlayerDataMigrationEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include <sqlite3.h>

std::optional<engine::Bytes> readDatabase() {
    if (!db::isSaving()) return {};
    db::Connection reading(databasePath());  // its own, which sees only what is stored
    reading.run("BEGIN");
    reading.run("SELECT count(*) FROM sqlite_master");  // from here on, writers wait
    return reading.result() == SQLITE_OK ? engine::readPlainFile(databasePath()) : std::nullopt;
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
        database.run(std::string("DELETE FROM readable.") + PlayerPurchaseEntity::tableName);
        result = database.run("DETACH DATABASE readable");
    }
    auto bytes = result == SQLITE_OK ? engine::readPlainFile(file) : std::nullopt;
    engine::removeFile(file);
    return bytes;
}

// Reads every page, which checks that it is intact and was encrypted with our key.
static bool isWhole(const db::Connection& database) {
    db::Statement check(database, "PRAGMA quick_check(1)");
    return check.step() == SQLITE_ROW &&
           reinterpret_cast<const char*>(sqlite3_column_text(check.handle(), 0)) == std::string_view("ok");
}

bool adaptDatabase(const std::string& file) {
    db::Connection other(file);
    auto finds = [&other](const std::string& sql, const Texts& values = {}) {
        return db::Statement(other, sql, values).step() == SQLITE_ROW;
    };
    auto has = [&finds](const char* table) {
        return finds("SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?", {table});
    };
    if (!isWhole(other)) return false;
    for (const char* table : {PlayerEntity::tableName, PlayerPurchaseEntity::tableName})
        if (!has(table) || !finds(std::string("SELECT 1 FROM ") + table + " WHERE id = 1")) return false;

    other.run("BEGIN");
    // Photo files and the migration id stay on the old device, so their rows are cleared.
    for (const char* table : {PlayerCaptureCharaEntity::tableName, PlayerCaptureSubCharaEntity::tableName})
        if (has(table)) other.run(std::string("DELETE FROM ") + table);
    if (has(PlayerDataMigrationEntity::tableName))
        other.run(std::string("UPDATE ") + PlayerDataMigrationEntity::tableName +
                  " SET migration_id = '', isInherited = 0");
    return other.run("COMMIT") == SQLITE_OK;
}

bool replaceDatabase(const std::string& file) {
    engine::removeFile(databasePath() + "-journal");  // a stale journal would be applied to the new file
    return engine::moveFile(file, databasePath());
}

// Removes the tables from the schema of a copy, then exports the rest of the copy into a new file.
bool discardTables(const Texts& names) {
    const std::string copy = databasePath() + ".damaged", mended = databasePath() + ".mended";
    auto forget = [&] {
        db::Connection file(copy);
        file.run("PRAGMA writable_schema = ON");
        for (const std::string& name : names) file.run("DELETE FROM sqlite_master WHERE tbl_name = ?", {name});
        return file.result() == SQLITE_OK;
    };
    auto rewrite = [&] {
        db::Connection file(copy);
        file.attach(mended, "mended");
        return file.run("SELECT sqlcipher_export('mended')") == SQLITE_OK;
    };
    engine::removeFile(mended);
    const auto bytes = readDatabase();
    const bool isMended = bytes && engine::writeFile(copy, *bytes) && forget() && rewrite() && replaceDatabase(mended);
    engine::removeFile(copy);
    return isMended;
}
