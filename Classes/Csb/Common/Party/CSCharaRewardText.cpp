#include "Csb/Common/Party/CSCharaRewardText.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr const char* texts[] = {"Text_Lv", "Text_01", "Text_02"};

// A traveller's colour, darkened so that even yellow is readable on a light window.
static Color onPaper(Color colour) {
    auto darken = [](int part) { return static_cast<std::uint8_t>(part * 3 / 4); };
    return {darken(colour.r), darken(colour.g), darken(colour.b)};
}

bool CSCharaRewardText::init() {
    BaseCsb::init();
    need<Text>(getCsb(), "Text_01")->setText(PWUtils::StringUtil::padded(_reward.level, 3));
    auto* text = need<Text>(getCsb(), "Text_02");
    float oneLine = text->size().height;
    text->setText(":" + _reward.text);
    float extra = std::max(0.f, text->size().height - oneLine);
    getCsb()->setY(extra);
    if (Node* line = find(getCsb(), "line")) line->setY(line->position().y - extra);
    if (Node* ground = find(getCsb(), "//ground")) ground->setSize({ground->size().width, ground->size().height + extra});
    setSize({getSize().width, getSize().height + extra});
    const Color colour = onPaper(colorsOf(charaOf(_reward.chara_id)).bar);
    for (const char* name : texts) need<Text>(getCsb(), name)->setTextColor(colour);
    return true;
}

void CSCharaRewardText::setReached(bool reached) {
    playAnimation(reached ? "01" : "02");
    auto colours = colorsOf(charaOf(_reward.chara_id));
    need(getCsb(), "shade")->setColor(colours.ground);
    const Color colour = reached ? colours.background : onPaper(colours.bar);
    for (const char* name : texts) need<Text>(getCsb(), name)->setTextColor(colour);
}
