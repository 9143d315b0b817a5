#include "Csb/Common/Party/CSCharaRewardText.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr const char* texts[] = {"Text_Lv", "Text_01", "Text_02"};

// Returns a darker colour, so that even yellow letters can be read on a light window.
static Color darkened(Color color) {
    auto darken = [](int channel) { return static_cast<std::uint8_t>(channel * 3 / 4); };
    return {darken(color.r), darken(color.g), darken(color.b)};
}

// Makes the row higher, so that a description of several lines fits. The description grows downwards, so everything in
// the row moves up by the same height. Only the line at the lower edge stays.
static void makeRowHigher(CSCharaRewardText* row, float growth) {
    Node* content = row->getCsb();
    content->setY(growth);
    if (Node* lineAtBottom = find(content, "line")) lineAtBottom->setY(lineAtBottom->position().y - growth);
    if (Node* plate = find(content, "//ground")) plate->setSize({plate->size().width, plate->size().height + growth});
    row->setSize({row->getSize().width, row->getSize().height + growth});
}

// Describes the reward for one level, in dark letters.
bool CSCharaRewardText::init() {
    BaseCsb::init();
    auto* level = need<Text>(getCsb(), "Text_01");
    auto* description = need<Text>(getCsb(), "Text_02");
    level->setText(PWUtils::StringUtil::padded(_reward.level, 3));
    const float heightOfOneLine = description->size().height;
    description->setText(":" + _reward.text);
    makeRowHigher(this, std::max(0.f, description->size().height - heightOfOneLine));  // for longer descriptions
    const Color color = darkened(colorsOf(charaOf(_reward.chara_id)).bar);
    for (const char* name : texts) need<Text>(getCsb(), name)->setTextColor(color);
    return true;
}

// Shows whether the traveller has earned the reward: an earned one has light letters on a dark plate.
void CSCharaRewardText::setEarned(bool isEarned) {
    constexpr const char *earned = "01", *notYetEarned = "02";  // names of animations in the layout
    playAnimation(isEarned ? earned : notYetEarned);
    const CharaColors colors = colorsOf(charaOf(_reward.chara_id));
    need(getCsb(), "shade")->setColor(colors.ground);
    const Color textColor = isEarned ? colors.background : darkened(colors.bar);
    for (const char* name : texts) need<Text>(getCsb(), name)->setTextColor(textColor);
}
