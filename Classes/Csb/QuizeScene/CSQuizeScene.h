#pragma once
#include "Csb/QuizeScene/RewardStage.h"

class CSQuizeScene : public RewardStage {
public:
    CSQuizeScene() : RewardStage("Quize_scene.csb", StoryType::Quiz) {}
    bool init() override;
    void updateConversationWin(const CommonMonologueEntity& line) override;
    void startQuestion() { window()->playAnimation("in"); }
};
