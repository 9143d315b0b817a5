#pragma once
#include "DataModel/DAO/Table.h"

std::vector<db::Table*> playerTables();

// Makes the player's tables that are missing, with their first rows, and brings those of older builds up to date. 0
// when all are there as the game needs them.
int createPlayerTables();
