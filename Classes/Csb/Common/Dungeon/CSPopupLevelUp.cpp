#include "Csb/Common/Dungeon/CSPopupLevelUp.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace {

struct Row {
    Node* node;
    Text *caption, *before, *after;
};

Row findLevelRow(Node* node) {
    return {.node = node,
            .caption = need<Text>(node, "dungeon_LEVEL_text_02/Text_ELv"),
            .before = need<Text>(node, "dungeon_LEVEL_text_02/Text_01"),
            .after = need<Text>(node, "dungeon_LEVEL_text_01/Text_01")};
}

Row findStrengthRow(Node* node) {
    return {.node = node,
            .caption = need<Text>(node, "dungeon_LEVEL_text_03/Text_ATK_HP"),
            .before = need<Text>(node, "dungeon_LEVEL_text_03/Text_01"),
            .after = need<Text>(node, "dungeon_LEVEL_text_01/Text_01")};
}

// If the number before the arrow is short, moves it close to the arrow. Then centres the row.
void alignRow(const Row& row) {
    constexpr float columnWidth = 201;
    const float unusedWidth = columnWidth - row.before->size().width;
    for (Text* text : {row.caption, row.before}) text->setX(text->position().x + unusedWidth);
    row.node->setX(row.node->position().x - (row.after->size().width - row.before->size().width) / 2);
}

void fillRow(const Row& row, const char* caption, const std::string& colorText, std::int64_t before,
             std::int64_t after) {
    const Color color = PWUtils::StringUtil::getColorFromString(colorText);
    row.caption->setText(caption);
    row.caption->setTextColor(color);
    row.before->setText(std::to_string(before));
    row.after->setText(std::to_string(after));
    for (Text* number : {row.before, row.after}) number->setOutline(color, number->outlineWidth());
    for (auto& arrow : need(row.node, "dungeon_arrow")->children()) arrow->setColor(color);
    alignRow(row);
}

}  // namespace

// Event items are the party's experience. `prev_item_count`: how many there were when the party's level was last shown.
CSPopupLevelUp::CSPopupLevelUp(int eventId)
    : CSPopupLevelUp(dungeon()->getPartyParameter(eventId, events()->getProgress(eventId).prev_item_count.value_or(0)),
                     dungeon()->getPartyParameter(eventId, events()->getProgress(eventId).item_count)) {
    events()->getProgress(eventId).prev_item_count.reset();
}

CSPopupLevelUp::CSPopupLevelUp(const DungeonPartyParameterDTO& before, const DungeonPartyParameterDTO& after)
    : BasePopup("popup_dungeon_LEVEL_UP.csb"), _before(before), _after(after) {}

// The party has reached a new level in an event's dungeon. The popup compares its strength before and after.
bool CSPopupLevelUp::init() {
    BasePopup::init();
    const DungeonParamEntity& colors = game()->getDungeonParam();
    Node* window = need(getCsb(), "Goal_popup_BG");
    const Row level = findLevelRow(need(window, "dungeon_LEVEL_text_all_01"));
    const Row attack = findStrengthRow(need(window, "dungeon_LEVEL_text_all_02"));
    const Row health = findStrengthRow(need(window, "dungeon_LEVEL_text_all_03"));
    fillRow(level, "ELv.", colors.level_color, _before.level, _after.level);
    fillRow(attack, "ATK:", colors.atk_color, _before.atkBase, _after.atkBase);
    fillRow(health, "HP:", colors.hp_color, _before.maxHpBase, _after.maxHpBase);
    addButton("//btn_close", [this] { hide(onHidden); });
    return true;
}

void CSPopupLevelUp::show(std::function<void()> shown) {
    sounds()->playEffect(Sound::levelUp);
    BasePopup::show(std::move(shown));
}
