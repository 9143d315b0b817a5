#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/FurnitureDTO.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "engine/base/Ref.h"
#include <optional>

// A "furniture id" names a kind of furniture, a "piece id" a single piece.
class FurnitureService : public engine::Ref {
public:
    bool init() override;

    // ---- Kinds, with the player's copies of them ----
    std::vector<FurnitureDTO> getFurnitureDtoList() const;  // all that exists
    std::vector<FurnitureDTO> getPurchasedFurnitureDtoList() const;
    std::vector<FurnitureDTO> getInUseFurnituireDtoList() const;
    std::optional<FurnitureDTO> getFurnitureDTO(int furnitureId) const;
    bool hasFurniture(int furnitureId) const;
    std::vector<FurnitureCharaDTO> getDefaultFurnitureCharaDtoList(int furnitureId) const;
    // The visitors whom the master data names for a picture of the furniture, else the random ones of
    // getDefaultFurnitureCharaDtoList().
    std::vector<FurnitureCharaDTO> getSampleFurnitureCharaDtoList(int furnitureId) const;

    // ---- Pieces ----
    const std::map<int, PlayerFurnitureEntity>& getPlayerFurnitureEntityList() const { return _pieces.rows(); }
    std::optional<PlayerFurnitureEntity> getPlayerFurnitureEntity(int pieceId) const;  // nullopt if the piece was sold
    std::optional<PlayerFurnitureEntity> getUnusedPlayerFurnitureEntity(int furnitureId) const;
    std::vector<PlayerFurnitureEntity> getInUsePlayerFurnitureEntityListByRoomId(int roomId) const;
    // Once the piece is placed, its kind loses the "new" badge.
    void updatePlayerFurnitureEntity(const PlayerFurnitureEntity& piece);

    // ---- Buying and removing ----
    void purchase(int furnitureId) { purchase(std::vector{furnitureId}); }
    void purchase(const std::vector<int>& furnitureIds);  // one piece of each kind
    void sell(int furnitureId);                           // an unused piece, if any; the caller has to pay the player
    // Takes the newest pieces, and returns their ids. `counts`: by furniture id.
    std::vector<int> deleteFurniture(const std::map<int, int>& counts);

private:
    std::vector<FurnitureDTO> toDtos(const std::vector<FurnitureEntity>& kinds) const;

    PlayerTableCache<PlayerFurnitureEntity> _pieces;
    PlayerTableCache<PlayerFurnitureHistoryEntity> _history;  // when the player first got each kind
};
