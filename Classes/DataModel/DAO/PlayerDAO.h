#pragma once
#include "DataModel/DAO/SqliteDAOTmpl.h"

// Access to one of the player's tables, which the game writes itself:
//
//     PlayerDAO<PlayerDiceEntity>::getInstance()->updateData(dice);
//
// Unlike master tables, these are not kept in memory: every call reads or writes the database.
template <class T> class PlayerDAO : public SqliteDAOTmpl<T> {
public:
    static PlayerDAO* getInstance();

    int createTable() override;  // also inserts T::firstRow, if there is one, into an empty table

    int updateData(const T& row);  // changes the row with the same id
    int addRecord(int id);         // with defaults in all other columns
    int addRecord(const T& row);   // an AutoIncrement table chooses the id itself
    int put(const T& row);         // changes the row with the same id, or adds this one
    // Adds all rows, or none if one fails. With isDeleteAll, also deletes all stored rows that are not in the list.
    // Returns 0, or 1 after a failure.
    int insertMultipleRecords(const std::vector<T>& rows, bool isDeleteAll);

private:
    PlayerDAO() = default;
};
