#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/FurnitureCharaDTO.h"
#include "DataModel/Room/FurnitureDTO.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "engine/base/Ref.h"
#include <optional>

// The player's furniture: every piece, in a room or in store, and when its kind was first bought. A "furniture id"
// names a kind, a "piece id" one of the player's own.
class FurnitureService : public engine::Ref {
public:
    bool init() override;

    // ---- Kinds, with the player's copies of them ----
    std::vector<FurnitureDTO> getFurnitureDtoList() const;
    std::vector<FurnitureDTO> getPurchasedFurnitureDtoList() const;
    std::vector<FurnitureDTO> getInUseFurnituireDtoList() const;
    std::optional<FurnitureDTO> getFurnitureDTO(int furnitureId) const;
    bool hasFurniture(int furnitureId) const;
    // Visitors for a preview, each on a seat: random ones, or the best-looking ones if the furniture has any.
    std::vector<FurnitureCharaDTO> getDefaultFurnitureCharaDtoList(int furnitureId) const;
    std::vector<FurnitureCharaDTO> getSampleFurnitureCharaDtoList(int furnitureId) const;

    // ---- Pieces ----
    const std::map<int, PlayerFurnitureEntity>& getPlayerFurnitureEntityList() const { return _pieces.rows(); }
    std::optional<PlayerFurnitureEntity> getPlayerFurnitureEntity(int pieceId) const;
    std::optional<PlayerFurnitureEntity> getUnusedPlayerFurnitureEntity(int furnitureId) const;
    std::vector<PlayerFurnitureEntity> getInUsePlayerFurnitureEntityListByRoomId(int roomId) const;
    void updatePlayerFurnitureEntity(const PlayerFurnitureEntity& piece);  // a piece in use loses its "new" badge

    // ---- Buying and removing ----
    void purchase(int furnitureId) { purchase(std::vector{furnitureId}); }
    void purchase(const std::vector<int>& furnitureIds);  // one piece for each
    void sell(int furnitureId);                           // sells a stored piece; does nothing when all are in use
    // Deletes that many pieces of each kind, the newest first. Returns their piece ids.
    std::vector<int> deleteFurniture(const std::map<int, int>& counts);

private:
    std::vector<FurnitureDTO> describe(const std::vector<FurnitureEntity>& kinds) const;

    PlayerTableCache<PlayerFurnitureEntity> _pieces;
    PlayerTableCache<PlayerFurnitureHistoryEntity> _history;  // by kind
};
