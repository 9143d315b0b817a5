#pragma once
#include "Module/UI/BaseCsb.h"

class CSListTitleLine : public BaseCsb {
public:
    CSListTitleLine() : BaseCsb("shop_list_obi.csb") {}
    bool init() override;
    void setTitle(const std::string& title);
    void setLayoutRotation(float degrees);
};
