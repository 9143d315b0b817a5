#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "engine/base/Ref.h"
#include <map>
#include <optional>
#include <vector>

// The part of RoomService that lists, counts, sells and removes the player's room items: furniture, wallpapers ("bg")
// and posters. They are also called "make over" or "MO" items.
class RoomItems : public engine::Ref {
public:
    // ---- Lists; room 0 means all rooms ----
    std::vector<MakeOverItemDTO> getBgInfoList(int roomId) const;  // lists all wallpapers, and which hang in this room
    std::vector<MakeOverItemDTO> getPosterInfoList(int roomId) const;  // lists all posters, and which hang in this room
    std::optional<MakeOverItemDTO> getBgInfo(int bgId) const;          // a wallpaper; nullopt for an unknown id
    std::optional<MakeOverItemDTO> getPosterInfo(int posterId) const;  // a poster; nullopt for an unknown id
    // All wallpapers, then all posters, sorted as in the shop.
    std::vector<MakeOverItemDTO> getMakeOverItemDTOList() const;
    std::vector<MakeOverItemDTO> getInUseAllMakeOverItemInfoList() const;  // the items that are placed in any room
    // These three lists begin with the items that were bought last.
    std::vector<MakeOverItemDTO> getFurnituireListForRoom() const;  // the furniture that the player owns
    std::vector<MakeOverItemDTO> getBGListForRoom() const;          // the wallpapers that the player owns
    std::vector<MakeOverItemDTO> getPosterListForRoom() const;      // the posters that the player owns

    bool isUnlocked(const MakeOverItemDTO& item, std::int64_t now) const;  // whether the player may buy the item
    int getTotalCount(const MakeOverItemDTO& item) const;                  // how many copies the player owns
    int getInUseCount(const MakeOverItemDTO& item) const;                  // how many copies are placed in a room
    int getUnsedCount(const MakeOverItemDTO& item) const;                  // how many copies are not placed in a room
    // How many different items exist, and how many of them the player owns. Several copies of an item count once.
    struct KindCount {
        int all = 0, owned = 0;
    };
    KindCount getUniqueAllMOItemsCount() const;  // counts all different items, and those that the player owns
    std::vector<int> getClothesIds(int furnitureId) const;  // the clothes of the visitors whom this furniture attracts
    void sellMakeOverItem(MakeOverItemDTO& item);           // removes one copy; the caller has to pay the player

    // ---- Removing items ----
    std::vector<int> getInvalidFurnitureIds() const;  // furniture that the master data marks as invalid
    std::vector<int> getInvalidBgIds() const;         // wallpapers that the master data marks as invalid
    std::vector<int> getInvalidPosterIds() const;     // posters that the master data marks as invalid
    void validateMakeOverItem();                      // takes items away that the master data marks as invalid
    void recallMakeOverItem();  // takes items away that the operator has recalled from this player, as after an error

protected:
    // Called when these pieces of furniture have left their rooms.
    virtual void endVisitsAndSaveRooms(const std::vector<int>& pieceIds) = 0;

private:
    using ItemCounts = std::map<MakeOverItemType, std::map<int, int>>;  // the number of copies, by type and item id
    // Returns the items that the game's operator takes back from this player. The keys are the ids of the recalls.
    std::map<int, ItemCounts> getRecalledItems() const;
    void removeItems(ItemCounts counts);                // takes these items away from the player
    void sellFurniture(FurnitureDTO& furniture) const;  // removes one piece, and updates the counts in `furniture`
    // Logs the sale if the player has never sold a prize of this event before.
    void addDollSaleLog(const FurnitureDTO& prize) const;
};
