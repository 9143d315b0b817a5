#include "Csb/QuizeScene/CSPopupQuizeDifficulty.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr const char* buttons[] = {"//btn_01", "//btn_02", "//btn_03"};

bool CSPopupQuizeDifficulty::init() {
    BasePopup::init();
    for (int i = 0; i < std::ssize(buttons); ++i)
        need<Text>(getCsb(), buttons[i] + std::string("//tickets"))
            ->setText(std::to_string(_quiz->getRewardValue(QuizeDifficulty(i)).tickets));
    return true;
}

void CSPopupQuizeDifficulty::addBtnEvent() {
    for (int i = 0; i < std::ssize(buttons); ++i)
        addButton(buttons[i], [this, i] { hide([this, i] { onHide(QuizeDifficulty(i)); }); })->setDeliberate();
}
