#pragma once
#include "Module/UI/BaseCsb.h"

// Switches automatic throws of the dice, or faster battles, on and off.
class CSSwitchOnOff : public BaseCsb {
public:
    enum class SwitchType { Auto, SpeedUp };

    explicit CSSwitchOnOff(engine::Node* layoutNode = nullptr) : BaseCsb("switch_onoff.csb", layoutNode) {}
    bool init() override;
    void setTextSprite(SwitchType type);

    std::function<void(bool isOn)> onTap;
    void initOnOff(bool on);  // without an animation
    // Does nothing while the switch still moves.
    void setOnOff(bool on, bool animate, Ended ended = {});

private:
    void onAnimationEnded(const Ended& ended);

    bool _isOn = false, _isAnimating = false;
};
