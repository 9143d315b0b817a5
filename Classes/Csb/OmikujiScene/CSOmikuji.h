#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Story/OmikujiService.h"

// Three fortune slips, face down, and the reward for each of the three fortunes. The player turns one slip over and
// gets its reward. Then the other two are turned over as well, and a tap closes the view.
class CSOmikuji : public BaseCsb {
public:
    explicit CSOmikuji(OmikujiService* fortune) : BaseCsb("omikuji.csb"), _fortune(fortune) {}
    bool init() override;
    void show();
    std::function<void()> onFinish;

private:
    void showRewards();
    void onTapSlip(int index);
    void showResult(int index);
    void showLight();
    void waitForTap();
    void onFinishAnimation();  // the player taps to leave

    engine::RefPtr<OmikujiService> _fortune;
    std::vector<SimpleCsb*> _slips;
    SimpleCsb *_light = nullptr, *_rewards = nullptr;
    CSIconTap* _iconTap = nullptr;
};
