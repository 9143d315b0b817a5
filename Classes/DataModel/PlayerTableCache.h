#pragma once
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/Rows.h"
#include <map>
#include <memory>
#include <vector>

// Pointers to a row stay valid until it is removed.
template <class Row> class PlayerTableCache {
public:
    void load() {
        _rows->clear();
        for (const Row& row : allRows<Row>()) _rows->emplace(row.id, row);
    }
    void save() const {
        std::vector<Row> rows;
        for (const auto& [id, row] : *_rows) rows.push_back(row);
        PlayerDAO<Row>::getInstance()->insertMultipleRecords(rows, /*isDeleteAll=*/true);
    }

    const std::map<int, Row>& rows() const { return *_rows; }
    Row* find(int id) {  // null: no such row; call save() after a change
        auto row = _rows->find(id);
        return row == _rows->end() ? nullptr : &row->second;
    }
    const Row* find(int id) const { return const_cast<PlayerTableCache*>(this)->find(id); }
    Row* last() { return find(nextId() - 1); }
    const Row* last() const { return find(nextId() - 1); }
    bool has(int id) const { return _rows->contains(id); }
    int nextId() const { return _rows->empty() ? 1 : _rows->rbegin()->first + 1; }

    // ---- Changes that are stored with the next save() ----
    void add(const Row& row) { _rows->emplace(row.id, row); }
    template <class Change> void forEach(Change change) {
        for (auto& [id, row] : *_rows) change(row);
    }

    // ---- Changes that are stored at once ----
    void put(const Row& row) {
        _rows->insert_or_assign(row.id, row);
        save();
    }
    void remove(const std::vector<int>& ids) {
        const std::size_t oldSize = _rows->size();
        for (int id : ids) _rows->erase(id);
        if (_rows->size() != oldSize) save();
    }
    void subtract(const std::map<int, int>& counts) {
        if (counts.empty()) return;
        for (auto [id, count] : counts) {
            Row* row = find(id);
            if (!row) continue;
            row->count -= count;
            if (row->count < 1) _rows->erase(id);
        }
        save();
    }

private:
    // On the heap, so that a header only needs to declare Row.
    const std::unique_ptr<std::map<int, Row>> _rows = std::make_unique<std::map<int, Row>>();
};
