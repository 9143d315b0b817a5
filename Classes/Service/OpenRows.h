#pragma once
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Utils/TimeUtil.h"

// The rows of a table whose schedule is open to this player now: all of them, or the wanted ones.
template <class Row, class Wanted> std::vector<Row> openRowsWhere(Wanted isWanted) {
    return rowsWhere<Row>([&isWanted, now = PWUtils::TimeUtil::getNow()](const Row& row) {
        return isWanted(row) && game()->isUnlockedCommon(row, now);  // reading a schedule takes longer
    });
}

template <class Row> std::vector<Row> openRows() {
    return openRowsWhere<Row>([](const Row&) { return true; });
}
