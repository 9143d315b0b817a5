#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/DAO/DatabaseProtocol.h"
#include <functional>
#include <map>
#include <source_location>

using RowMap = std::map<std::string, std::string>;  // from column names to texts
using RowList = std::vector<RowMap>;

namespace db {

RowMap textsOf(sqlite3_stmt* row);  // the row that the statement has just read

// A table, without its row type. Most functions return an SQLite code: 0 is success. A call that fails is logged, and
// changes nothing. Never put data into the SQL texts: write "?", and pass it in `values`.
class Table : public DatabaseProtocol {
public:
    void initParam(const std::string& table, const std::vector<Texts>& structure) override;
    int dropTable() override;
    int createTable() override;
    int insertParseData(const std::vector<Texts>& rows) override;  // 1: failure
    virtual bool createCache() = 0;                                // false: the table cannot be read
    void forgetCache() { isCacheValid = false; }

    const std::string& name() const { return dbTableName; }
    const std::vector<Column>& columns() const { return _columns; }  // as declared in the row type

    bool existTable() const;
    int alterTable(std::size_t column) const;
    int countAlldata() const;  // -1: the table cannot be read

    // `columns` and `row`: SQL lists of names and values.
    int insertDataBySentence(const std::string& columns, const std::string& row, const Texts& values = {}) const;
    // Also replaces a row with the same id.
    int replaceBySentence(const std::string& columns, const std::string& row, const Texts& values = {}) const;
    int updateBySentence(const std::string& set, const std::string& where, const Texts& values = {}) const;
    int deleteBySentence(const std::string& where, const Texts& values = {}) const;
    int deleteAll() const;
    void insertFromPlist(const std::string& path) const;

    RowList getAllData() const;
    // `condition`: SQL. `limit` 0: all rows.
    RowList getDataBySentence(const std::string& condition, int limit = 0, const Texts& values = {}) const;
    RowList getDataByCondition(const RowMap& condition) const;            // rows with all of these values
    RowMap getDataById(int id) const;                                     // empty: no such row
    std::string getOneDataById(int id, const std::string& column) const;  // "": no such row

protected:
    using Operation = std::source_location;  // the calling function, for the log

    Table(const char* name, std::vector<Column> columns) : dbTableName(name), _columns(std::move(columns)) {}
    ~Table() = default;
    // For player tables. Master tables get their columns from an archive, in initParam().
    void initColumnsFromRowType();

    static std::string sentence(const RowMap& condition);              // "column = ? AND ..."
    static Texts values(const RowMap& condition);                      // for sentence()
    static std::string where(const std::string& sentence, int limit);  // " WHERE ... LIMIT ..."

    // For SqliteDAOTmpl and PlayerDAO, which know the row type. `addRow` appends an empty row to the caller's list, and
    // returns its address.
    int readRows(const std::string& where, const Texts& values, const std::function<void*()>& addRow,
                 const Operation& = Operation::current()) const;
    using Rows = std::multimap<int, const void*>;  // by id
    enum class Ids { Given, New };                 // New: chosen by an AutoIncrement table
    int insertRows(const Rows& rows, Ids ids, const Operation& = Operation::current()) const;  // all or none
    int replaceAllRows(const Rows& rows, const Operation& = Operation::current()) const;
    int updateRows(const Rows& rows, const Operation& = Operation::current()) const;  // ignores rows with new ids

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
