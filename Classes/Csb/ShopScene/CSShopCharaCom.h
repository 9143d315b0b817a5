#pragma once
#include "Module/UI/BaseCsb.h"

// The shopkeeper with a speech balloon.
class CSShopCharaCom : public BaseCsb {
public:
    explicit CSShopCharaCom(engine::Node* layoutNode, std::string file = "shop_chara_com.csb")
        : BaseCsb(std::move(file), layoutNode) {}
    bool init() override;
    void setComment(const std::string& comment);  // "" hides the speech balloon
    void setHintVisible(bool visible);            // the label "hint" on the balloon
    void show();                                  // after a short wait
    void hide();

private:
    void appear();
};
