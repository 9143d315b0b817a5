#pragma once
#include <string>
#include <vector>

// The rows of a long table, in parts of about 50. A page of the debug menu lists these parts instead of all rows.
template <class Row> using Ranges = std::vector<std::vector<Row>>;

// Neighbours for which `isTogether` is true stay in one range, which may get a little longer.
template <class Row, class Together> Ranges<Row> inRanges(const std::vector<Row>& rows, Together isTogether) {
    constexpr std::size_t rangeSize = 50;
    Ranges<Row> ranges;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const bool isRangeFull = i > 0 && ranges.back().size() >= rangeSize;
        if (i == 0 || (isRangeFull && !isTogether(rows[i - 1], rows[i]))) ranges.emplace_back();
        ranges.back().push_back(rows[i]);
    }
    return ranges;
}
template <class Row> Ranges<Row> inRanges(const std::vector<Row>& rows) {
    return inRanges(rows, [](auto&, auto&) { return false; });
}

template <class Row> std::string idsOf(const std::vector<Row>& range) {
    return std::to_string(range.front().id) + " - " + std::to_string(range.back().id);
}
