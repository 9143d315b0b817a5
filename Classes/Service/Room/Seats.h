#pragma once
#include "DataModel/Room/FurnitureDTO.h"

// The free seats of a piece of furniture, taken one after the other. Where a visitor sits is a rule of its own: "F"
// somewhere in front, "B" somewhere at the back, "R" on either side by lot, or else one of certain seats, "1,2".
class Seats {
public:
    explicit Seats(const FurnitureDTO& furniture) : _front(furniture.frontPositions), _back(furniture.backPositions) {}
    void remove(int seat);

    int take(const std::string& rule);  // 0: there is none for it
    int takeAny();

private:
    int takeOneOf(const std::vector<int>& seats);

    std::vector<int> _front, _back;
};
