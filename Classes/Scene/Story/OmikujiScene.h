#pragma once
#include "Csb/QuizeScene/RewardStage.h"
#include "Scene/RewardScene.h"
#include "Service/Story/OmikujiService.h"

// The screen for a town that is not the party's goal, where a sub character offers a fortune slip.
class OmikujiScene : public RewardScene<OmikujiService> {
public:
    OmikujiScene() = default;
    explicit OmikujiScene(OmikujiService::OmikujiType result) { getStorySvc()->setResult(result); }  // no draw

protected:
    void initUI() override;
    bool showEffectAndReturnIfNeeded() override;
    void updateStage(const Line& line) override;
    void postStoryFinished() override;

private:
    void showOmikuji();

    RewardStage* _stage = nullptr;
};
