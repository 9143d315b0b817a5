#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/FurnitureDTO.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "engine/base/Ref.h"
#include <optional>

// The player's furniture. The player may own several pieces of the same kind, some of which are placed in rooms. A
// "furniture id" is that of a kind, a "piece id" that of a single piece.
class FurnitureService : public engine::Ref {
public:
    bool init() override;

    // ---- Kinds, with the player's copies of them ----
    std::vector<FurnitureDTO> getFurnitureDtoList() const;               // all furniture that exists
    std::vector<FurnitureDTO> getPurchasedFurnitureDtoList() const;      // of which the player has a piece
    std::vector<FurnitureDTO> getInUseFurnituireDtoList() const;         // of which a piece is placed in a room
    std::optional<FurnitureDTO> getFurnitureDTO(int furnitureId) const;  // nullopt for an unknown id
    bool hasFurniture(int furnitureId) const;                            // whether the player owns a piece of this kind
    // In the shop, a picture of the furniture shows visitors on it. These functions choose the visitors: at random, or
    // as the master data says. If the master data says nothing, both choose at random.
    std::vector<FurnitureCharaDTO> getDefaultFurnitureCharaDtoList(int furnitureId) const;  // random visitors
    std::vector<FurnitureCharaDTO> getSampleFurnitureCharaDtoList(int furnitureId) const;   // chosen visitors

    // ---- Pieces ----
    const std::map<int, PlayerFurnitureEntity>& getPlayerFurnitureEntityList() const { return _pieces.rows(); }
    std::optional<PlayerFurnitureEntity> getPlayerFurnitureEntity(int pieceId) const;            // nullopt: it was sold
    std::optional<PlayerFurnitureEntity> getUnusedPlayerFurnitureEntity(int furnitureId) const;  // not in a room
    std::vector<PlayerFurnitureEntity> getInUsePlayerFurnitureEntityListByRoomId(int roomId) const;  // in this room
    // If the piece is placed in a room now, its kind loses the "new" badge.
    void updatePlayerFurnitureEntity(const PlayerFurnitureEntity& piece);  // saves its new place

    // ---- Buying and removing ----
    void purchase(int furnitureId) { purchase(std::vector{furnitureId}); }  // adds one piece
    void purchase(const std::vector<int>& furnitureIds);                    // adds one piece of each kind
    void sell(int furnitureId);                                             // removes an unused piece, if there is one
    // Deletes the newest pieces first. Returns their piece ids.
    std::vector<int> deleteFurniture(const std::map<int, int>& counts);  // counts: how many of each furniture id

private:
    std::vector<FurnitureDTO> toDtos(const std::vector<FurnitureEntity>& kinds) const;  // adds what the player owns

    PlayerTableCache<PlayerFurnitureEntity> _pieces;
    PlayerTableCache<PlayerFurnitureHistoryEntity> _history;  // by furniture id: when the first piece was bought
};
