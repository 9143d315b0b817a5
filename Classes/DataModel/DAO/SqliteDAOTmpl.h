#pragma once
#include "DataModel/DAO/Table.h"
#include <string_view>

// A row of the player's data. All other tables have downloaded master data.
template <class Row>
concept PlayerRow = std::string_view(Row::tableName).starts_with("player");

// Access to one table:
//
//     CharaEntity chara;
//     SqliteDAOTmpl<CharaEntity>::getInstance()->getEntityDataById(3, chara);
//
// createCache() keeps a master table in memory. For the player's tables, use PlayerDAO, which also writes.
template <class T> class SqliteDAOTmpl : public db::Table {
public:
    static SqliteDAOTmpl* getInstance();  // for a player table, the same object as PlayerDAO's

    // Pass an empty list: a cached table replaces its contents, others append to it.
    bool getAllEntityDataList(std::vector<T>& list) const;  // false: could not read all rows
    // Appends to `list`. `condition`: SQL. `limit` 0: all rows.
    void getEntityDataBySentence(std::vector<T>& list, const std::string& condition, int limit = 0,
                                 const Texts& values = {}) const;
    void getEntityDataListByCondition(std::vector<T>& list, const RowMap& condition) const;  // appends to `list`
    bool getEntityDataById(int id, T& entity) const;                                         // false: no such row

    bool createCache() override;
    const std::vector<T>& cachedRows();  // for a master table; the first call reads it

protected:
    SqliteDAOTmpl();
    ~SqliteDAOTmpl() = default;

private:
    std::vector<T> cacheList;
};
