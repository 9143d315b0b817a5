#pragma once
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Utils/TimeUtil.h"

// The rows of a table whose schedule is open to this player now.
template <class Row> std::vector<Row> openRows() {
    return rowsWhere<Row>(
        [now = PWUtils::TimeUtil::getNow()](const Row& row) { return game()->isUnlockedCommon(row, now); });
}
