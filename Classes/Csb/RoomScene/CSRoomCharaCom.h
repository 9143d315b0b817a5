#pragma once
#include "Module/UI/BaseCsb.h"

// The character who explains why nobody visits a player with too little money. A tap dismisses her.
class CSRoomCharaCom : public BaseCsb {
public:
    explicit CSRoomCharaCom(engine::Node* drawn) : BaseCsb("room_chara_com.csb", drawn) {}
    bool init() override;
    std::function<void()> onTouched;
    void show();
    void hide();
};
