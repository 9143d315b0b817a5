#include "Csb/Common/Party/CSCharaRewardText.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr const char* texts[] = {"Text_Lv", "Text_01", "Text_02"};

// Makes even yellow letters readable on a light window.
static Color darkened(Color color) {
    auto darken = [](int channel) { return static_cast<std::uint8_t>(channel * 3 / 4); };
    return {darken(color.r), darken(color.g), darken(color.b)};
}

bool CSCharaRewardText::init() {
    BaseCsb::init();
    auto* level = need<Text>(getCsb(), "Text_01");
    auto* description = need<Text>(getCsb(), "Text_02");
    level->setText(PWUtils::StringUtil::padded(_reward.level, 3));
    const float heightOfOneLine = description->size().height;
    description->setText(":" + _reward.text);

    // A long text grows downwards. So the row becomes higher, and everything in it moves up, except for the line below.
    const float growth = std::max(0.f, description->size().height - heightOfOneLine);
    getCsb()->setY(growth);
    if (Node* line = find(getCsb(), "line")) line->setY(line->position().y - growth);
    if (Node* ground = find(getCsb(), "//ground"))
        ground->setSize({ground->size().width, ground->size().height + growth});
    setSize({getSize().width, getSize().height + growth});

    const Color color = darkened(colorsOf(charaOf(_reward.chara_id)).bar);
    for (const char* name : texts) need<Text>(getCsb(), name)->setTextColor(color);
    return true;
}

// A reward that the traveller has earned is shown on a plate in the traveller's colour.
void CSCharaRewardText::setEarned(bool isEarned) {
    constexpr const char *earned = "01", *notYetEarned = "02";  // the layout's animations
    playAnimation(isEarned ? earned : notYetEarned);
    const CharaColors colors = colorsOf(charaOf(_reward.chara_id));
    need(getCsb(), "shade")->setColor(colors.ground);
    const Color textColor = isEarned ? colors.background : darkened(colors.bar);
    for (const char* name : texts) need<Text>(getCsb(), name)->setTextColor(textColor);
}
