#pragma once
#include "DataModel/DAO/SqliteDAOTmpl.h"

// Access to one of the player's tables, which the game writes itself:
//
//     PlayerDAO<PlayerDiceEntity>::getInstance()->updateData(dice);
//
// Nothing of these tables stays in memory here: every read sees every write.
template <class T> class PlayerDAO : public SqliteDAOTmpl<T> {
public:
    static PlayerDAO* getInstance();

    int createTable() override;  // with its first row, when it should have one and is empty

    int updateData(const T& row);  // everything in the row with this id
    int addRecord(int id);         // the other columns at their defaults
    int addRecord(const T& row);   // where the table numbers its rows, the id is left to it
    int insertMultipleRecords(const std::vector<T>& rows, bool isDeleteAll);  // 0 or 1; all or nothing

private:
    PlayerDAO() = default;
};
