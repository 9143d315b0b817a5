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

    // For the debug menu. Call this before loadStoryData().
    void setQuiz(int quizId);  // asks this quiz instead of a random quiz

    // ---- The steps, in order. Each load...() starts the lines of its step ----
    void loadStoryData() override;                      // picks the character who asks, and starts the greeting
    void loadQuestionData(QuizeDifficulty difficulty);  // picks a question at random, and starts its lines
    // A question is several lines of dialogue, of which the last one contains the answers. Call this once, on that
    // line.
    std::vector<std::string> getChoiceList();  // returns the answers in random order, and remembers the right answer
    AnswerType getAnswerTypeWithTapIndex(int choice) const;  // whether the choice with this index is right
    void loadAnswerData(AnswerType answer);  // starts the lines after the answer; grants the reward for a right answer
    void loadTimeupData();                   // starts the lines for a player who has not answered in time
    StoryReward endWithReward();  // ends the quiz, and returns the reward to show, which the player has already

    // ---- What comes after the current line. Without a quiz to ask, the story ends at once ----
    // Whether the player chooses the difficulty.
    bool shouldShowDifficulty() const { return isAtEndOf(Phase::Opening); }
    bool shouldShowChoice() const { return isAtEndOf(Phase::Question); }  // whether the player now chooses an answer
    // Whether the reward for the right answer is shown.
    bool shouldShowReward() const { return isAtEndOf(Phase::Answer) && isCorrect(); }
    bool isStoryFinished() const override { return isLastSeqInCurrPhase() && _phase >= Phase::Answer; }

    bool isFirstSeqInQuestion() const { return _phase == Phase::Question && isFirstSeq(); }
    bool isCorrect() const { return _answer == AnswerType::Right; }
    Phase getPhase() const { return _phase; }
    QuizeDifficulty getDifficulty() const { return _difficulty; }
    int getCharaId() const { return _charaId; }                    // the character who asks
    float getTimeLimit() const { return _param.time_limit; }       // how many seconds the player has for the answer
    StoryReward getRewardValue(QuizeDifficulty difficulty) const;  // the reward for a right answer

private:
    using Lines = std::vector<QuizeStoryDetailEntity>;

    bool isAtEndOf(Phase phase) const { return _phase == phase && isLastSeqInCurrPhase(); }
    void startPhaseOrEndQuiz(Phase phase, const Lines& lines);  // without lines, the quiz ends
    Lines getCommonLines(const std::string& type) const;        // lines that the character says in every quiz
    Lines getQuizLines(AnswerType answer) const;  // the lines after an answer of this kind; None: the question's lines
    Lines fillInAnswer(Lines lines) const;        // replaces "%s" and "{answer}" by the right answer
    std::optional<QuizeStoryEntity> pickRandomQuiz(QuizeDifficulty difficulty) const;  // nullopt: none fits

    QuizParamEntity _param;
    float _ticketFactor = 1;                     // above 1 while the casino is open, which raises the rewards
    std::optional<QuizeStoryEntity> _fixedQuiz;  // the quiz that setQuiz() has chosen
    Phase _phase = Phase::Opening;
    QuizeDifficulty _difficulty = QuizeDifficulty::Low;
    AnswerType _answer = AnswerType::None;
    int _charaId = 0, _quizId = 0;
    int _rightChoice = 0;    // the index of the right choice
    std::string _rightText;  // the right choice's text; empty when the choices are pictures
};
