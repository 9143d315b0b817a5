#pragma once
#include "DataModel/Room/FurnitureDTO.h"

// The free seats of a piece of furniture, which visitors take one after the other. Each visitor has a seating rule: "F"
// any front seat, "B" any back seat, "R" a random side, or a list of seats such as "1,2".
class Seats {
public:
    explicit Seats(const FurnitureDTO& furniture) : _front(furniture.frontPositions), _back(furniture.backPositions) {}
    void remove(int seat);
    bool has(int seat) const;

    int take(const std::string& rule);  // returns the seat; 0 when none fits the rule
    int takeAny();

private:
    int takeOneOf(const std::vector<int>& seats);

    std::vector<int> _front, _back;
};
