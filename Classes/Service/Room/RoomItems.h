#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "engine/base/Ref.h"
#include <map>
#include <optional>
#include <vector>

// The part of RoomService for the player's room items: furniture, wallpapers ("bg") and posters, also called "make
// over" or "MO" items.
class RoomItems : public engine::Ref {
public:
    // ---- Lists; room 0 means all rooms ----
    // These two functions return everything that exists. `isInUse` is true for what hangs in the room.
    std::vector<MakeOverItemDTO> getBgInfoList(int roomId) const;
    std::vector<MakeOverItemDTO> getPosterInfoList(int roomId) const;
    std::optional<MakeOverItemDTO> getBgInfo(int bgId) const;
    std::optional<MakeOverItemDTO> getPosterInfo(int posterId) const;
    // All wallpapers, then all posters, sorted as in the shop.
    std::vector<MakeOverItemDTO> getMakeOverItemDTOList() const;
    std::vector<MakeOverItemDTO> getInUseAllMakeOverItemInfoList() const;
    // These three functions return what the player owns, the latest first.
    std::vector<MakeOverItemDTO> getFurnituireListForRoom() const;
    std::vector<MakeOverItemDTO> getBGListForRoom() const;
    std::vector<MakeOverItemDTO> getPosterListForRoom() const;

    bool isUnlocked(const MakeOverItemDTO& item, std::int64_t now) const;  // whether the player may buy it
    int getTotalCount(const MakeOverItemDTO& item) const;
    int getInUseCount(const MakeOverItemDTO& item) const;
    int getUnsedCount(const MakeOverItemDTO& item) const;
    struct KindCount {
        int all = 0, owned = 0;
    };
    KindCount getUniqueAllMOItemsCount() const;
    std::vector<int> getClothesIds(int furnitureId) const;  // of the visitors whom this furniture attracts
    void sellMakeOverItem(MakeOverItemDTO& item);           // one copy; the caller has to pay the player

    // ---- Removing items ----
    std::vector<int> getInvalidFurnitureIds() const;  // as marked in the master data
    std::vector<int> getInvalidBgIds() const;
    std::vector<int> getInvalidPosterIds() const;
    void validateMakeOverItem();  // at each start: takes invalid items away
    void recallMakeOverItem();    // at each start: takes away what the operator has recalled

protected:
    // Called when these pieces of furniture have left their rooms.
    virtual void endVisitsAndSaveRooms(const std::vector<int>& pieceIds) = 0;

private:
    using ItemCounts = std::map<MakeOverItemType, std::map<int, int>>;  // copies by type and item id
    // What the game's operator still has to take back from this player, by ItemRecallEntity::recall_id.
    std::map<int, ItemCounts> getRecalledItems() const;
    void removeItems(ItemCounts counts);
    void sellFurniture(FurnitureDTO& furniture) const;  // updates the counts in `furniture`
    void addDollSaleLog(const FurnitureDTO& prize) const;
};
