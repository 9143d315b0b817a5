#pragma once
#include "DataModel/DAO/Table.h"

// Access to one table, whose rows are of type T:
//
//     CharaEntity chara;
//     SqliteDAOTmpl<CharaEntity>::getInstance()->getEntityDataById(3, chara);
//
// The master tables lie in memory once createCache() has run, and lists and rows by id then come from there. Everything
// else reads the file. The player's tables have PlayerDAO, which also writes.
template <class T> class SqliteDAOTmpl : public db::Table {
public:
    static SqliteDAOTmpl* getInstance();

    // All rows, by ascending id; they follow what the list holds, or replace it when they come from memory.
    // False: the table was not read whole. Who keeps the list, to write it back later, has to look.
    bool getAllEntityDataList(std::vector<T>& list) const;
    void getEntityDataBySentence(std::vector<T>& list, const std::string& condition, int limit = 0,
                                 const Texts& values = {}) const;
    void getEntityDataListByCondition(std::vector<T>& list, const RowMap& condition) const;
    bool getEntityDataById(int id, T& entity) const;  // leaves the entity as it is when there is no such row

    bool createCache() override;         // false: the table could not be read, and is not in memory
    const std::vector<T>& cachedRows();  // of a master table; reads it if that has not been done

protected:
    SqliteDAOTmpl();
    ~SqliteDAOTmpl() = default;

private:
    bool isCacheValid = false;
    std::vector<T> cacheList;
};
