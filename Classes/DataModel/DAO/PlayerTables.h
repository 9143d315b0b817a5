#pragma once
#include "DataModel/DAO/Table.h"

std::vector<db::Table*> playerTables();

// Creates the missing player tables with their first rows, and adds missing columns to those of older builds. Returns 0
// on success.
int createPlayerTables();
