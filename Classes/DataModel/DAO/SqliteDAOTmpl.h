#pragma once
#include "DataModel/DAO/Table.h"
#include <string_view>

// The row of one of the player's tables, which the game writes itself.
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
    static SqliteDAOTmpl* getInstance();  // for a player's table, the same object as PlayerDAO's

    // Rows from the file are appended to `list`, while rows from memory replace its contents.
    bool getAllEntityDataList(std::vector<T>& list) const;  // false: the table could not be read completely
    // Appends the rows for which `condition`, in SQL, is true. `limit`: how many at most; 0: all.
    void getEntityDataBySentence(std::vector<T>& list, const std::string& condition, int limit = 0,
                                 const Texts& values = {}) const;
    void getEntityDataListByCondition(std::vector<T>& list, const RowMap& condition) const;  // rows with these values
    // Returns false, and does not change `entity`, when there is no such row.
    bool getEntityDataById(int id, T& entity) const;

    bool createCache() override;         // reads the table into memory; false: it cannot be read
    const std::vector<T>& cachedRows();  // master tables only; fills the cache on first use

protected:
    SqliteDAOTmpl();
    ~SqliteDAOTmpl() = default;

private:
    std::vector<T> cacheList;  // the rows in memory
};
