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

// The structure comes from a downloaded file and goes into SQL, so it is validated first. An invalid one leaves the
// table without columns, so that it cannot be created.
void Table::initParam(const std::string& table, const std::vector<Texts>& structure) {
    dbTableName = table;
    dbFields = dbFieldTypes = {};
    if (structure.size() != 2 || structure[0].size() != structure[1].size()) return;
    if (!std::all_of(structure[0].begin(), structure[0].end(), isName)) return;
    if (!std::all_of(structure[1].begin(), structure[1].end(), isType)) return;
    dbFields = structure[0];
    dbFieldTypes = structure[1];
}

void Table::loadSchema() {
    dbFields = dbFieldTypes = {};
    for (const Column& column : _columns) {
        dbFields.push_back(column.name);
        dbFieldTypes.push_back(column.definition());
    }
}

int Table::dropTable() { return Connection(*this).run("DROP TABLE IF EXISTS " + dbTableName); }

int Table::createTable() {
    Connection connection(*this);
    Texts stored;
    {
        Statement all(connection, "SELECT * FROM " + dbTableName);
        for (int i = 0; i < sqlite3_column_count(all.handle()); ++i)
            stored.push_back(sqlite3_column_name(all.handle(), i));
    }
    if (stored.empty()) {
        Texts columns;
        for (std::size_t i = 0; i < dbFields.size(); ++i) columns.push_back(dbFields[i] + " " + dbFieldTypes[i]);
        return connection.run("CREATE TABLE " + dbTableName + " (" + join(columns) + ")");
    }
    int code = SQLITE_OK;
    for (std::size_t i = 0; i < dbFields.size() && code == SQLITE_OK; ++i)
        if (std::ranges::find(stored, dbFields[i]) == stored.end()) code = alterTable(i);
    return code;
}

int Table::alterTable(std::size_t column) const {
    Connection connection(*this);
    if (column >= dbFields.size()) return connection.fail(SQLITE_RANGE);
    return connection.run("ALTER TABLE " + dbTableName + " ADD COLUMN " + dbFields[column] + " " +
                          dbFieldTypes[column]);
}

bool Table::existTable() const {
    Connection connection;
    return Statement(connection, "SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = ?", {dbTableName})
               .step() == SQLITE_ROW;
}

