#include "Csb/ShopScene/CSGachaItemList.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static std::string formatTimeInJapan(std::int64_t time) {
    const std::tm clock = PWUtils::TimeUtil::jstTime(time);
    char text[32];
    std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &clock);
    return text;
}

// One of the items in the list of the player's latest draws: its picture and name, and how and when it was drawn.
bool CSGachaItemList::init() {
    BaseCsb::init();
    auto* panel = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    panel->setDTO(_draw.item);
    panel->setTouchEnabled(false);
    auto* name = need<Text>(getCsb(), "Text_01");
    auto* time = need<Text>(getCsb(), "Text_03");
    name->setText(_draw.item.getCommonMakeOverItemEntity().name);
    showDrawType();
    time->setText(formatTimeInJapan(_draw.history.created_at));
    return true;
}

// Says in the list of drawn items where this one comes from: "10連" means ten draws at once, "STEP2" the second step of
// a step-up gacha. For single draws, names the gacha.
void CSGachaItemList::showDrawType() {
    constexpr float lowering = 20;
    auto* text = need<Text>(getCsb(), "Text_02");
    switch (_draw.history.gacha_type) {
    case PlayerGachaItemHistoryEntity::Ten: text->setText("10連"); break;
    case PlayerGachaItemHistoryEntity::Step:
        // The line break could be left out: it adds an empty line on top, but the text is placed by its lower edge.
        text->setText("\nSTEP" + std::to_string(_draw.history.step_phase));
        text->setY(text->position().y - lowering);  // a step stands a little lower than the other texts
        break;
    default: text->setText(_draw.gachaName);
    }
}
