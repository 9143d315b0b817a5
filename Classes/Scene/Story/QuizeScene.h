#pragma once
#include "Csb/QuizeScene/CSQuizeScene.h"
#include "Scene/RewardScene.h"
#include "Service/Story/QuizeService.h"

// One of the party asks the player something. The answer counts until the clock has run down.
class QuizeScene : public RewardScene<QuizeService> {
public:
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    bool canShowBackBtn() const override;
    bool showEffectAndReturnIfNeeded() override;
    void updateStage(const Line& line) override;
    void postStoryFinished() override;

private:
    void showPopupDifficulty();
    void startQuestion(QuizeDifficulty difficulty);
    void showQuestion();
    void onAnswerPopupHide(bool isTimeUp);
    void showEarnings();

    CSQuizeScene* _stage = nullptr;
};
