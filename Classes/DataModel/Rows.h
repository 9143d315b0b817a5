#pragma once
#include "DataModel/DAO/SqliteDAOTmpl.h"
#include <optional>

// Rows of a table as the rules ask for them: rowsWhere<LuckySquareEntity>([](auto& row) { return row.type == 1; })

template <class Row> std::vector<Row> allRows() {
    std::vector<Row> rows;
    SqliteDAOTmpl<Row>::getInstance()->getAllEntityDataList(rows);
    return rows;
}

template <class Row, class Wanted> std::vector<Row> rowsWhere(Wanted wanted) {
    auto rows = allRows<Row>();
    std::erase_if(rows, [&](const Row& row) { return !wanted(row); });
    return rows;
}

template <class Row> std::optional<Row> rowById(int id) {
    Row row;
    return SqliteDAOTmpl<Row>::getInstance()->getEntityDataById(id, row) ? std::optional(row) : std::nullopt;
}
