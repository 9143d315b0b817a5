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
    Node* all;
    Text *caption, *before;
};

Row levelRow(Node* row) {
    return {row, need<Text>(row, "dungeon_LEVEL_text_02/Text_ELv"), need<Text>(row, "dungeon_LEVEL_text_02/Text_01")};
}

Row strengthRow(Node* row) {
    return {row, need<Text>(row, "dungeon_LEVEL_text_03/Text_ATK_HP"),
            need<Text>(row, "dungeon_LEVEL_text_03/Text_01")};
}

// The old number ends at the arrow, and the row stays in the middle of the window however long its numbers are.
void align(const Row& row, const Text* after) {
    constexpr float column = 201;
    float unused = column - row.before->size().width;
    for (Text* text : {row.caption, row.before}) text->setX(text->position().x + unused);
    row.all->setX(row.all->position().x - (after->size().width - row.before->size().width) / 2);
}

void fill(const Row& row, const char* caption, const std::string& colorText, std::int64_t before, std::int64_t after) {
    Color color = PWUtils::StringUtil::getColorFromString(colorText);
    row.caption->setText(caption);
    row.caption->setTextColor(color);
    for (auto& arrow : need(row.all, "dungeon_arrow")->children()) arrow->setColor(color);
    auto* grown = need<Text>(row.all, "dungeon_LEVEL_text_01/Text_01");
    for (auto [text, number] : {std::pair{row.before, before}, {grown, after}}) {
        text->setText(std::to_string(number));
        text->setOutline(color, text->outlineWidth());
    }
    align(row, grown);
}

}  // namespace

CSPopupLevelUp::CSPopupLevelUp(int eventId)
    : CSPopupLevelUp(dungeon()->getPartyParameter(eventId, events()->getProgress(eventId).prev_item_count.value_or(0)),
                     dungeon()->getPartyParameter(eventId, events()->getProgress(eventId).item_count)) {
    events()->getProgress(eventId).prev_item_count.reset();
}

CSPopupLevelUp::CSPopupLevelUp(const DungeonPartyParameterDTO& before, const DungeonPartyParameterDTO& after)
    : BasePopup("popup_dungeon_LEVEL_UP.csb"), _before(before), _after(after) {}

bool CSPopupLevelUp::init() {
    BasePopup::init();
    const DungeonParamEntity& colors = game()->getDungeonParam();
    Node* window = need(getCsb(), "Goal_popup_BG");
    fill(levelRow(need(window, "dungeon_LEVEL_text_all_01")), "ELv.", colors.level_color, _before.level, _after.level);
    fill(strengthRow(need(window, "dungeon_LEVEL_text_all_02")), "ATK:", colors.atk_color, _before.atkBase,
         _after.atkBase);
    fill(strengthRow(need(window, "dungeon_LEVEL_text_all_03")), "HP:", colors.hp_color, _before.maxHpBase,
         _after.maxHpBase);
    addButton("//btn_close", [this] { hide(onHidden); });
    return true;
}

void CSPopupLevelUp::show(std::function<void()> shown) {
    sounds()->playEffect(Sound::levelUp);
    BasePopup::show(std::move(shown));
}
