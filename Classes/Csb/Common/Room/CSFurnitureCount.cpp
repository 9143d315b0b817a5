#include "Csb/Common/Room/CSFurnitureCount.h"
#include "engine/ui/Text.h"

using namespace engine;

static std::string shortened(int count) {
    if (count < 100000) return std::to_string(count);
    int rest = count % 10000;
    return std::to_string(count / 10000) + "万" + (rest ? std::to_string(rest) : "");
}

void CSFurnitureCount::setCount(int count) {
    constexpr float gap = 2, margin = 8;
    for (auto& part : getCsb()->children()) part->setVisible(count > 0);
    auto* number = need<Text>(getCsb(), "Text_01");
    number->setText(shortened(count));
    Node *times = need(getCsb(), "Text_X"), *plate = need(getCsb(), "plate");
    times->setX(number->boundingBox().x - gap);
    plate->setSize({plate->position().x - times->boundingBox().x + margin, plate->size().height});
}
