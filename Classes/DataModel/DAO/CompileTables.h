#pragma once
// Use one of these macros once for each table, in a .cpp file. They instantiate the table's access class, and register
// it.
//
//     MASTER_TABLE(Sugoroku, DiceSquareEntity)
//     PLAYER_TABLE(PlayerDiceEntity)
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/DAO/PlayerDAO.inl"
#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/DAO/SqliteDAOTmpl.inl"

#define MASTER_TABLE(archive, Row)                                                                                     \
    template class SqliteDAOTmpl<Row>;                                                                                 \
    static const MasterTable Row##Table(kMasterType::archive, SqliteDAOTmpl<Row>::getInstance());
#define PLAYER_TABLE(Row)                                                                                              \
    template class SqliteDAOTmpl<Row>;                                                                                 \
    template class PlayerDAO<Row>;                                                                                     \
    static const PlayerTable Row##Table(PlayerDAO<Row>::getInstance());
