#pragma once
#include "DataModel/Room/FurnitureDTO.h"

// The free seats of a piece of furniture. Each visitor takes a random seat. In the master data, a rule limits the
// choice: "F" allows the front seats, "B" the back seats, "R" the seats of a random side, and "1,2" the seats 1 and 2.
class Seats {
public:
    explicit Seats(const FurnitureDTO& furniture) : _front(furniture.frontPositions), _back(furniture.backPositions) {}
    void remove(int seat);
    bool has(int seat) const;

    // take() and takeAny() return the number of the seat that was taken, or 0 if none was taken.
    int take(const std::string& rule);
    int takeAny();

private:
    std::vector<int> findAllowed(const std::string& rule) const;
    int takeOneOf(const std::vector<int>& seats);

    std::vector<int> _front, _back;
};
