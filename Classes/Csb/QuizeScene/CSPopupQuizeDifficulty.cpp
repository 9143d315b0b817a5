#include "Csb/QuizeScene/CSPopupQuizeDifficulty.h"
#include "engine/ui/Text.h"

using namespace engine;

struct DifficultyButton {
    QuizeDifficulty difficulty;
    std::string path;
};
static const DifficultyButton buttons[] = {
    {QuizeDifficulty::Low, "//btn_01"}, {QuizeDifficulty::Middle, "//btn_02"}, {QuizeDifficulty::High, "//btn_03"}};

bool CSPopupQuizeDifficulty::init() {
    BasePopup::init();
    for (const auto& [difficulty, path] : buttons) {
        const int tickets = _quiz->getRewardValue(difficulty).tickets;
        need<Text>(getCsb(), path + "//tickets")->setText(std::to_string(tickets));
    }
    return true;
}

void CSPopupQuizeDifficulty::addBtnEvent() {
    for (const auto& [difficulty, path] : buttons) {
        auto choose = [this, chosen = difficulty] { hide([this, chosen] { onHide(chosen); }); };
        addButton(path, choose)->ignoreHastyTaps();
    }
}
