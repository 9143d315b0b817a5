#include "Csb/QuizeScene/CSPopupQuizeText.h"
#include "engine/ui/Text.h"

using namespace engine;

// From easy to hard, with two, three and four choices.
static constexpr const char* textLayouts[] = {"popup_Quize_text.csb", "popup_Quize_text_2.csb",
                                              "popup_Quize_text_3.csb"};

CSPopupQuizeText::CSPopupQuizeText(QuizeService* quiz)
    : BasePopupAnswer(textLayouts[static_cast<int>(quiz->getDifficulty())], quiz) {}

void CSPopupQuizeText::showChoice(int index, Node* place, const std::string& choice) {
    // The labels are named Text_01, Text_02 and so on. The layout with three choices is an exception: its third label
    // is also named Text_02.
    const bool isThirdOfThree = index == 2 && getDifficulty() == QuizeDifficulty::Middle;
    const int number = isThirdOfThree ? 2 : index + 1;
    need<Text>(place, "Text_0" + std::to_string(number))->setText(choice);
}
