#include "Csb/QuizeScene/CSPopupQuizeText.h"
#include "engine/ui/Text.h"

using namespace engine;

// From easy to hard, with two, three and four choices.
static constexpr const char* textLayouts[] = {"popup_Quize_text.csb", "popup_Quize_text_2.csb",
                                              "popup_Quize_text_3.csb"};

CSPopupQuizeText::CSPopupQuizeText(QuizeService* quiz)
    : BasePopupAnswer(textLayouts[static_cast<int>(quiz->getDifficulty())], quiz) {}

void CSPopupQuizeText::showChoice(int index, Node* place, const std::string& choice) {
    // In the layout with three choices, the third label is named Text_02, too.
    const bool isThirdOfThree = index == 2 && getDifficulty() == QuizeDifficulty::Middle;
    const int number = isThirdOfThree ? 2 : index + 1;
    need<Text>(place, "Text_0" + std::to_string(number))->setText(choice);
}
