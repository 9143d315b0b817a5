#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/DAO/DatabaseProtocol.h"
#include <functional>
#include <map>
#include <source_location>

using RowMap = std::map<std::string, std::string>;  // a row as texts, by the columns' names
using RowList = std::vector<RowMap>;

namespace db {

RowMap textsOf(sqlite3_stmt* row);  // of the row that the statement has just read

// Access to a table of the database, without its row type. Most functions return an SQLite code: 0 is success. A call
// that fails is logged, and changes nothing. Never put data into the SQL texts. Write a "?" for it, and pass it in
// `values`.
class Table : public DatabaseProtocol {
public:
    void initParam(const std::string& table, const std::vector<Texts>& structure) override;
    int dropTable() override;
    int createTable() override;  // if the table exists, adds the columns that it lacks
    int insertParseData(const std::vector<Texts>& rows) override;  // inserts all rows, or returns 1 and inserts none
    virtual bool createCache() = 0;                                // false: the table cannot be read
    void forgetCache() { isCacheValid = false; }                   // the next access reads the rows from the file again

    const std::string& name() const { return dbTableName; }
    const std::vector<Column>& columns() const { return _columns; }  // as the row type declares them

    bool existTable() const;
    int alterTable(std::size_t column) const;  // adds the column with this index
    int countAlldata() const;                  // -1: the table cannot be read

    // `columns` and `row` are SQL lists of names and values.
    int insertDataBySentence(const std::string& columns, const std::string& row, const Texts& values = {}) const;
    // Adds a row, or replaces the one that has the same id.
    int replaceBySentence(const std::string& columns, const std::string& row, const Texts& values = {}) const;
    // `set` is an SQL list of assignments.
    int updateBySentence(const std::string& set, const std::string& where, const Texts& values = {}) const;
    int deleteBySentence(const std::string& where, const Texts& values = {}) const;
    int deleteAll() const;
    void insertFromPlist(const std::string& path) const;  // `path`: a property list, one of the game's files

    RowList getAllData() const;
    // `condition` is SQL. `limit` 0: all rows.
    RowList getDataBySentence(const std::string& condition, int limit = 0, const Texts& values = {}) const;
    RowList getDataByCondition(const RowMap& condition) const;            // the rows that have all of these values
    RowMap getDataById(int id) const;                                     // empty: no such row
    std::string getOneDataById(int id, const std::string& column) const;  // "": no such row

protected:
    using Operation = std::source_location;  // the calling function, for the log

    Table(const char* name, std::vector<Column> columns) : dbTableName(name), _columns(std::move(columns)) {}
    ~Table() = default;
    // For player tables. A master table gets its columns from a downloaded archive, by initParam().
    void initColumnsFromRowType();

    static std::string sentence(const RowMap& condition);              // "column = ? AND ..."
    static Texts values(const RowMap& condition);                      // for each "?" of sentence()
    static std::string where(const std::string& sentence, int limit);  // " WHERE ... LIMIT ..."

    // These functions are for SqliteDAOTmpl and PlayerDAO, which know the row type. `addRow` appends an empty row to
    // the caller's list, and returns the row's address.
    int readRows(const std::string& where, const Texts& values, const std::function<void*()>& addRow,
                 const Operation& = Operation::current()) const;
    using Rows = std::multimap<int, const void*>;  // the addresses of rows, by their ids
    // New: an AutoIncrement table chooses the ids.
    enum class Ids { Given, New };
    int insertRows(const Rows& rows, Ids ids, const Operation& = Operation::current()) const;  // adds all rows, or none
    int replaceAllRows(const Rows& rows, const Operation& = Operation::current()) const;
    int updateRows(const Rows& rows, const Operation& = Operation::current()) const;  // only rows that exist already

    bool isCacheValid = false;

private:
    std::vector<const Column*> usedColumns() const;
    int read(const std::string& sql, const Texts& values, const std::function<void(sqlite3_stmt*)>& onRow,
             const Operation&) const;
    RowList readTexts(const std::string& where, const Texts& values = {},
                      const Operation& = Operation::current()) const;
    int insert(const Texts& columns, std::size_t count, const std::function<void(sqlite3_stmt*, std::size_t)>& bind,
               const Operation&) const;

    std::string dbTableName;
    Texts dbFields, dbFieldTypes;  // for CREATE TABLE
    std::vector<Column> _columns;
};

}  // namespace db
