#include "Service/ShopService.h"

void ShopService::earn(MakeOverItemType, int) {}
