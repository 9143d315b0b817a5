#pragma once
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/PlayerFurnitureHistoryEntity.h"
#include <algorithm>
#include <vector>

struct FurnitureDTO : FurnitureEntity {
    bool isNew = true;
    bool isUnlocked = false;
    int inUseCount = 0;
    int ownedCount = 0;
    std::vector<int> frontPositions, backPositions;  // seats, from 1 in front, from 10 at the back
    std::int64_t purchasedAt = 0;
    bool isExchangeFurnitureL = false, isExchangeFurnitureS = false;  // an event's large or small prize
    int exchangeEventId = 0;

    FurnitureDTO() = default;
    explicit FurnitureDTO(const FurnitureEntity& furniture) : FurnitureEntity(furniture) {
        constexpr int maxSeats = 90;  // a back seat's number, seat + 9, has two digits
        for (int seat = 1; seat <= std::min(pos_count_f, maxSeats); ++seat) frontPositions.push_back(seat);
        for (int seat = 1; seat <= std::min(pos_count_b, maxSeats); ++seat) backPositions.push_back(seat + 9);
    }

    void setOwned(const PlayerFurnitureHistoryEntity& owned) {
        isNew = owned.isNew;
        purchasedAt = owned.purchasedAt;
    }
};
