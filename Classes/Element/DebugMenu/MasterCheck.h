#pragma once
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include <string>
#include <vector>

// Compares the master data with the app's layouts and pictures. Each check returns a text with all faults; "": none.
namespace MasterCheck {

std::string validateMasterFurniture(const std::vector<FurnitureEntity>& rows);
// Pass whole sets of visitors: a set whose first visitor is not in `rows` counts as a fault.
std::string validateMasterVisitChara(const std::vector<VisitCharaEntity>& rows);
std::string validateGimmickChara(const std::vector<VisitCharaEntity>& rows);
std::string validateClothes(const std::vector<ClothesEntity>& rows);

}  // namespace MasterCheck
