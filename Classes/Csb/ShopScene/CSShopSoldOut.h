#pragma once
#include "Module/UI/BaseCsb.h"

// Stands in an empty list: all is sold.
class CSShopSoldOut : public BaseCsb {
public:
    CSShopSoldOut() : BaseCsb("shop_SoldOut.csb") {}
    void showComment(const std::string& comment);  // "": what the layout says
};
