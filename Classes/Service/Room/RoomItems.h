#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <map>
#include <optional>
#include <vector>

// The part of RoomService that knows the things for rooms, that is furniture, wallpapers and posters: it lists and
// counts them, sells them and takes them away.
class RoomItems : public engine::Ref {
public:
    // ---- Lists; room 0 means all rooms ----
    std::vector<MakeOverItemDTO> getBgInfoList(int roomId) const;
    std::vector<MakeOverItemDTO> getPosterInfoList(int roomId) const;
    std::optional<MakeOverItemDTO> getBgInfo(int bgId) const;
    std::optional<MakeOverItemDTO> getPosterInfo(int posterId) const;
    std::vector<MakeOverItemDTO> getMakeOverItemDTOList() const;  // wallpapers, then posters, as the shop orders them
    std::vector<MakeOverItemDTO> getInUseAllMakeOverItemInfoList() const;
    // What the player owns, the latest first.
    std::vector<MakeOverItemDTO> getFurnituireListForRoom() const;
    std::vector<MakeOverItemDTO> getBGListForRoom() const;
    std::vector<MakeOverItemDTO> getPosterListForRoom() const;

    bool isUnlocked(const MakeOverItemDTO& item, std::int64_t now) const;
    int getTotalCount(const MakeOverItemDTO& item) const;
    int getInUseCount(const MakeOverItemDTO& item) const;
    int getUnsedCount(const MakeOverItemDTO& item) const;
    struct KindCount {
        int all = 0, owned = 0;
    };
    KindCount getUniqueAllMOItemsCount() const;
    std::vector<int> getClothesIds(int furnitureId) const;  // the clothes of the visitors that it attracts
    void sellMakeOverItem(MakeOverItemDTO& item);           // the caller adds the earnings

    // ---- Taking items away ----
    std::vector<int> getInvalidFurnitureIds() const;
    std::vector<int> getInvalidBgIds() const;
    std::vector<int> getInvalidPosterIds() const;
    void validateMakeOverItem();  // removes items that the master data marks invalid
    void recallMakeOverItem();    // removes items that the operator has recalled from this player

protected:
    virtual void removePieces(const std::vector<int>& pieceIds) = 0;  // ends the visits to them, and stores the rooms

private:
    using ItemCounts = std::array<std::map<int, int>, 3>;  // by type and id
    void takeAway(const ItemCounts& counts);
    void addDollSaleLog(const FurnitureDTO& prize) const;
};
