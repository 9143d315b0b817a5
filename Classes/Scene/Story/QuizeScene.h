#pragma once
#include "Csb/QuizeScene/CSQuizeScene.h"
#include "Scene/RewardScene.h"
#include "Service/Story/QuizeService.h"

// The quiz screen. A member of the party asks a question, which has to be answered before the time runs out.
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
    void showPopupDifficulty();                      // lets the player choose how difficult the question is
    void startQuestion(QuizeDifficulty difficulty);  // chooses a question at random, and shows it
    void showQuestion();                             // adds the answers to the question, and starts the clock
    void onAnswerPopupHide(bool isTimeUp);           // called when the player has answered, or the time is up
    void showEarnings();                             // shows what the answer has earned

    CSQuizeScene* _stage = nullptr;
};
