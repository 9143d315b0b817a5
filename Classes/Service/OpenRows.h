#pragma once
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Utils/TimeUtil.h"

// The rows that are available to this player now, by their schedule and version.
template <class Row, class Wanted> std::vector<Row> openRowsWhere(Wanted isWanted) {
    return rowsWhere<Row>([&isWanted, now = PWUtils::TimeUtil::getNow()](const Row& row) {
        return isWanted(row) && game()->isUnlockedCommon(row, now);  // checked last, as it takes longer
    });
}

template <class Row> std::vector<Row> openRows() {
    return openRowsWhere<Row>([](const Row&) { return true; });
}
