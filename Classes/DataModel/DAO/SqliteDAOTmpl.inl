#pragma once
// The template's body, for the sources that instantiate it: each table is compiled once.
#include "DataModel/DAO/PlayerDAO.h"

template <class T> SqliteDAOTmpl<T>::SqliteDAOTmpl() : Table(T::tableName, db::columnsOf<T>()) {}

template <class T> SqliteDAOTmpl<T>* SqliteDAOTmpl<T>::getInstance() {
    if constexpr (PlayerRow<T>) {
        return PlayerDAO<T>::getInstance();
    } else {
        static SqliteDAOTmpl instance;
        return &instance;
    }
}

template <class T> bool SqliteDAOTmpl<T>::getAllEntityDataList(std::vector<T>& list) const {
    if (!isCacheValid) return readRows("", {}, [&] { return &list.emplace_back(); }) == 0;
    list = cacheList;
    return true;
}

template <class T>
void SqliteDAOTmpl<T>::getEntityDataBySentence(std::vector<T>& list, const std::string& condition, int limit,
                                               const Texts& values) const {
    readRows(where(condition, limit), values, [&] { return &list.emplace_back(); });
}

template <class T>
void SqliteDAOTmpl<T>::getEntityDataListByCondition(std::vector<T>& list, const RowMap& condition) const {
    getEntityDataBySentence(list, sentence(condition), 0, values(condition));
}

template <class T> bool SqliteDAOTmpl<T>::getEntityDataById(int id, T& entity) const {
    std::vector<T> found;
    if (!isCacheValid) getEntityDataBySentence(found, "id = " + std::to_string(id), 1);
    for (const T& row : isCacheValid ? cacheList : found) {
        if (row.id != id) continue;
        entity = row;
        return true;
    }
    return false;
}

template <class T> bool SqliteDAOTmpl<T>::createCache() {
    isCacheValid = false;  // so that the next call reads the file
    cacheList = {};
    isCacheValid = getAllEntityDataList(cacheList);
    return isCacheValid;
}

template <class T> const std::vector<T>& SqliteDAOTmpl<T>::cachedRows() {
    if (!isCacheValid) createCache();
    return cacheList;
}
