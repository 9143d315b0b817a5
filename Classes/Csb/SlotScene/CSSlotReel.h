#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Casino/CasinoService.h"

// A reel of the slot machine. While it turns, a strip of blurred pictures runs through it.
class CSSlotReel : public BaseCsb {
public:
    explicit CSSlotReel(engine::Node* layoutNode) : BaseCsb("slot_reel.csb", layoutNode) {}
    bool init() override;
    void initStoppedItem(const ReelInfo& reel);  // sets the pictures that the reel shows when it stands still
    void start();                                // lets the reel speed up, and then turn at full speed
    void turnAtFullSpeed() { loopAnimation("reel_loop"); }  // plays the animation of the turning reel
    void stop();                                            // lets the reel come to rest

private:
    void initLoopItem();  // sets the pictures that run through the turning reel
};
