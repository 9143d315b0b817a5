#pragma once
// The template's body, for the sources that instantiate it.
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/SqliteDAOTmpl.inl"

template <class T> PlayerDAO<T>* PlayerDAO<T>::getInstance() {
    static PlayerDAO instance;
    return &instance;
}

template <class T> int PlayerDAO<T>::createTable() {
    this->initColumnsFromRowType();
    const int code = db::Table::createTable();
    if constexpr (requires { T::firstRow; })
        if (code == 0 && this->countAlldata() == 0)
            return this->insertDataBySentence(T::firstRow.columns, T::firstRow.values);
    return code;
}

template <class T> int PlayerDAO<T>::updateData(const T& row) { return this->updateRows({{row.id, &row}}); }

template <class T> int PlayerDAO<T>::addRecord(int id) { return this->insertDataBySentence("id", std::to_string(id)); }

template <class T> int PlayerDAO<T>::addRecord(const T& row) {
    return this->insertRows({{row.id, &row}}, db::Table::Ids::New);
}

template <class T> int PlayerDAO<T>::put(const T& row) {
    const bool isStored = !this->getDataById(row.id).empty();
    return isStored ? updateData(row) : addRecord(row);
}

template <class T> int PlayerDAO<T>::insertMultipleRecords(const std::vector<T>& rows, bool isDeleteAll) {
    db::Table::Rows all;
    for (const T& row : rows) all.emplace(row.id, &row);
    const int code = isDeleteAll ? this->replaceAllRows(all) : this->insertRows(all, db::Table::Ids::Given);
    return code != 0;
}
