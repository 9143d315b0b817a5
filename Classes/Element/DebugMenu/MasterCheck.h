#pragma once
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include <string>
#include <vector>

// Compares the master data with the layouts and pictures in the app. Each check returns a report of all faults, or an
// empty text if there are none.
namespace MasterCheck {

std::string validateMasterFurniture(const std::vector<FurnitureEntity>& rows);
// Some visitors come as a set. Pass whole sets: if the first visitor of a set is not in `rows`, the report says so.
std::string validateMasterVisitChara(const std::vector<VisitCharaEntity>& rows);
std::string validateGimmickChara(const std::vector<VisitCharaEntity>& rows);
std::string validateClothes(const std::vector<ClothesEntity>& rows);

}  // namespace MasterCheck
