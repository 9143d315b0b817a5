#include "Csb/Common/Room/CSFurnitureCount.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSFurnitureCount::init() {
    BaseCsb::init();
    _left = getCsb()->position().x;
    _timesLeft = need(getCsb(), "Text_X")->position().x;
    _numberLeft = need(getCsb(), "Text_01")->position().x;
    return true;
}

static std::string shortened(int count) {
    if (count < 100000) return std::to_string(count);
    int rest = count % 10000;
    return std::to_string(count / 10000) + "万" + (rest ? std::to_string(rest) : "");
}

void CSFurnitureCount::setCount(int count) {
    constexpr float digitWidth = 22, roomForNumber = 50;
    auto *times = need<Text>(getCsb(), "Text_X"), *number = need<Text>(getCsb(), "Text_01");
    times->setVisible(count > 0);
    number->setVisible(count > 0);
    number->setText(shortened(count));

    int extraDigits = count < 100 || count > 99999 ? 0 : static_cast<int>(std::to_string(count).size()) - 2;
    float shift = static_cast<float>(extraDigits) * digitWidth;
    times->setX(_timesLeft - shift);
    number->setX(_numberLeft - shift);
    getCsb()->setX(count > 99999 ? _left - (number->size().width - roomForNumber) : _left);
}
