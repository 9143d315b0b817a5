#pragma once
#include "DataModel/DAO/Table.h"
#include <string_view>

// The type of the rows in a table with the player's data. All other tables have master data, which the game downloads.
template <class Row>
concept PlayerRow = std::string_view(Row::tableName).starts_with("player");

// Access to one table, whose rows are of type T:
//
//     CharaEntity chara;
//     SqliteDAOTmpl<CharaEntity>::getInstance()->getEntityDataById(3, chara);
//
// Once createCache() has read a master table into memory, getAllEntityDataList() and getEntityDataById() do not read
// the file any more. For the player's tables, use PlayerDAO, which also writes.
template <class T> class SqliteDAOTmpl : public db::Table {
public:
    static SqliteDAOTmpl* getInstance();  // for a player's table, returns the same object as PlayerDAO

    // Reads all rows into `list`. Pass an empty list: a table in memory replaces the list's contents, any other table
    // appends its rows.
    bool getAllEntityDataList(std::vector<T>& list) const;  // returns false if the table could not be read completely
    // Appends the rows for which the SQL text `condition` is true, but at most `limit` rows. If `limit` is 0, appends
    // all.
    void getEntityDataBySentence(std::vector<T>& list, const std::string& condition, int limit = 0,
                                 const Texts& values = {}) const;
    void getEntityDataListByCondition(std::vector<T>& list, const RowMap& condition) const;  // appends matching rows
    bool getEntityDataById(int id, T& entity) const;  // copies the row to `entity`; returns false if the row is missing

    bool createCache() override;         // reads the table into memory; returns false if it cannot be read
    const std::vector<T>& cachedRows();  // returns the rows of a master table; the first call reads them into memory

protected:
    SqliteDAOTmpl();
    ~SqliteDAOTmpl() = default;

private:
    std::vector<T> cacheList;  // the rows in memory
};
