#pragma once
#include "Module/UI/BaseCsb.h"

// Shown in the shop instead of an empty list.
class CSShopSoldOut : public BaseCsb {
public:
    CSShopSoldOut() : BaseCsb("shop_SoldOut.csb") {}
    void showComment(const std::string& comment);  // "" keeps the usual text
};
