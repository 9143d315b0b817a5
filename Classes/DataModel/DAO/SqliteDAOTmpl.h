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

    // Pass an empty list: a table in memory replaces the list's contents, any other table appends its rows.
    bool getAllEntityDataList(std::vector<T>& list) const;  // false: the table could not be read completely
    // Appends the rows for which the SQL text `condition` is true. `limit` 0: all of them.
    void getEntityDataBySentence(std::vector<T>& list, const std::string& condition, int limit = 0,
                                 const Texts& values = {}) const;
    void getEntityDataListByCondition(std::vector<T>& list, const RowMap& condition) const;  // appends, too
    bool getEntityDataById(int id, T& entity) const;                                         // false: no such row

    bool createCache() override;
    const std::vector<T>& cachedRows();  // for a master table; the first call reads it into memory

protected:
    SqliteDAOTmpl();
    ~SqliteDAOTmpl() = default;

private:
    std::vector<T> cacheList;
};
