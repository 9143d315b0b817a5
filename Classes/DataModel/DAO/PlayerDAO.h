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

    int updateData(const T& row);  // writes all columns of the row with row.id
    int addRecord(int id);         // the other columns get their defaults
    int addRecord(const T& row);   // an AutoIncrement table ignores row.id
    int put(const T& row);         // updates the row with row.id, or adds it when there is none
    // Adds all rows, and returns 0. If one of them fails, returns 1, and changes nothing. With isDeleteAll, the table
    // has only these rows afterwards.
    int insertMultipleRecords(const std::vector<T>& rows, bool isDeleteAll);  // true: deletes all other rows

private:
    PlayerDAO() = default;
};
