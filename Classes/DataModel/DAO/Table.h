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

// The part of a data-access object that does not depend on the row type. Each call opens the database and closes it
// again, unless it is part of a Transaction. Unless noted otherwise, results are SQLite codes with 0 for success; a
// failed call has been logged and has changed nothing. SQL fragments must come from the program itself: pass data in
// `values`, one for each "?".
class Table : public DatabaseProtocol {
public:
    void initParam(const std::string& table, const std::vector<Texts>& structure) override;
    int dropTable() override;
    int createTable() override;  // if the table exists, adds the columns that it lacks
    int insertParseData(const std::vector<Texts>& rows) override;  // inserts all rows (0) or none (1)
    virtual bool createCache() = 0;
    void forgetCache() { isCacheValid = false; }  // the next reader gets what the file holds

    const std::string& name() const { return dbTableName; }
    const std::vector<Column>& columns() const { return _columns; }  // as the row type declares them

    bool existTable() const;
    int alterTable(std::size_t column) const;  // adds the column with this index
    int countAlldata() const;                  // -1: the table cannot be read

    int insertDataBySentence(const std::string& columns, const std::string& row, const Texts& values = {}) const;
    int replaceBySentence(const std::string& columns, const std::string& row, const Texts& values = {}) const;
    int updateBySentence(const std::string& set, const std::string& where, const Texts& values = {}) const;
    int deleteBySentence(const std::string& where, const Texts& values = {}) const;
    int deleteAll() const;
    void insertFromPlist(const std::string& path) const;

    RowList getAllData() const;
    RowList getDataBySentence(const std::string& condition, int limit = 0, const Texts& values = {}) const;
    RowList getDataByCondition(const RowMap& condition) const;  // the rows that match all of these values
    RowMap getDataById(int id) const;
    std::string getOneDataById(int id, const std::string& column) const;

protected:
    using Operation = std::source_location;  // the caller, named in the log

    Table(const char* name, std::vector<Column> columns) : dbTableName(name), _columns(std::move(columns)) {}
    ~Table() = default;
    void loadSchema();  // for player tables: takes the schema from the row type

    static std::string sentence(const RowMap& condition);
    static Texts values(const RowMap& condition);
    static std::string where(const std::string& sentence, int limit);

    // For the templates, which know the row type. `addRow` appends an empty row and returns its address, to be filled.
    int readRows(const std::string& where, const Texts& values, const std::function<void*()>& addRow,
                 const Operation& = Operation::current()) const;
    enum class Ids { Given, Numbered };  // Numbered: an AutoIncrement table assigns the ids
    int insertRows(const std::vector<const void*>& rows, Ids ids, const Operation& = Operation::current()) const;
    using Rows = std::multimap<int, const void*>;  // by id
    int insertList(Rows rows, bool isDeleteAll, const Operation& = Operation::current()) const;
    int updateRows(const Rows& rows, const Operation& = Operation::current()) const;

    bool isCacheValid = false;

private:
    std::vector<const Column*> fields(Ids ids) const;  // the columns that rows are written to
    int read(const std::string& sql, const Texts& values, const std::function<void(sqlite3_stmt*)>& take,
             const Operation&) const;
    RowList readTexts(const std::string& where, const Texts& values = {},
                      const Operation& = Operation::current()) const;
    int insert(const Texts& columns, std::size_t count, const std::function<bool(sqlite3_stmt*, std::size_t)>& bind,
               const Operation&) const;

    std::string dbTableName;
    Texts dbFields, dbFieldTypes;  // the column names and definitions for CREATE TABLE
    std::vector<Column> _columns;
};

}  // namespace db
