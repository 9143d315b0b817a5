#pragma once
#include "Csb/QuizeScene/RewardStage.h"

// The stage of a quiz. During the casino's term its header also shows the "tickets up" badge.
class CSQuizeScene : public RewardStage {
public:
    CSQuizeScene() : RewardStage("Quize_scene.csb", StoryType::Quiz) {}
    bool init() override;
    void updateConversationWin(const CommonMonologueEntity& line) override;
    void startQuestion() { window()->playAnimation("in"); }
};
