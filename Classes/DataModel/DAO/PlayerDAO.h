#pragma once
#include "DataModel/DAO/SqliteDAOTmpl.h"

// Access to a table that the game writes itself:
//
//     PlayerDAO<PlayerDiceEntity>::getInstance()->updateData(dice);
//
// Unlike a master table, it is not kept in memory: every call reads or writes the database.
template <class T> class PlayerDAO : public SqliteDAOTmpl<T> {
public:
    static PlayerDAO* getInstance();

    int createTable() override;  // an empty table gets T::firstRow, if there is one

    int updateData(const T& row);  // changes the row with this id
    int addRecord(int id);         // with defaults in the other columns
    int addRecord(const T& row);   // an AutoIncrement table chooses the id itself
    int put(const T& row);         // updates or adds the row
    // Stores all rows, or none. isDeleteAll: deletes all other rows. Returns 0, or 1 after a failure.
    int insertMultipleRecords(const std::vector<T>& rows, bool isDeleteAll);

private:
    PlayerDAO() = default;
};
