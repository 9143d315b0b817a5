#pragma once
#include "DataModel/FurnitureEntity.h"
#include "DataModel/PlayerFurnitureHistoryEntity.h"
#include <algorithm>
#include <vector>

// Furniture with what the player has of it.
struct FurnitureDTO : FurnitureEntity {
    bool isNew = true;
    bool isUnlocked = false;
    int inUseCount = 0;
    int ownedCount = 0;
    std::vector<int> frontPositions, backPositions;  // seats: from 1 in front, from 10 at the back
    long purchasedAt = 0;
    bool isExchangeFurnitureL = false, isExchangeFurnitureS = false;  // a prize of an event's exchange
    int exchangeEventId = 0;

    FurnitureDTO() = default;
    explicit FurnitureDTO(const FurnitureEntity& furniture) : FurnitureEntity(furniture) {
        constexpr int firstAtTheBack = 10, mostSeats = 90;  // the number of a seat has two digits
        for (int i = 0; i < std::min(pos_count_f, mostSeats); ++i) frontPositions.push_back(1 + i);
        for (int i = 0; i < std::min(pos_count_b, mostSeats); ++i) backPositions.push_back(firstAtTheBack + i);
    }

    void setOwned(const PlayerFurnitureHistoryEntity& owned) {
        isNew = owned.isNew;
        purchasedAt = owned.purchasedAt;
    }
};
