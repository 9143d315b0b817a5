#include "Service/Story/QuizeService.h"
#include "DataModel/Casino/CasinoParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/QuizeStoryCommonDetailEntity.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"

bool QuizeService::init() {
    _param = rowOrBlank<QuizParamEntity>(1);
    if (casino()->isInCasinoTerm()) _ticketFactor = rowOrBlank<CasinoParamEntity>(1).quiz_ticket_factor;
    return true;
}

void QuizeService::setQuiz(int quizId) { _wanted = rowById<QuizeStoryEntity>(quizId); }

void QuizeService::begin(Phase phase, const Lines& lines) {
    startLines(lines);
    _phase = lines.empty() ? Phase::Over : phase;
}

QuizeService::Lines QuizeService::commonLines(const std::string& type) const {
    Lines lines;
    for (const auto& row : allRows<QuizeStoryCommonDetailEntity>())
        if (row.type == type && row.chara_id == _charaId) lines.emplace_back(row);
    return lines;
}

// Characters who rest ask only if no others can.
void QuizeService::loadStoryData() {
    const auto greetings = rowsWhere<QuizeStoryCommonDetailEntity>([](auto& row) { return row.type == "S"; });
    auto choose = [&greetings](auto weight) { return Draw::weighted(greetings, weight); };
    const auto* asking = choose([](auto& row) { return sugoroku()->isResting(row.chara_id) ? 0 : row.probability; });
    if (!asking) asking = choose([](auto& row) { return row.probability; });
    _charaId = _wanted ? _wanted->chara_id : asking ? asking->chara_id : 0;
    begin(Phase::Opening, commonLines("S"));
}

// ---- The question ----

std::optional<QuizeStoryEntity> QuizeService::draw(QuizeDifficulty difficulty) const {
    const auto quizzes = rowsWhere<QuizeStoryEntity>([=, this](auto& quiz) {
        return quiz.chara_id == _charaId && quiz.difficulty == static_cast<int>(difficulty) &&
               (quiz.area_id == 0 || quiz.area_id == player().area_id);
    });
    const auto* drawn = Draw::any(quizzes);
    return drawn ? std::optional(*drawn) : std::nullopt;
}

void QuizeService::loadQuestionData(QuizeDifficulty difficulty) {
    const auto quiz = _wanted ? _wanted : draw(difficulty);
    _quizId = quiz ? quiz->id : 0;
    _difficulty =
        quiz ? std::clamp(QuizeDifficulty(quiz->difficulty), QuizeDifficulty::Low, QuizeDifficulty::High) : difficulty;
    game()->storeTurn();  // else a player could restart the game until a question is easy
    begin(Phase::Question,
          rowsWhere<QuizeStoryDetailEntity>([this](auto& line) { return line.quize_id == _quizId && line.type == 0; }));
}

std::vector<std::string> QuizeService::getChoiceList() {
    const QuizeStoryDetailEntity question = getStoryInfo();
    std::vector<std::string> choices{question.choice_incorrect, question.choice_incorrect_2,
                                     question.choice_incorrect_3};
    choices.resize(static_cast<int>(_difficulty) + 1);
    Draw::shuffle(choices);
    _rightChoice = PWUtils::MathUtil::getRandomInteger(0, static_cast<int>(choices.size()));
    choices.insert(choices.begin() + _rightChoice, question.choice_correct);
    _rightWords = question.hasPictures() ? "" : question.choice_correct;
    return choices;
}

// ---- The answer ----

QuizeService::AnswerType QuizeService::getAnswerTypeWithTapIndex(int choice) const {
    return choice == _rightChoice ? AnswerType::Right : AnswerType::Wrong;
}

// Fills the right choice into the lines. Its letter alone would mean nothing, since the choices have gone.
QuizeService::Lines QuizeService::withAnswer(Lines lines) const {
    using PWUtils::StringUtil::replaceWord;
    const std::string letter(1, static_cast<char>('A' + _rightChoice));
    const std::string answer = _rightWords.empty() ? letter : letter + "「" + _rightWords + "」";
    for (auto& line : lines) line.phrase = replaceWord(replaceWord(line.phrase, "%s", letter), "{answer}", answer);
    return lines;
}

void QuizeService::loadAnswerData(AnswerType answer) {
    _answer = answer;
    _phase = Phase::Answer;
    if (isCorrect()) getRewardValue(_difficulty).give(tamberlink::GCoinID::Quiz);
    startLines(withAnswer(rowsWhere<QuizeStoryDetailEntity>(
        [this](auto& line) { return line.quize_id == _quizId && line.type == static_cast<int>(_answer); })));
}

void QuizeService::loadTimeupData() {
    _phase = Phase::TimeUp;
    addLines(withAnswer(commonLines("T")));
}

// ---- The reward ----

StoryReward QuizeService::getRewardValue(QuizeDifficulty difficulty) const {
    const std::string* earnings[] = {&_param.low_earnings, &_param.middle_earnings, &_param.high_earnings};
    StoryReward reward(*earnings[static_cast<int>(difficulty)]);
    reward.tickets = static_cast<int>(static_cast<float>(reward.tickets) * _ticketFactor);
    return reward;
}

StoryReward QuizeService::tellReward() {
    if (_phase != Phase::Answer || !isCorrect()) return {};
    _phase = Phase::Over;
    return getRewardValue(_difficulty);
}
