#pragma once
#include "Csb/QuizeScene/RewardStage.h"

// The character who asks, and what the player wins. While the casino is open, a badge says that a quiz brings more
// tickets.
class CSQuizeScene : public RewardStage {
public:
    CSQuizeScene() : RewardStage("Quize_scene.csb", StoryType::Quiz) {}
    bool init() override;
    void updateConversationWin(const CommonMonologueEntity& line) override;
    void startQuestion() { window()->playAnimation("in"); }
};
