#pragma once
#include "DataModel/Room/FurnitureDTO.h"

// The free seats of a piece of furniture, taken at random. A rule of the master data limits the choice: "F" to the
// front, "B" to the back, "R" to a random side, and "1,2" to the seats 1 and 2.
class Seats {
public:
    explicit Seats(const FurnitureDTO& furniture) : _front(furniture.frontPositions), _back(furniture.backPositions) {}
    void remove(int seat);
    bool has(int seat) const;

    // Both return the seat's number, or 0 if none is free.
    int take(const std::string& rule);
    int takeAny();

private:
    std::vector<int> findAllowed(const std::string& rule) const;
    int takeOneOf(const std::vector<int>& seats);

    std::vector<int> _front, _back;
};
