#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/FurnitureDTO.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "engine/base/Ref.h"
#include <optional>

// The player's furniture. The player may own several pieces of the same kind, some of which are placed in rooms. A
// "furniture id" names a kind, and a "piece id" a single piece.
class FurnitureService : public engine::Ref {
public:
    bool init() override;

    // ---- Kinds, with the player's copies of them ----
    std::vector<FurnitureDTO> getFurnitureDtoList() const;           // all furniture that exists
    std::vector<FurnitureDTO> getPurchasedFurnitureDtoList() const;  // all furniture of which the player owns a piece
    std::vector<FurnitureDTO> getInUseFurnituireDtoList() const;  // all furniture of which a piece is placed in a room
    std::optional<FurnitureDTO> getFurnitureDTO(int furnitureId) const;  // nullopt for an unknown id
    bool hasFurniture(int furnitureId) const;                            // whether the player owns a piece of this kind
    // These two functions choose the visitors who are shown on a picture of the furniture.
    std::vector<FurnitureCharaDTO> getDefaultFurnitureCharaDtoList(int furnitureId) const;  // picks visitors at random
    // Returns the visitors whom the master data names for the picture or, if it names none, random visitors.
    std::vector<FurnitureCharaDTO> getSampleFurnitureCharaDtoList(int furnitureId) const;

    // ---- Pieces ----
    const std::map<int, PlayerFurnitureEntity>& getPlayerFurnitureEntityList() const { return _pieces.rows(); }
    std::optional<PlayerFurnitureEntity> getPlayerFurnitureEntity(int pieceId) const;  // nullopt if the piece was sold
    // A piece of this furniture that is not placed in any room.
    std::optional<PlayerFurnitureEntity> getUnusedPlayerFurnitureEntity(int furnitureId) const;
    // The pieces that are placed in this room.
    std::vector<PlayerFurnitureEntity> getInUsePlayerFurnitureEntityListByRoomId(int roomId) const;
    // Saves where the piece is now. If the piece is in a room, this kind of furniture also loses its "new" badge.
    void updatePlayerFurnitureEntity(const PlayerFurnitureEntity& piece);

    // ---- Buying and removing ----
    void purchase(int furnitureId) { purchase(std::vector{furnitureId}); }  // gives the player one piece
    void purchase(const std::vector<int>& furnitureIds);                    // gives the player one piece of each kind
    void sell(int furnitureId);  // removes an unused piece, if there is one; the caller has to pay the player
    // Takes pieces of furniture away from the player, the newest first, and returns the ids of the pieces. `counts` has
    // the number of pieces for each furniture id.
    std::vector<int> deleteFurniture(const std::map<int, int>& counts);

private:
    // Returns these kinds of furniture, each with the number of pieces that the player owns.
    std::vector<FurnitureDTO> toDtos(const std::vector<FurnitureEntity>& kinds) const;

    PlayerTableCache<PlayerFurnitureEntity> _pieces;
    PlayerTableCache<PlayerFurnitureHistoryEntity> _history;  // when the player first got each kind of furniture
};
