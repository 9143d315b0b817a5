#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Casino/CasinoService.h"

// A reel of the slot machine. While it turns, a strip of blurred pictures runs through it.
class CSSlotReel : public BaseCsb {
public:
    explicit CSSlotReel(engine::Node* drawn) : BaseCsb("slot_reel.csb", drawn) {}
    bool init() override;
    void initStoppedItem(const ReelInfo& reel);  // sets the pictures of the stopped reel
    void start();
    void keepTurning() { playAnimation("reel_loop", true); }
    void stop();

private:
    void initLoopItem();
};
