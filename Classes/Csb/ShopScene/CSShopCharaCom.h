#pragma once
#include "Module/UI/BaseCsb.h"

// The shopkeeper, who says something in a speech balloon.
class CSShopCharaCom : public BaseCsb {
public:
    explicit CSShopCharaCom(engine::Node* drawn, std::string file = "shop_chara_com.csb")
        : BaseCsb(std::move(file), drawn) {}
    bool init() override;
    void setComment(const std::string& comment);  // "" hides the balloon
    void setHintVisible(bool visible);            // shows the "hint" label
    void show();
    void hide();
};
