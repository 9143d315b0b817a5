#include "Service/Story/QuizeService.h"
#include "DataModel/Casino/CasinoParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/QuizeStoryCommonDetailEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/Random.h"
#include "Utils/StringUtil.h"

bool QuizeService::init() {
    _param = rowOrBlank<QuizParamEntity>(1);
    if (casino()->isInCasinoTerm()) _ticketFactor = rowOrBlank<CasinoParamEntity>(1).quiz_ticket_factor;
    return true;
}

void QuizeService::setQuiz(int quizId) { _fixedQuiz = rowById<QuizeStoryEntity>(quizId); }

void QuizeService::startPhaseOrEndQuiz(Phase phase, const Lines& lines) {
    startLines(lines);
    _phase = lines.empty() ? Phase::Over : phase;
}

// ---- The greeting ----

// The master data's names for two kinds of lines.
static constexpr const char *greetingType = "S", *timeUpType = "T";

QuizeService::Lines QuizeService::getCommonLines(const std::string& type) const {
    Lines lines;
    for (const auto& row : allRows<QuizeStoryCommonDetailEntity>())
        if (row.type == type && row.chara_id == _charaId) lines.emplace_back(row);
    return lines;
}

// Chooses at random which character asks the player a quiz question. The chances are stored with the words with which
// each character greets the player. Resting characters ask only if no travelling one can.
static int drawAskingChara() {
    using Greeting = QuizeStoryCommonDetailEntity;
    const auto greetings = rowsWhere<Greeting>([](const Greeting& row) { return row.type == greetingType; });
    auto chance = [](const Greeting& row) { return row.probability; };
    auto chanceIfTravelling = [](const Greeting& row) {
        return sugoroku()->isResting(row.chara_id) ? 0 : row.probability;
    };
    const Greeting* drawn = Random::oneByWeight(greetings, chanceIfTravelling);
    if (!drawn) drawn = Random::oneByWeight(greetings, chance);
    return drawn ? drawn->chara_id : 0;
}

void QuizeService::loadStoryData() {
    const int drawnCharaId = drawAskingChara();
    _charaId = _fixedQuiz ? _fixedQuiz->chara_id : drawnCharaId;
    startPhaseOrEndQuiz(Phase::Opening, getCommonLines(greetingType));
}

// ---- The question ----

std::optional<QuizeStoryEntity> QuizeService::pickRandomQuiz(QuizeDifficulty difficulty) const {
    const auto quizzes = rowsWhere<QuizeStoryEntity>([this, difficulty](const QuizeStoryEntity& quiz) {
        const bool isForThisArea = quiz.area_id == 0 || quiz.area_id == player().area_id;
        return quiz.chara_id == _charaId && quiz.difficulty == static_cast<int>(difficulty) && isForThisArea;
    });
    const QuizeStoryEntity* drawn = Random::oneOf(quizzes);
    return drawn ? std::optional(*drawn) : std::nullopt;
}

QuizeService::Lines QuizeService::getQuizLines(AnswerType answer) const {
    return rowsWhere<QuizeStoryDetailEntity>([this, answer](const QuizeStoryDetailEntity& line) {
        return line.quize_id == _quizId && line.type == static_cast<int>(answer);
    });
}

// The player has chosen how difficult the quiz is, and a character now asks a random question. A harder one has more
// wrong answers, and a higher reward.
void QuizeService::loadQuestionData(QuizeDifficulty difficulty) {
    // _fixedQuiz was chosen in the debug menu. It may have another difficulty than the player wants.
    const std::optional<QuizeStoryEntity> quiz = _fixedQuiz ? _fixedQuiz : pickRandomQuiz(difficulty);
    _quizId = quiz ? quiz->id : 0;
    _difficulty = quiz ? QuizeDifficulty(quiz->difficulty) : difficulty;
    // Even if the master data is wrong, getChoiceList() needs one of the three difficulties.
    _difficulty = std::clamp(_difficulty, QuizeDifficulty::Low, QuizeDifficulty::High);
    // Saves the turn as it is, so that nobody can restart the game until the question is easy.
    game()->storeTurn();
    startPhaseOrEndQuiz(Phase::Question, getQuizLines(AnswerType::None));  // without a question, the quiz ends
}

// Also remembers where the right answer stands, to check the player's choice later.
std::vector<std::string> QuizeService::getChoiceList() {
    const QuizeStoryDetailEntity question = getStoryInfo();
    std::vector<std::string> choices{question.choice_incorrect, question.choice_incorrect_2,
                                     question.choice_incorrect_3};
    const int wrongCount = static_cast<int>(_difficulty) + 1;  // from one for an easy question to three for a hard one
    choices.resize(wrongCount);
    Random::shuffle(choices);
    _rightChoice = PWUtils::MathUtil::getRandomInteger(0, wrongCount);  // wrongCount: after all wrong answers
    choices.insert(choices.begin() + _rightChoice, question.choice_correct);
    // After the choice, a character says the right answer, unless it is a picture.
    _rightText = question.hasPictures() ? "" : question.choice_correct;
    return choices;
}

// ---- The answer ----

QuizeService::AnswerType QuizeService::getAnswerTypeWithTapIndex(int choice) const {
    return choice == _rightChoice ? AnswerType::Right : AnswerType::Wrong;
}

// After the player's choice, the character names the right one: "%s" is its letter, and "{answer}" adds its text,
// unless the choices are pictures.
QuizeService::Lines QuizeService::fillInAnswer(Lines lines) const {
    using PWUtils::StringUtil::replaceWord;
    const std::string letter(1, static_cast<char>('A' + _rightChoice));
    const std::string answer = _rightText.empty() ? letter : letter + "「" + _rightText + "」";
    for (QuizeStoryDetailEntity& line : lines) {
        line.phrase = replaceWord(line.phrase, "%s", letter);
        line.phrase = replaceWord(line.phrase, "{answer}", answer);
    }
    return lines;
}

void QuizeService::loadAnswerData(AnswerType answer) {
    _answer = answer;
    _phase = Phase::Answer;
    if (isCorrect()) getRewardValue(_difficulty).give(tamberlink::GCoinID::Quiz);
    startLines(fillInAnswer(getQuizLines(_answer)));
}

void QuizeService::loadTimeupData() {
    _phase = Phase::TimeUp;
    addLines(fillInAnswer(getCommonLines(timeUpType)));
}

// ---- The reward ----

StoryReward QuizeService::getRewardValue(QuizeDifficulty difficulty) const {
    std::string amounts = _param.low_earnings;  // tickets, money and coins, such as "1,500,0"
    if (difficulty == QuizeDifficulty::Middle) amounts = _param.middle_earnings;
    if (difficulty == QuizeDifficulty::High) amounts = _param.high_earnings;
    StoryReward reward(amounts);
    // While the casino is open, a quiz brings more tickets.
    reward.tickets = static_cast<int>(static_cast<float>(reward.tickets) * _ticketFactor);
    return reward;
}

StoryReward QuizeService::endWithReward() {
    if (_phase != Phase::Answer || !isCorrect()) return {};
    _phase = Phase::Over;
    return getRewardValue(_difficulty);
}
