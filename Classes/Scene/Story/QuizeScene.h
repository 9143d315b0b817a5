#pragma once
#include "Csb/QuizeScene/CSQuizeScene.h"
#include "Scene/RewardScene.h"
#include "Service/Story/QuizeService.h"

// A member of the party asks a question, which has to be answered before the time runs out.
class QuizeScene : public RewardScene<QuizeService> {
public:
    explicit QuizeScene(int quizId = 0) { getStorySvc()->setQuiz(quizId); }  // 0: a random quiz
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    const char* music() const override { return Sound::quizMusic; }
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
