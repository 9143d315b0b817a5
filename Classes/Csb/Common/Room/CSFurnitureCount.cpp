#include "Csb/Common/Room/CSFurnitureCount.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static std::string shortened(int count) {
    if (count < 100000) return std::to_string(count);
    int rest = count % 10000;
    return std::to_string(count / 10000) + "万" + (rest ? std::to_string(rest) : "");
}

void CSFurnitureCount::setCount(int count) {
    for (auto& part : getCsb()->children()) part->setVisible(count > 0);
    write(shortened(count));
}

void CSFurnitureCount::setMoney(int yen) {
    need<Text>(getCsb(), "Text_X")->setText("");
    write(PWUtils::StringUtil::commaFormat(yen) + "円");
}

void CSFurnitureCount::write(const std::string& text) {
    constexpr float gap = 2;
    auto* number = need<Text>(getCsb(), "Text_01");
    number->setText(text);
    Node* times = need(getCsb(), "Text_X");
    times->setX(number->boundingBox().x - gap);
    stretchPlate(need(getCsb(), "plate"), times);
}

void stretchPlate(Node* plate, const Node* first) {
    constexpr float margin = 8;
    plate->setSize({plate->position().x - first->boundingBox().x + margin, plate->size().height});
}
