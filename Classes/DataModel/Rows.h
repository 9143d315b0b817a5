#pragma once
#include "DataModel/DAO/SqliteDAOTmpl.h"
#include <optional>

// Shorthands for reading a table: rowsWhere<LuckySquareEntity>([](auto& row) { return row.type == 1; })

// Master tables are cached until a restart; a player table is read each time.
template <class Row> const std::vector<Row>& allRows() { return SqliteDAOTmpl<Row>::getInstance()->cachedRows(); }

template <PlayerRow Row> std::vector<Row> allRows() {
    std::vector<Row> rows;
    SqliteDAOTmpl<Row>::getInstance()->getAllEntityDataList(rows);
    return rows;
}

template <class Row, class Condition> std::vector<Row> rowsWhere(Condition condition) {
    std::vector<Row> rows;
    for (const Row& row : allRows<Row>())
        if (condition(row)) rows.push_back(row);
    return rows;
}

template <class Row> std::optional<Row> rowById(int id) {
    Row row;
    return SqliteDAOTmpl<Row>::getInstance()->getEntityDataById(id, row) ? std::optional(row) : std::nullopt;
}

template <class Row> Row rowOrBlank(int id) { return rowById<Row>(id).value_or(Row()); }
