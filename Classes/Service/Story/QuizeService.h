#pragma once
#include "DataModel/Story/QuizParamEntity.h"
#include "DataModel/Story/QuizeStoryDetailEntity.h"
#include "DataModel/Story/QuizeStoryEntity.h"
#include "Service/Story/StoryReward.h"
#include "Service/Story/StoryService.h"
#include <optional>

enum class QuizeDifficulty { Low = 0, Middle, High };

// One quiz, from the greeting to the reward. A character asks.
class QuizeService : public StoryService<QuizeStoryDetailEntity> {
public:
    enum class Phase { Opening = -1, Question, Answer, TimeUp, Over };
    enum class AnswerType { None = 0, Right, Wrong };

    bool init() override;

    // For the debug menu. Call this before loadStoryData().
    void setQuiz(int quizId);  // instead of a random one

    // ---- The steps, in order. Each load...() starts the lines of its step ----
    void loadStoryData() override;  // the greeting; also picks the character who asks
    void loadQuestionData(QuizeDifficulty difficulty);
    // Call this once, on the last line of the question, which contains the answers.
    std::vector<std::string> getChoiceList();  // in random order
    AnswerType getAnswerTypeWithTapIndex(int choice) const;
    void loadAnswerData(AnswerType answer);  // also grants the reward for a right answer
    void loadTimeupData();
    StoryReward endWithReward();  // the reward to show, already granted

    // ---- What comes after the current line. Without a quiz to ask, the story ends at once ----
    bool shouldShowDifficulty() const { return isAtEndOf(Phase::Opening); }
    bool shouldShowChoice() const { return isAtEndOf(Phase::Question); }
    bool shouldShowReward() const { return isAtEndOf(Phase::Answer) && isCorrect(); }
    bool isStoryFinished() const override { return isLastSeqInCurrPhase() && _phase >= Phase::Answer; }

    bool isFirstSeqInQuestion() const { return _phase == Phase::Question && isFirstSeq(); }
    bool isCorrect() const { return _answer == AnswerType::Right; }
    Phase getPhase() const { return _phase; }
    QuizeDifficulty getDifficulty() const { return _difficulty; }
    int getCharaId() const { return _charaId; }                    // who asks
    float getTimeLimit() const { return _param.time_limit; }       // in seconds
    StoryReward getRewardValue(QuizeDifficulty difficulty) const;  // for a right answer

private:
    using Lines = std::vector<QuizeStoryDetailEntity>;

    bool isAtEndOf(Phase phase) const { return _phase == phase && isLastSeqInCurrPhase(); }
    void startPhaseOrEndQuiz(Phase phase, const Lines& lines);  // without lines, the quiz ends
    Lines getCommonLines(const std::string& type) const;
    Lines getQuizLines(AnswerType answer) const;  // after an answer of this kind; None: the question's lines
    Lines fillInAnswer(Lines lines) const;
    std::optional<QuizeStoryEntity> pickRandomQuiz(QuizeDifficulty difficulty) const;

    QuizParamEntity _param;
    float _ticketFactor = 1;                     // above 1 while the casino is open, which raises the rewards
    std::optional<QuizeStoryEntity> _fixedQuiz;  // from setQuiz()
    Phase _phase = Phase::Opening;
    QuizeDifficulty _difficulty = QuizeDifficulty::Low;
    AnswerType _answer = AnswerType::None;
    int _charaId = 0, _quizId = 0;
    int _rightChoice = 0;
    std::string _rightText;  // "" when the choices are pictures
};
