#pragma once
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Utils/TimeUtil.h"

// Only rows that the schedule and the app's version allow now.
template <class Row, class Wanted> std::vector<Row> openRowsWhere(Wanted isWanted) {
    return rowsWhere<Row>([&isWanted, now = PWUtils::TimeUtil::getNow()](const Row& row) {
        return isWanted(row) && game()->isUnlockedCommon(row, now);  // last, as it is slower
    });
}

template <class Row> std::vector<Row> openRows() {
    return openRowsWhere<Row>([](const Row&) { return true; });
}
