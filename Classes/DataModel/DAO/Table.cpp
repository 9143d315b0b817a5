#include "DataModel/DAO/Table.h"
#include "DataModel/DAO/Statement.h"
#include "DataModel/DAO/Transaction.h"
#include "engine/base/Log.h"
#include "engine/io/PropertyList.h"
#include <algorithm>
#include <cctype>
#include <ranges>
#include <sqlite3.h>

namespace db {

static std::string join(const Texts& texts) {
    std::string all;
    for (const std::string& text : texts) all += (all.empty() ? "" : ",") + text;
    return all;
}

static Texts namesOf(const std::vector<const Column*>& columns) {
    Texts names;
    for (const Column* column : columns) names.push_back(column->name);
    return names;
}

// ---- The table itself ----

static bool isName(const std::string& text) {
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
    return !text.empty() && !std::isdigit(static_cast<unsigned char>(text[0])) &&
           std::all_of(text.begin(), text.end(), isPlain);
}

static bool isType(const std::string& text) {
    return text == "INTEGER PRIMARY KEY NOT NULL" || text == "INTEGER NOT NULL" || text == "REAL NOT NULL" ||
           text == "TEXT NOT NULL";
}

// Sets the columns of a downloaded table, before it is created. If one of their names or types is invalid, the table
// has no columns, and cannot be created.
void Table::initParam(const std::string& table, const std::vector<Texts>& structure) {
    dbTableName = table;  // from the game itself, so it needs no check
    dbFields = dbFieldTypes = {};
    if (structure.size() != 2) return;  // one row has the names, the other the types
    const Texts &names = structure[0], &types = structure[1];
    // The download could contain anything, and these names and types become part of SQL texts.
    const bool areNamesValid = std::all_of(names.begin(), names.end(), isName);
    const bool areTypesValid = std::all_of(types.begin(), types.end(), isType);
    if (names.size() != types.size() || !areNamesValid || !areTypesValid) return;
    dbFields = names;
    dbFieldTypes = types;
}

void Table::initColumnsFromRowType() {
    dbFields = dbFieldTypes = {};
    for (const Column& column : _columns) {
        dbFields.push_back(column.name);
        dbFieldTypes.push_back(column.definition());
    }
}

int Table::dropTable() { return Connection(*this).run("DROP TABLE IF EXISTS " + dbTableName); }

// Empty if there is no such table.
static Texts storedColumns(const Connection& connection, const std::string& table) {
    Texts names;
    Statement all(connection, "SELECT * FROM " + table);
    for (int i = 0; i < sqlite3_column_count(all.handle()); ++i) names.push_back(sqlite3_column_name(all.handle(), i));
    return names;
}

// If the file has the table already, adds the columns that are new in this version of the game.
int Table::createTable() {
    Connection connection(*this);
    const Texts stored = storedColumns(connection, dbTableName);
    if (stored.empty()) {
        Texts columns;
        for (std::size_t i = 0; i < dbFields.size(); ++i) columns.push_back(dbFields[i] + " " + dbFieldTypes[i]);
        return connection.run("CREATE TABLE " + dbTableName + " (" + join(columns) + ")");
    }
    for (std::size_t i = 0; i < dbFields.size(); ++i) {
        const bool isStored = std::ranges::count(stored, dbFields[i]) > 0;
        if (isStored) continue;
        const int code = alterTable(i);  // adds the column
        if (code != SQLITE_OK) return code;
    }
    return SQLITE_OK;
}

int Table::alterTable(std::size_t column) const {
    Connection connection(*this);
    if (column >= dbFields.size()) return connection.fail(SQLITE_RANGE);
    return connection.run("ALTER TABLE " + dbTableName + " ADD COLUMN " + dbFields[column] + " " +
                          dbFieldTypes[column]);
}

bool Table::existTable() const {
    Connection connection;
    Statement table(connection, "SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?", {dbTableName});
    return table.step() == SQLITE_ROW;
}

int Table::countAlldata() const {
    int count = 0;
    const auto onRow = [&](sqlite3_stmt* row) { count = sqlite3_column_int(row, 0); };
    const int code = read("SELECT count(id) FROM " + dbTableName, {}, onRow, Operation::current());
    return code == SQLITE_OK ? count : -1;
}

// ---- Writing ----

int Table::insertDataBySentence(const std::string& columns, const std::string& row, const Texts& values) const {
    return Connection(*this).run("INSERT INTO " + dbTableName + " (" + columns + ") VALUES (" + row + ")", values);
}

int Table::replaceBySentence(const std::string& columns, const std::string& row, const Texts& values) const {
    return Connection(*this).run("REPLACE INTO " + dbTableName + " (" + columns + ") VALUES (" + row + ")", values);
}

int Table::updateBySentence(const std::string& set, const std::string& where, const Texts& values) const {
    return Connection(*this).run("UPDATE " + dbTableName + " SET " + set + (where.empty() ? "" : " WHERE " + where),
                                 values);
}

int Table::deleteBySentence(const std::string& where, const Texts& values) const {
    return Connection(*this).run("DELETE FROM " + dbTableName + " WHERE " + where, values);
}

int Table::deleteAll() const { return Connection(*this).run("DELETE FROM " + dbTableName); }

// Inserts all rows, or none. `bind` sets the values of the row with this index. `operation`, the function that has
// asked for this, is only for the log.
int Table::insert(const Texts& columns, std::size_t count, const std::function<void(sqlite3_stmt*, std::size_t)>& bind,
                  const Operation& operation) const {
    Transaction transaction(operation);  // each return before commit() undoes the inserted rows
    Connection connection(*this, operation);
    if (connection.result() != SQLITE_OK) return connection.result();
    Statement statement(connection, "INSERT INTO " + dbTableName + " (" + join(columns) + ") VALUES (" +
                                        join(Texts(columns.size(), "?")) + ")");
    if (statement.result() != SQLITE_OK) return connection.fail(statement.result());  // logs and returns the code
    for (std::size_t row = 0; row < count; ++row) {
        bind(statement.handle(), row);
        const int code = statement.run();
        if (code != SQLITE_OK) return connection.fail(code);
    }
    return transaction.commit();
}

// Downloaded tables hold every value as a text, even numbers.
static void bindParsed(sqlite3_stmt* statement, int parameter, const std::string& type, const std::string& text) {
    if (type.starts_with('I'))  // INTEGER
        sqlite3_bind_int64(statement, parameter, std::strtoll(text.c_str(), nullptr, /*base=*/10));
    else if (type.starts_with('R'))  // REAL
        sqlite3_bind_double(statement, parameter, std::strtod(text.c_str(), nullptr));
    else  // `text` must outlive the statement, as SQLite does not copy it
        sqlite3_bind_text(statement, parameter, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
}

// For an error that the game has found, not SQLite. Stops all saving if this is a player table.
static void reportFailure(const Table& table, int code) { Connection(table).fail(code); }

// Fills the table with downloaded rows, whose values are still texts. If one of them is unusable, inserts none.
int Table::insertParseData(const std::vector<Texts>& rows) {
    constexpr int success = 0, failure = 1;
    const auto isComplete = [this](const Texts& row) { return row.size() == dbFields.size(); };
    if (!std::ranges::all_of(rows, isComplete)) {
        reportFailure(*this, SQLITE_MISMATCH);
        return failure;
    }
    const auto bind = [&](sqlite3_stmt* statement, std::size_t row) {
        for (std::size_t i = 0; i < dbFields.size(); ++i) {
            const int parameter = static_cast<int>(i) + 1;  // SQLite counts from 1
            bindParsed(statement, parameter, dbFieldTypes[i], rows[row][i]);
        }
    };
    const int code = insert(dbFields, rows.size(), bind, Operation::current());  // names this function in the log
    return code == SQLITE_OK ? success : failure;
}

std::vector<const Column*> Table::usedColumns() const {
    std::vector<const Column*> used;
    for (const Column& column : _columns)
        if (column.cppType != Column::CppType::Unused) used.push_back(&column);
    return used;
}

// Inserts rows of any type. This class does not know the type, so `rows` only has their addresses, by id. But each
// Column knows where in a row its value is, and copies it from there into the SQL statement.
int Table::insertRows(const Rows& rows, Ids ids, const Operation& operation) const {
    auto columns = usedColumns();
    if (ids == Ids::New)  // without the AutoIncrement column, for which SQLite then chooses an id
        std::erase_if(columns, [](const Column* column) { return column->type == FieldType::AutoIncrement; });
    std::vector<const void*> addresses;
    for (const void* row : std::views::values(rows)) addresses.push_back(row);
    // insert() calls this for each row, to fill in its values.
    const auto bind = [&](sqlite3_stmt* statement, std::size_t row) {
        int parameter = 0;
        for (const Column* column : columns) column->bind(addresses[row], statement, ++parameter);
    };
    return insert(namesOf(columns), addresses.size(), bind, operation);
}

// Makes these the table's only rows. The steps need no checks: after a failure, the Transaction writes nothing more,
// and its commit() undoes all and returns the error.
int Table::replaceAllRows(const Rows& rows, const Operation& operation) const {
    Transaction transaction(operation);
    std::vector<int> storedIds;
    const auto addId = [&](sqlite3_stmt* row) { storedIds.push_back(sqlite3_column_int(row, 0)); };
    read("SELECT id FROM " + dbTableName, {}, addId, operation);

    Rows rowsToInsert = rows, rowsToUpdate;
    Texts removedIds;
    for (const int id : storedIds) {
        if (rowsToInsert.contains(id))
            rowsToUpdate.insert(rowsToInsert.extract(id));
        else
            removedIds.push_back(std::to_string(id));
    }
    if (!removedIds.empty())
        Connection(*this, operation).run("DELETE FROM " + dbTableName + " WHERE id IN (" + join(removedIds) + ")");
    // If these were deleted and inserted again, they would lose columns that a newer version of the app has added.
    updateRows(rowsToUpdate, operation);
    insertRows(rowsToInsert, Ids::Given, operation);
    return transaction.commit();
}

// For example:
//
//     UPDATE player_dice SET (gold,silver) = (?2,?3) WHERE id = ?1 AND (gold,silver) IS NOT (?2,?3)
//
// "IS NOT" skips unchanged rows, as the game saves whole lists.
static std::string updateSql(const std::string& table, const std::vector<const Column*>& columns) {
    Texts parameters;  // from ?2 on, as ?1 is the id
    for (std::size_t i = 0; i < columns.size(); ++i) parameters.push_back("?" + std::to_string(i + 2));
    const std::string names = "(" + join(namesOf(columns)) + ")", values = "(" + join(parameters) + ")";
    return "UPDATE " + table + " SET " + names + " = " + values + " WHERE id = ?1 AND " + names + " IS NOT " + values;
}

int Table::updateRows(const Rows& rows, const Operation& operation) const {
    auto columns = usedColumns();
    std::erase_if(columns, [](const Column* column) { return column->name == std::string_view("id"); });
    if (columns.empty() || rows.empty()) return SQLITE_OK;
    Connection connection(*this, operation);
    if (connection.result() != SQLITE_OK) return connection.result();
    Statement statement(connection, updateSql(dbTableName, columns));
    for (const auto& [id, row] : rows) {
        int parameter = 1;  // ?1 is the id: see updateSql()
        sqlite3_bind_int(statement.handle(), parameter, id);
        for (const Column* column : columns) column->bind(row, statement.handle(), ++parameter);
        const int code = statement.run();
        if (code != SQLITE_OK) return connection.fail(code);
    }
    return SQLITE_OK;
}

// Adds the rows of a property list to the table. In this file, "dataNum" is the number of rows, and "dict" has them as
// "data1", "data2"..., each with its values in the columns' order.
void Table::insertFromPlist(const std::string& path) const {
    const engine::Value file = engine::readPropertyList(path).value_or(engine::Value());
    Texts names;
    for (const Column& column : _columns) names.push_back(column.name);
    for (int i = 1; i <= file["dataNum"].asInt(); ++i) {
        Texts values;
        for (const engine::Value& value : file["dict"]["data" + std::to_string(i)].asList())
            values.push_back(value.asText());
        insertDataBySentence(join(names), join(Texts(values.size(), "?")), values);  // one row
    }
}

// ---- Reading ----

std::string Table::where(const std::string& sentence, int limit) {
    return " WHERE " + sentence + (limit > 0 ? " LIMIT " + std::to_string(limit) : "");
}

std::string Table::sentence(const RowMap& condition) {
    std::string all;
    for (const auto& [column, value] : condition) all += (all.empty() ? "" : " AND ") + column + " = ?";
    return all;
}

Texts Table::values(const RowMap& condition) {
    Texts all;
    for (const auto& [column, value] : condition) all.push_back(value);
    return all;
}

// Runs a query, and calls `onRow` for each row of the result. Returns 0, or the SQLite code of a failure.
int Table::read(const std::string& sql, const Texts& values, const std::function<void(sqlite3_stmt*)>& onRow,
                const Operation& operation) const {
    Connection connection(operation);
    connection.use(*this);                                 // if reading fails, the log names this table
    if (!connection.handle()) return connection.result();  // the save could not be opened
    Statement rows(connection, sql, values);
    // If the save lacks the table or a column, the table counts as empty. SQLite has no code of its own for this: a
    // mistake in the SQL gives the same one, and so looks like an empty table, too.
    const bool isMissing = rows.result() == SQLITE_ERROR;
    if (isMissing) return SQLITE_OK;
    int code = rows.step();
    while (code == SQLITE_ROW) {
        onRow(rows.handle());
        code = rows.step();
    }
    if (code == SQLITE_DONE) return SQLITE_OK;
    return connection.fail(code);  // logs the failure and, for a player table, ends all saving
}

// Finds the declared column for each column of a query's result. null: the row type has none.
static std::vector<const Column*> matchColumns(sqlite3_stmt* result, const std::vector<Column>& declared) {
    std::vector<const Column*> matches;
    for (int i = 0; i < sqlite3_column_count(result); ++i) {
        const std::string_view name = sqlite3_column_name(result, i);
        const auto match = std::ranges::find(declared, name, [](const Column& column) { return column.name; });
        matches.push_back(match == declared.end() ? nullptr : &*match);
    }
    return matches;
}

// Reads rows of any type. For each row that SQLite finds, the caller's `addRow` makes an empty one, and then each
// Column writes its value into it. Returns 0 or an SQLite error code.
int Table::readRows(const std::string& where, const Texts& values, const std::function<void*()>& addRow,
                    const Operation& operation) const {
    // The Column for each value that SQLite returns; null: the row type has none. Filled at the first row.
    std::vector<const Column*> columns;
    const auto fillNewRow = [&](sqlite3_stmt* result) {
        const bool isFirstRow = columns.empty();
        if (isFirstRow) columns = matchColumns(result, _columns);
        void* row = addRow();  // the address of a new, empty row
        for (std::size_t i = 0; i < columns.size(); ++i)
            if (columns[i]) columns[i]->read(row, result, static_cast<int>(i));
    };
    return read("SELECT * FROM " + dbTableName + where, values, fillNewRow, operation);
}

RowMap textsOf(sqlite3_stmt* row) {
    RowMap texts;
    for (int i = 0; i < sqlite3_column_count(row); ++i) {
        const auto text = reinterpret_cast<const char*>(sqlite3_column_text(row, i));
        texts[sqlite3_column_name(row, i)] = text ? text : "";
    }
    return texts;
}

RowList Table::readTexts(const std::string& where, const Texts& values, const Operation& operation) const {
    RowList rows;
    const auto onRow = [&](sqlite3_stmt* result) { rows.push_back(textsOf(result)); };
    read("SELECT * FROM " + dbTableName + where, values, onRow, operation);
    return rows;
}

RowList Table::getAllData() const { return readTexts(""); }

RowList Table::getDataBySentence(const std::string& condition, int limit, const Texts& values) const {
    return readTexts(where(condition, limit), values);
}

RowList Table::getDataByCondition(const RowMap& condition) const {
    return readTexts(where(sentence(condition), 0), values(condition));
}

RowMap Table::getDataById(int id) const {
    RowList rows = readTexts(where("id = " + std::to_string(id), 1));
    return rows.empty() ? RowMap() : std::move(rows[0]);
}

std::string Table::getOneDataById(int id, const std::string& column) const { return getDataById(id)[column]; }

}  // namespace db
