#pragma once
#include "Csb/QuizeScene/RewardStage.h"
#include "Scene/RewardScene.h"
#include "Service/Story/OmikujiService.h"

// The screen for a town that is not the party's goal, where a sub character offers a fortune slip.
class OmikujiScene : public RewardScene<OmikujiService> {
public:
    using OmikujiType = OmikujiService::OmikujiType;
    explicit OmikujiScene(OmikujiType slip = OmikujiType::None) { getStorySvc()->setSlip(slip); }  // None: draws one

protected:
    void initUI() override;
    bool showEffectAndReturnIfNeeded() override;
    void updateStage(const Line& line) override;
    void postStoryFinished() override;

private:
    void showOmikuji();

    RewardStage* _stage = nullptr;
};
