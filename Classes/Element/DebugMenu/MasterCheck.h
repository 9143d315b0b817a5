#pragma once
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include <string>
#include <vector>

// Compares master data with the layouts and pictures that the app carries. Each check tells what it found, one block
// for each fault; an empty text is a clean result.
namespace MasterCheck {

std::string validateMasterFurniture(const std::vector<FurnitureEntity>& rows);
// `rows` are also where the first visitor of a set is looked for.
std::string validateMasterVisitChara(const std::vector<VisitCharaEntity>& rows);
std::string validateGimmickChara(const std::vector<VisitCharaEntity>& rows);
std::string validateClothes(const std::vector<ClothesEntity>& rows);

}  // namespace MasterCheck
