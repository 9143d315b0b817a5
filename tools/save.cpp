#include "DataModel/DAO/Connection.h"
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/Statement.h"
#include "Settings.h"
#include "engine/io/Files.h"
#include <cstdio>
#include <filesystem>
#include <sqlite3.h>

namespace {

void printRow(sqlite3_stmt* row, const char* (*text)(sqlite3_stmt*, int)) {
    for (int column = 0; column < sqlite3_column_count(row); ++column)
        std::printf("%s%s", column ? "\t" : "", text(row, column));
    std::puts("");
}

const char* name(sqlite3_stmt* row, int column) { return sqlite3_column_name(row, column); }

const char* value(sqlite3_stmt* row, int column) {
    auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
    return text ? text : "NULL";
}

}  // namespace

// Reads a save, such as one that came with a report. The file stays as it is.
int main(int count, char** arguments) {
    if (count != 3 || !std::filesystem::exists(arguments[1])) {
        if (count == 3) std::fprintf(stderr, "There is no file %s.\n", arguments[1]);
        std::fputs("Usage: tools/save FILE \"SELECT ...\"\n", stderr);
        return 1;
    }
    engine::setAssetPath(ASSETS);
    setDatabaseKey(settings().databaseKey);
    // A copy, gone at exit: the file itself would lose its journal, and a running game would wait for its reader.
    const std::string copy = engine::writablePath() + "save.db";
    std::error_code none;
    for (const std::string part : {"", "-journal"}) std::filesystem::copy_file(arguments[1] + part, copy + part, none);
    db::Connection save(copy);
    if (holdsForeignSql(save)) {
        std::fputs("This save holds SQL of its own, which could harm this machine.\n", stderr);
        return 1;
    }
    save.run("PRAGMA query_only = ON");
    db::Statement rows(save, arguments[2]);
    if (rows.result() == SQLITE_OK) printRow(rows.handle(), name);
    int code = rows.result();
    while (code == SQLITE_OK || code == SQLITE_ROW)
        if ((code = rows.step()) == SQLITE_ROW) printRow(rows.handle(), value);
    if (code != SQLITE_DONE) std::fprintf(stderr, "%s\n", sqlite3_errmsg(save.handle()));
    return code != SQLITE_DONE;
}
