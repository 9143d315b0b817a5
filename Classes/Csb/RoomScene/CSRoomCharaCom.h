#pragma once
#include "Module/UI/BaseCsb.h"

// A character who explains that nobody visits a player with too little money.
class CSRoomCharaCom : public BaseCsb {
public:
    explicit CSRoomCharaCom(engine::Node* layoutNode) : BaseCsb("room_chara_com.csb", layoutNode) {}
    bool init() override;
    std::function<void()> onTouched;  // called once
    void show();
    void hide();

private:
    void reportTouch();
};
