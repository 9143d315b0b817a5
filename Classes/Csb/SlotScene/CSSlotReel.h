#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Casino/CasinoService.h"

// A turning reel shows a strip of blurred pictures.
class CSSlotReel : public BaseCsb {
public:
    explicit CSSlotReel(engine::Node* layoutNode) : BaseCsb("slot_reel.csb", layoutNode) {}
    bool init() override;
    void initStoppedItem(const ReelInfo& reel);
    void start();
    void turnAtFullSpeed() { loopAnimation("reel_loop"); }
    void stop();

private:
    void initLoopItem();
};
