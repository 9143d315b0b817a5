#include "Csb/Common/Room/CSFurnitureCount.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// From 100,000 on, the text uses the unit 万 (ten thousand): 120,500 is "12万500".
static std::string formatCount(int count) {
    constexpr int man = 10000;
    if (count < 10 * man) return std::to_string(count);
    const int rest = count % man;
    return std::to_string(count / man) + "万" + (rest != 0 ? std::to_string(rest) : "");
}

void CSFurnitureCount::setCount(int count) {
    for (auto& part : getCsb()->children()) part->setVisible(count > 0);
    setText(formatCount(count));
}

void CSFurnitureCount::setMoney(int yen) {
    need<Text>(getCsb(), "Text_X")->setText("");  // no "x" before money
    setText(PWUtils::StringUtil::commaFormat(yen) + "円");
}

void CSFurnitureCount::setText(const std::string& text) {
    constexpr float gap = 2;
    auto* number = need<Text>(getCsb(), "Text_01");
    number->setText(text);
    Node* timesSign = need(getCsb(), "Text_X");
    // The number's right end stays in place, so the sign moves to the left when the number becomes longer.
    timesSign->setX(number->boundingBox().x - gap);
    stretchPlate(need(getCsb(), "plate"), timesSign);
}

void stretchPlate(Node* plate, const Node* leftmostText) {
    constexpr float margin = 8;
    const float rightEnd = plate->position().x, leftEnd = leftmostText->boundingBox().x;
    plate->setSize({rightEnd - leftEnd + margin, plate->size().height});
}
