#pragma once
#include "DataModel/Room/BgEntity.h"
#include "DataModel/Room/FurnitureDTO.h"
#include "DataModel/Room/PosterEntity.h"

enum class MakeOverItemType { Furniture, Bg, Poster };

// A thing for a room, of any of the three kinds, with what the player has of it. Only the part that the type names
// is filled.
struct MakeOverItemDTO {
    MakeOverItemType type = MakeOverItemType::Furniture;
    BgEntity bg;
    PosterEntity poster;
    FurnitureDTO furniture;
    bool isPurchased = false;
    bool isInUse = false;
    bool isNew = false;
    bool isUnlocked = false;
    long purchasedAt = 0;

    MakeOverItemDTO() = default;
    explicit MakeOverItemDTO(const BgEntity& bg) : type(MakeOverItemType::Bg), bg(bg), isNew(true) {}
    explicit MakeOverItemDTO(const PosterEntity& poster)
        : type(MakeOverItemType::Poster), poster(poster), isNew(true) {}
    explicit MakeOverItemDTO(const FurnitureDTO& furniture)
        : furniture(furniture), isPurchased(furniture.ownedCount > 0), isInUse(furniture.inUseCount > 0),
          isNew(furniture.isNew), isUnlocked(furniture.isUnlocked), purchasedAt(furniture.purchasedAt) {}

    // From the player's row for the wallpaper or the poster.
    template <class PlayerRow> void setOwned(const PlayerRow& owned) {
        isPurchased = owned.isPurchased;
        isNew = owned.isNew;
        purchasedAt = owned.purchasedAt;
    }

    // The same thing, whatever the player has of it.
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
