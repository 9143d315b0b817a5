#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Story/OmikujiService.h"
#include <array>

// Three fortune slips ("omikuji"), face down. The player turns one over, and gets the reward for its fortune. Then the
// other two are shown as well, and a tap closes the view.
class CSOmikuji : public BaseCsb {
public:
    explicit CSOmikuji(OmikujiService* fortune) : BaseCsb("omikuji.csb"), _fortune(fortune) {}
    bool init() override;
    void show();
    std::function<void()> onFinish;

private:
    void showRewards();
    void onTapSlip(int index);
    std::array<SimpleCsb*, 2> getOtherSlips(int tappedIndex) const;
    void moveLightBehind(SimpleCsb* slip);
    void showResult(int index);
    void showOtherSlips(int tappedIndex);
    void showLight();
    void closeOnNextTap();
    void onFinishAnimation();  // closes the view

    engine::RefPtr<OmikujiService> _fortune;
    std::vector<SimpleCsb*> _slips;
    SimpleCsb *_light = nullptr, *_rewards = nullptr;
    CSIconTap* _tapHint = nullptr;
    OmikujiService::OmikujiType _drawnFortune = OmikujiService::OmikujiType::None;
};
