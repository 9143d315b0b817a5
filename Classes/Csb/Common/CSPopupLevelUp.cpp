#include "Csb/Common/CSPopupLevelUp.h"
#include "GameManager.h"
#include "Service/DungeonService.h"
#include "Service/EventService.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static EventService* events() { return GameManager::getInstance()->getEventSvc(); }
static DungeonService* dungeons() { return GameManager::getInstance()->getDungeonSvc(); }

CSPopupLevelUp::CSPopupLevelUp(int eventId)
    : CSPopupLevelUp(dungeons()->getPartyParameter(eventId, events()->prevEventItemCount),
                     dungeons()->getPartyParameter(eventId, events()->getPlayerEventInfo(eventId).item_count)) {}

CSPopupLevelUp::CSPopupLevelUp(const DungeonPartyParameterDTO& before, const DungeonPartyParameterDTO& after)
    : BasePopup("popup_dungeon_LEVEL_UP.csb"), _before(before), _after(after) {}

bool CSPopupLevelUp::init() {
    BasePopup::init();
    const DungeonParamEntity& colors = GameManager::getInstance()->getDungeonParam();
    fillRow("dungeon_LEVEL_text_all_01", "ELv.", colors.level_color, _before.level, _after.level);
    fillRow("dungeon_LEVEL_text_all_02", "ATK:", colors.atk_color, _before.atkBase, _after.atkBase);
    fillRow("dungeon_LEVEL_text_all_03", "HP:", colors.hp_color, _before.maxHpBase, _after.maxHpBase);
    events()->prevEventItemCount = 0;
    return true;
}

void CSPopupLevelUp::fillRow(const char* name, const char* caption, const std::string& colorText, std::int64_t before,
                             std::int64_t after) {
    constexpr int outline = 6;
    Color color = PWUtils::StringUtil::getColorFromString(colorText);
    Node* row = need(getCsb(), std::string("Goal_popup_BG/") + name);
    need<Text>(row, "caption")->setText(caption);
    need<Text>(row, "caption")->setTextColor(color);
    for (auto [value, number] : {std::pair{"before", before}, {"after", after}}) {
        auto* text = need<Text>(row, value);
        text->setText(std::to_string(number));
        text->setOutline(color, outline);
    }
    need(row, "dungeon_arrow")->setColor(color);
}

void CSPopupLevelUp::show(std::function<void()> shown) {
    SoundManager::getInstance()->playEffect("174173434989c744a52223f4276558dff0549299.png");
    BasePopup::show(std::move(shown));
}

void CSPopupLevelUp::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(onHidden); });
}
