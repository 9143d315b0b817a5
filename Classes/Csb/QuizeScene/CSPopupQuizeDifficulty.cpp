#include "Csb/QuizeScene/CSPopupQuizeDifficulty.h"

void CSPopupQuizeDifficulty::addBtnEvent() {
    constexpr const char* buttons[] = {"//btn_01", "//btn_02", "//btn_03"};
    for (int difficulty = 0; difficulty < std::ssize(buttons); ++difficulty)
        addButton(difficulty, getCsb(), buttons[difficulty],
                  [this, difficulty] { hide([this, difficulty] { onHide(QuizeDifficulty(difficulty)); }); });
}
