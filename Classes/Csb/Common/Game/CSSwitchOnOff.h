#pragma once
#include "Module/UI/BaseCsb.h"

// The switch for what the game may do by itself: throwing the dice, or hurrying a battle. It turns over when it is
// tapped, then tells its new state.
class CSSwitchOnOff : public BaseCsb {
public:
    enum class SwitchType { Auto, SpeedUp };

    explicit CSSwitchOnOff(engine::Node* drawn = nullptr) : BaseCsb("switch_onoff.csb", drawn) {}
    bool init() override;
    void setTextSprite(SwitchType type);

    std::function<void(bool)> onTap;
    void initOnOff(bool on);  // shows it and tells nobody
    // `ended` comes in the frame after it has turned; while it turns, nothing else can be set.
    void setOnOff(bool on, bool animate, Ended ended = {});

private:
    bool _on = false, _turning = false;
};
