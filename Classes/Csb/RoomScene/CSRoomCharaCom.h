#pragma once
#include "Module/UI/BaseCsb.h"

// A character who explains that nobody visits a player with too little money.
class CSRoomCharaCom : public BaseCsb {
public:
    explicit CSRoomCharaCom(engine::Node* drawn) : BaseCsb("room_chara_com.csb", drawn) {}
    bool init() override;
    std::function<void()> onTouched;  // called at most once
    void show();
    void hide();
};
