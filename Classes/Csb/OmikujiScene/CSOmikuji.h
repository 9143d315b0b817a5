#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Story/OmikujiService.h"

// The three fortune slips, face down, and the reward for each kind. The player turns one over; the others then show
// what they would have been, and a tap closes the view.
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
    void onFinishAnimation();

    engine::RefPtr<OmikujiService> _fortune;
    std::vector<SimpleCsb*> _slips;
    SimpleCsb *_light = nullptr, *_rewards = nullptr;
    CSIconTap* _iconTap = nullptr;
};
