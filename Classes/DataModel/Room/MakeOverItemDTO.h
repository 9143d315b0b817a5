#pragma once
#include "DataModel/Room/BgEntity.h"
#include "DataModel/Room/FurnitureDTO.h"
#include "DataModel/Room/PosterEntity.h"

enum class MakeOverItemType { Furniture, Bg, Poster };

// A room item ("make over" item). Only one of `bg`, `poster` and `furniture` has data.
struct MakeOverItemDTO {
    MakeOverItemType type = MakeOverItemType::Furniture;
    BgEntity bg;
    PosterEntity poster;
    FurnitureDTO furniture;
    bool isPurchased = false;
    bool isInUse = false;
    bool isNew = false;
    bool isUnlocked = false;
    std::int64_t purchasedAt = 0;

    MakeOverItemDTO() = default;
    explicit MakeOverItemDTO(const BgEntity& bg) : type(MakeOverItemType::Bg), bg(bg), isNew(true) {}
    explicit MakeOverItemDTO(const PosterEntity& poster)
        : type(MakeOverItemType::Poster), poster(poster), isNew(true) {}
    explicit MakeOverItemDTO(const FurnitureDTO& furniture)
        : furniture(furniture), isPurchased(furniture.ownedCount > 0), isInUse(furniture.inUseCount > 0),
          isNew(furniture.isNew), isUnlocked(furniture.isUnlocked), purchasedAt(furniture.purchasedAt) {}

    // `owned`: the row of this wallpaper or poster.
    template <class PlayerRow> void setOwned(const PlayerRow& owned) {
        isPurchased = owned.isPurchased;
        isNew = owned.isNew;
        purchasedAt = owned.purchasedAt;
    }

    // Whether it is the same item, even if the player has bought it in the meantime.
    bool isTarget(const MakeOverItemDTO& other) const {
        return type == other.type && getCommonMakeOverItemEntity().id == other.getCommonMakeOverItemEntity().id;
    }

    const CommonMakeOverItemEntity& getCommonMakeOverItemEntity() const {
        if (type == MakeOverItemType::Bg) return bg;
        if (type == MakeOverItemType::Poster) return poster;
        return furniture;
    }

    int getRarity() const { return getCommonMakeOverItemEntity().rarity; }
};
