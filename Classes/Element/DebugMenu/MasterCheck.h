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
// Some visitors only come together, as a set. The first visitor of each set must be among `rows`, too, else this
// function reports that visitor as missing.
std::string validateMasterVisitChara(const std::vector<VisitCharaEntity>& rows);
std::string validateGimmickChara(const std::vector<VisitCharaEntity>& rows);
std::string validateClothes(const std::vector<ClothesEntity>& rows);

}  // namespace MasterCheck
