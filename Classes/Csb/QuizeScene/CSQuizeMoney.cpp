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

// `money`: what the player has won by a quiz or a fortune slip.
void CSQuizeMoney::updateValue(int money) {
    constexpr float usualWidth = 248;
    for (const char* name : {"Text_01", "Text_02"})  // "Text_02" is the shadow of "Text_01"
        need<Text>(getCsb(), std::string("text_node/") + name)->setText("+" + PWUtils::StringUtil::commaFormat(money));
    getCsb()->setVisible(true);
    // The text is centred in its node. Moving the node keeps the text's left edge in place.
    const float extraWidth = need(getCsb(), "text_node/Text_01")->size().width - usualWidth;
    getCsb()->setX(_usualX + extraWidth / 2);
}
