#pragma once
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Utils/TimeUtil.h"

// The rows of a table whose schedule is open to this player now: all of them, or the wanted ones.
template <class Row> std::vector<Row> openRows() {
    return rowsWhere<Row>(
        [now = PWUtils::TimeUtil::getNow()](const Row& row) { return game()->isUnlockedCommon(row, now); });
}

template <class Row, class Wanted> std::vector<Row> openRowsWhere(Wanted wanted) {
    auto rows = openRows<Row>();
    std::erase_if(rows, [&](const Row& row) { return !wanted(row); });
    return rows;
}