int Table::countAlldata() const {
    int count = 0;
    const int code = read(
        "SELECT count(id) FROM " + dbTableName, {}, [&](sqlite3_stmt* row) { count = sqlite3_column_int(row, 0); },
        Operation::current());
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

int Table::insert(const Texts& columns, std::size_t count, const std::function<bool(sqlite3_stmt*, std::size_t)>& bind,
                  const Operation& operation) const {
    Transaction whole(operation);
    Connection connection(*this, operation);
    Statement statement(connection, "INSERT INTO " + dbTableName + " (" + join(columns) + ") VALUES (" +
                                        join(Texts(columns.size(), "?")) + ")");
    int code = connection.result() == SQLITE_OK ? statement.result() : connection.result();
    for (std::size_t row = 0; row < count && code == SQLITE_OK; ++row)
        code = bind(statement.handle(), row) ? statement.run() : SQLITE_MISMATCH;
    if (code != SQLITE_OK) connection.fail(code);
    return whole.commit();
}

int Table::insertParseData(const std::vector<Texts>& rows) {
    const auto bind = [&](sqlite3_stmt* to, std::size_t row) {
        if (rows[row].size() != dbFields.size()) return false;
        for (std::size_t i = 0; i < dbFields.size(); ++i) {
            const std::string& text = rows[row][i];
            const int place = static_cast<int>(i) + 1;
            switch (dbFieldTypes[i][0]) {
            case 'I': sqlite3_bind_int64(to, place, std::strtoll(text.c_str(), nullptr, 10)); break;
            case 'R': sqlite3_bind_double(to, place, std::strtod(text.c_str(), nullptr)); break;
            default: sqlite3_bind_text(to, place, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
            }
        }
        return true;
    };
    return insert(dbFields, rows.size(), bind, Operation::current()) != SQLITE_OK;
}

std::vector<const Column*> Table::fields(Ids ids) const {
    std::vector<const Column*> all;
    for (const Column& column : _columns) {
        const bool isNumbered = column.type == FieldType::AutoIncrement && ids == Ids::Numbered;
        if (column.field != Column::Field::Unused && !isNumbered) all.push_back(&column);
    }
    return all;
}

int Table::insertRows(const std::vector<const void*>& rows, Ids ids, const Operation& operation) const {
    const auto columns = fields(ids);
    const auto bind = [&](sqlite3_stmt* to, std::size_t row) {
        for (int place = 0; const Column* column : columns) column->bind(rows[row], to, ++place);
        return true;
    };
    return insert(namesOf(columns), rows.size(), bind, operation);
}

// Rows that are there already are updated, not written anew: a newer version may have stored them, with columns that
// this one lacks.
int Table::insertList(Rows rows, bool isDeleteAll, const Operation& operation) const {
    Transaction whole(operation);
    Rows known;
    Texts gone;
    const auto compare = [&](sqlite3_stmt* stored) {
        const int id = sqlite3_column_int(stored, 0);
        if (auto row = rows.extract(id))
            known.insert(std::move(row));
        else
            gone.push_back(std::to_string(id));
    };
    if (isDeleteAll) read("SELECT id FROM " + dbTableName, {}, compare, operation);
    if (!gone.empty())
        Connection(*this, operation).run("DELETE FROM " + dbTableName + " WHERE id IN (" + join(gone) + ")");
    updateRows(known, operation);

    const auto added = rows | std::views::values;
    insertRows({added.begin(), added.end()}, Ids::Given, operation);
    return whole.commit();
}

// A list is saved whole, but seldom has more than a row of it changed. What is stored as it is, is not written.
int Table::updateRows(const Rows& rows, const Operation& operation) const {
    auto columns = fields(Ids::Given);
    std::erase_if(columns, [](const Column* column) { return column->name == std::string_view("id"); });
    if (columns.empty() || rows.empty()) return SQLITE_OK;

    Texts places;
    for (std::size_t i = 1; i <= columns.size(); ++i) places.push_back("?" + std::to_string(i));
    const std::string names = "(" + join(namesOf(columns)) + ")", values = "(" + join(places) + ")";
    Connection connection(*this, operation);
    if (connection.result() != SQLITE_OK) return connection.result();
    Statement statement(connection, "UPDATE " + dbTableName + " SET " + names + " = " + values + " WHERE id = ? AND " +
                                        names + " IS NOT " + values);
    for (const auto& [id, row] : rows) {
        int place = 0;
        for (const Column* column : columns) column->bind(row, statement.handle(), ++place);
        sqlite3_bind_int(statement.handle(), ++place, id);
        if (const int code = statement.run(); code != SQLITE_OK) return connection.fail(code);
    }
    return SQLITE_OK;
}

// A property list with the number of rows in "dataNum" and the rows, lists of texts, as "data1", "data2", ... in
// "dict".
void Table::insertFromPlist(const std::string& path) const {
    const engine::Value file = engine::readPropertyList(path).value_or(engine::Value());
    Texts names;
    for (const Column& column : _columns) names.push_back(column.name);
    for (int i = 1; i <= file["dataNum"].asInt(); ++i) {
        Texts values;
        for (const engine::Value& value : file["dict"]["data" + std::to_string(i)].asList())
            values.push_back(value.asText());
        insertDataBySentence(join(names), join(Texts(values.size(), "?")), values);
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

// What was not read is never written: a player table that cannot be read ends all saving, as a failed write does. So
// nobody can store an incomplete list, and callers may take what they get for whole.
int Table::read(const std::string& sql, const Texts& values, const std::function<void(sqlite3_stmt*)>& take,
                const Operation& operation) const {
    Connection connection(operation);
    connection.use(*this);
    if (!connection.handle()) return connection.result();
    Statement rows(connection, sql, values);
    if (rows.result() == SQLITE_ERROR) return SQLITE_OK;  // a missing table reads as empty
    int code = rows.step();
    for (; code == SQLITE_ROW; code = rows.step()) take(rows.handle());
    return code == SQLITE_DONE ? SQLITE_OK : connection.fail(code);
}

int Table::readRows(const std::string& where, const Texts& values, const std::function<void*()>& addRow,
                    const Operation& operation) const {
    std::vector<const Column*> columns;  // for each column of the result; null: the row type lacks it
    const auto take = [&](sqlite3_stmt* from) {
        for (int i = static_cast<int>(columns.size()); i < sqlite3_column_count(from); ++i) {
            const std::string_view name = sqlite3_column_name(from, i);
            const auto column = std::find_if(_columns.begin(), _columns.end(), [&](auto& c) { return c.name == name; });
            columns.push_back(column == _columns.end() ? nullptr : &*column);
        }
        void* row = addRow();
        for (int i = 0; const Column* column : columns) {
            if (column) column->read(row, from, i);
            ++i;
        }
    };
    return read("SELECT * FROM " + dbTableName + where, values, take, operation);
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
    const auto take = [&](sqlite3_stmt* from) { rows.push_back(textsOf(from)); };
    read("SELECT * FROM " + dbTableName + where, values, take, operation);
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
