#pragma once
#include "Csb/Common/Game/CSIconTap.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Story/OmikujiService.h"
#include <array>

// Three fortune slips, face down, and the rewards for the three fortunes. The player turns one slip over, and gets the
// reward for that slip's fortune. Then the other two slips are turned over as well, and a tap closes the view.
class CSOmikuji : public BaseCsb {
public:
    explicit CSOmikuji(OmikujiService* fortune) : BaseCsb("omikuji.csb"), _fortune(fortune) {}
    bool init() override;
    void show();                     // lets the slips and the table of rewards appear
    std::function<void()> onFinish;  // called when the view has closed

private:
    void showRewards();         // shows what each of the three fortunes gives
    void onTapSlip(int index);  // chooses a fortune at random, and shows it on the tapped slip
    std::array<SimpleCsb*, 2> getOtherSlips(int tappedIndex) const;  // returns the slips that were not tapped
    void moveLightBehind(SimpleCsb* slip);  // puts the light, which is still off, behind this slip
    void showResult(int index);             // turns the slips over, the tapped one first
    void showOtherSlips(int tappedIndex);   // turns over the slips that were not tapped
    void showLight();                       // lights up the tapped slip, unless its fortune is small
    void closeOnNextTap();                  // also shows an icon that prompts the player to tap
    void onFinishAnimation();               // closes the view

    engine::RefPtr<OmikujiService> _fortune;
    std::vector<SimpleCsb*> _slips;
    SimpleCsb *_light = nullptr, *_rewards = nullptr;
    CSIconTap* _tapHint = nullptr;
    OmikujiService::OmikujiType _drawnFortune = OmikujiService::OmikujiType::None;  // the tapped slip's fortune
};
