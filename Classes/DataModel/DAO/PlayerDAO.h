#pragma once
#include "DataModel/DAO/SqliteDAOTmpl.h"

// Access to one of the player's tables, which the game writes itself:
//
//     PlayerDAO<PlayerDiceEntity>::getInstance()->updateData(dice);
//
// Unlike master tables, these are not kept in memory: every call reads or writes the database.
template <class T> class PlayerDAO : public SqliteDAOTmpl<T> {
public:
    static PlayerDAO* getInstance();  // returns the only object for this table

    int createTable() override;  // also inserts T::firstRow, if there is one, into an empty table

    int updateData(const T& row);  // changes the stored row that has the same id
    int addRecord(int id);         // adds a row with this id, and defaults in all other columns
    int addRecord(const T& row);   // adds this row; an AutoIncrement table chooses the id itself
    int put(const T& row);         // changes the row that has the same id; if there is no such row, adds this row
    // Returns 0, or 1 after a failure. With isDeleteAll, also deletes all stored rows that are not in the list.
    int insertMultipleRecords(const std::vector<T>& rows, bool isDeleteAll);  // adds all rows, or none if one fails

private:
    PlayerDAO() = default;
};
