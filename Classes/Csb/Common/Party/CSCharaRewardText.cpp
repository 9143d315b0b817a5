#include "Csb/Common/Party/CSCharaRewardText.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// Even yellow letters must be readable on a light window.
static Color darkened(Color color) {
    auto darken = [](int channel) { return static_cast<std::uint8_t>(channel * 3 / 4); };
    return {darken(color.r), darken(color.g), darken(color.b)};
}

// The description grows downwards, so all but the separator moves up.
static void makeRowHigher(CSCharaRewardText* row, float growth) {
    Node* content = row->getCsb();
    content->setY(growth);
    if (Node* lineAtBottom = find(content, "line")) lineAtBottom->setY(lineAtBottom->position().y - growth);
    if (Node* plate = find(content, "//ground")) plate->setSize({plate->size().width, plate->size().height + growth});
    row->setSize({row->getSize().width, row->getSize().height + growth});
}

static void setTextColor(const CSCharaRewardText* row, Color color) {
    for (const char* name : {"Text_Lv", "Text_01", "Text_02"}) need<Text>(row->getCsb(), name)->setTextColor(color);
}

// A row in two lists: all rewards of a character, and those that a trip has brought.
bool CSCharaRewardText::init() {
    BaseCsb::init();
    auto* level = need<Text>(getCsb(), "Text_01");
    auto* description = need<Text>(getCsb(), "Text_02");
    level->setText(PWUtils::StringUtil::padded(_reward.level, 3));
    const float heightOfOneLine = description->size().height;
    description->setText(":" + _reward.text);
    makeRowHigher(this, std::max(0.f, description->size().height - heightOfOneLine));
    setTextColor(this, darkened(colorsOf(charaOf(_reward.chara_id)).strong));
    return true;
}

void CSCharaRewardText::setEarned(bool isEarned) {
    constexpr const char *withPlate = "01", *withoutPlate = "02";
    const CharaColors colors = colorsOf(charaOf(_reward.chara_id));
    if (isEarned) {
        playAnimation(withPlate);
        need(getCsb(), "shade")->setColor(colors.dark);
        setTextColor(this, colors.light);
    } else {
        playAnimation(withoutPlate);
        setTextColor(this, darkened(colors.strong));
    }
}
