#pragma once
#include "DataModel/Story/QuizParamEntity.h"
#include "DataModel/Story/QuizeStoryDetailEntity.h"
#include "DataModel/Story/QuizeStoryEntity.h"
#include "Service/Story/StoryReward.h"
#include "Service/Story/StoryService.h"
#include <optional>

enum class QuizeDifficulty { Low = 0, Middle, High };

// One quiz, from the greeting to the reward. A member of the party asks; the player chooses the difficulty, and then an
// answer within the time limit.
class QuizeService : public StoryService<QuizeStoryDetailEntity> {
public:
    enum class Phase { Opening = -1, Question, Answer, TimeUp, Over };
    enum class AnswerType { None = 0, Right, Wrong };

    bool init() override;

    void setQuiz(int quizId);  // asks this one instead of drawing; call before the first step

    // ---- The steps. Each brings its own lines ----
    void loadStoryData() override;  // also draws the character who asks
    void loadQuestionData(QuizeDifficulty difficulty);
    std::vector<std::string> getChoiceList();  // shuffles the choices; call on the question's last line
    AnswerType getAnswerTypeWithTapIndex(int choice) const;
    void loadAnswerData(AnswerType answer);  // also gives the reward for a right one
    void loadTimeupData();
    StoryReward tellReward();  // what a right answer has brought

    // ---- What comes after the current line; when there is no quiz to ask, the story ends at once ----
    bool shouldShowDifficulty() const { return isAtEndOf(Phase::Opening); }
    bool shouldShowChoice() const { return isAtEndOf(Phase::Question); }
    bool shouldShowReward() const { return isAtEndOf(Phase::Answer) && isCorrect(); }
    bool isStoryFinished() const override { return isLastSeqInCurrPhase() && _phase >= Phase::Answer; }

    bool isFirstSeqInQuestion() const { return _phase == Phase::Question && isFirstSeq(); }
    bool isCorrect() const { return _answer == AnswerType::Right; }
    Phase getPhase() const { return _phase; }
    QuizeDifficulty getDifficulty() const { return _difficulty; }
    int getCharaId() const { return _charaId; }
    float getTimeLimit() const { return _param.time_limit; }  // in seconds
    StoryReward getRewardValue(QuizeDifficulty difficulty) const;

private:
    using Lines = std::vector<QuizeStoryDetailEntity>;

    bool isAtEndOf(Phase phase) const { return _phase == phase && isLastSeqInCurrPhase(); }
    void begin(Phase phase, const Lines& lines);
    Lines commonLines(const std::string& type) const;
    Lines withAnswer(Lines lines) const;
    std::optional<QuizeStoryEntity> draw(QuizeDifficulty difficulty) const;

    QuizParamEntity _param;
    float _ticketFactor = 1;  // the casino's, if its term ran when the quiz began
    std::optional<QuizeStoryEntity> _wanted;
    Phase _phase = Phase::Opening;
    QuizeDifficulty _difficulty = QuizeDifficulty::Low;
    AnswerType _answer = AnswerType::None;
    int _charaId = 0, _quizId = 0, _rightChoice = 0;
    std::string _rightWords;  // empty when the choices are pictures
};
