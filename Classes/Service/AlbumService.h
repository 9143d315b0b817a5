#pragma once
#include "DataModel/CharaDTO.h"
#include "DataModel/ClothesEntity.h"
#include "engine/base/Ref.h"
#include <vector>

// Clothes of one of the party, and of a character as the stories show it.
struct AlbumClothesInfo : ClothesEntity {
    bool isOwned = false, isNew = false;
};
struct AlbumRealClothesInfo {
    int clothesId = 0;
    bool isUnlocked = false;
};

// What the player has collected.
class AlbumService : public engine::Ref {
public:
    void deleteUnusedCaptureFile() {}
    std::vector<AlbumClothesInfo> getColothesInfoList(CharaType) const { return {}; }
    std::vector<AlbumRealClothesInfo> getRealClothesList(int) const { return {}; }
};
