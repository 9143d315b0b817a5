#pragma once
#include "DataModel/Room/BgEntity.h"
#include "DataModel/Room/FurnitureDTO.h"
#include "DataModel/Room/PosterEntity.h"

enum class MakeOverItemType { Furniture, Bg, Poster };

// A room item ("make over" item) of any type, and whether the player owns it. Only one of `bg`, `poster` and
// `furniture` has data.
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

    // `owned` is the player's row for this wallpaper or poster.
    template <class PlayerRow> void setOwned(const PlayerRow& owned) {
        isPurchased = owned.isPurchased;
        isNew = owned.isNew;
        purchasedAt = owned.purchasedAt;
    }

    // Compares only the type and the id: the other fields differ if the player has bought the item in the meantime.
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
