#pragma once
#include "Csb/QuizeScene/RewardStage.h"
#include "Scene/RewardScene.h"
#include "Service/Story/OmikujiService.h"

// In a town on the party's way, somebody sells fortune slips (in Japanese, omikuji), which may bring a reward.
class OmikujiScene : public RewardScene<OmikujiService> {
public:
    using OmikujiType = OmikujiService::OmikujiType;
    // `None`: the player gets a random slip.
    explicit OmikujiScene(OmikujiType slip = OmikujiType::None) { getStorySvc()->forceSlip(slip); }

protected:
    void initUI() override;
    bool showEffectAndReturnIfNeeded() override;
    void updateStage(const Line& line) override;
    void postStoryFinished() override;

private:
    void showOmikuji();

    RewardStage* _stage = nullptr;
};
