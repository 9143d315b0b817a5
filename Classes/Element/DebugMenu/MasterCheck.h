#pragma once
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include <string>
#include <vector>

// Compares the master data with the layouts and pictures that the app ships. Each check returns a report with one block
// for each fault; an empty text is a clean result.
namespace MasterCheck {

std::string validateMasterFurniture(const std::vector<FurnitureEntity>& rows);
// The first visitor of a set is looked for only among `rows`.
std::string validateMasterVisitChara(const std::vector<VisitCharaEntity>& rows);
std::string validateGimmickChara(const std::vector<VisitCharaEntity>& rows);
std::string validateClothes(const std::vector<ClothesEntity>& rows);

}  // namespace MasterCheck
