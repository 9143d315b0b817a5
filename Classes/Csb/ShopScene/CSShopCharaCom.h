#pragma once
#include "Module/UI/BaseCsb.h"

// The shopkeeper, who says something in a speech balloon.
class CSShopCharaCom : public BaseCsb {
public:
    explicit CSShopCharaCom(engine::Node* layoutNode, std::string file = "shop_chara_com.csb")
        : BaseCsb(std::move(file), layoutNode) {}
    bool init() override;
    void setComment(const std::string& comment);  // makes the shopkeeper say this; "" hides the speech balloon
    void setHintVisible(bool visible);            // shows or hides the label "hint" on the balloon
    void show();                                  // lets the shopkeeper appear after a short wait
    void hide();                                  // hides the shopkeeper at once

private:
    void appear();  // lets the shopkeeper appear and greet the player
};
