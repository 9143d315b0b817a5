#include "DataModel/DAO/Connection.h"
#include "DataModel/DAO/Database.h"
#include "DataModel/DAO/DatabaseFile.h"
#include "DataModel/DAO/Statement.h"
#include "Settings.h"
#include "engine/io/Files.h"
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <sqlite3.h>

namespace {

// Without control characters, by which somebody else's save could give commands to the terminal.
std::string printable(const char* text) {
    std::u16string letters = engine::toUtf16(text);
    const auto isControl = [](char16_t letter) { return letter < 0x20 || (letter >= 0x7f && letter < 0xa0); };
    std::ranges::replace_if(letters, isControl, u' ');
    return engine::toUtf8(letters);
}

// `textOf` returns a column's name or its value.
void printColumns(sqlite3_stmt* row, const char* (*textOf)(sqlite3_stmt*, int)) {
    for (int column = 0; column < sqlite3_column_count(row); ++column)
        std::printf("%s%s", column ? "\t" : "", printable(textOf(row, column)).c_str());
    std::puts("");
}

const char* getName(sqlite3_stmt* row, int column) { return sqlite3_column_name(row, column); }

const char* getValue(sqlite3_stmt* row, int column) {
    auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
    return text ? text : "NULL";
}

}  // namespace

// Prints what an SQL query finds in a save, such as one that a player has sent with a report.
int main(int count, char** arguments) {
    if (count != 3 || !std::filesystem::exists(arguments[1])) {
        if (count == 3) std::fprintf(stderr, "There is no file %s.\n", arguments[1]);
        std::fputs("Usage: tools/save FILE \"SELECT ...\"\n", stderr);
        return 1;
    }
    engine::setAssetPath(ASSETS);
    setDatabaseKey(settings().databaseKey);
    // A copy: reading the file itself would delete its journal, and make a running game wait.
    const std::string copy = engine::writablePath() + "save.db";
    std::error_code isMissing;  // there may be no journal
    for (const std::string ending : {"", "-journal"})
        std::filesystem::copy_file(arguments[1] + ending, copy + ending, isMissing);
    db::Connection save(copy);
    if (holdsForeignSql(save)) {
        std::fputs("This save holds SQL of its own, which could harm this machine.\n", stderr);
        return 1;
    }
    save.run("PRAGMA query_only = ON");
    db::Statement rows(save, arguments[2]);
    int result = rows.result();
    if (result == SQLITE_OK) {
        printColumns(rows.handle(), getName);
        result = rows.step();
    }
    for (; result == SQLITE_ROW; result = rows.step()) printColumns(rows.handle(), getValue);
    if (result == SQLITE_DONE) return 0;
    std::fprintf(stderr, "%s\n", printable(sqlite3_errmsg(save.handle())).c_str());
    return 1;
}
