#include "Csb/QuizeScene/CSQuizeMoney.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSQuizeMoney::init() {
    BaseCsb::init();
    _usualX = getCsb()->position().x;
    getCsb()->setVisible(false);
    return true;
}

// Shows how much money the player has won, such as "+1,500".
void CSQuizeMoney::updateValue(int money) {
    constexpr float usualWidth = 248;
    for (const char* name : {"Text_01", "Text_02"})
        need<Text>(getCsb(), std::string("text_node/") + name)->setText("+" + PWUtils::StringUtil::commaFormat(money));
    getCsb()->setVisible(true);
    // The text is centred, and grows on both sides. Moves it to the right, so that its left edge stays where it is.
    const float extraWidth = need(getCsb(), "text_node/Text_01")->size().width - usualWidth;
    getCsb()->setX(_usualX + extraWidth / 2);
}
