#include "Csb/ShopScene/CSGachaItemList.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Utils/TimeUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static std::string timeInJapan(std::int64_t time) {
    std::tm clock = PWUtils::TimeUtil::jstTime(time);
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S", &clock)};
}

bool CSGachaItemList::init() {
    BaseCsb::init();
    auto* panel = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    panel->setDTO(_draw.item);
    panel->setTouchEnabled(false);
    need<Text>(getCsb(), "Text_01")->setText(_draw.item.getCommonMakeOverItemEntity().name);
    writeSource();
    need<Text>(getCsb(), "Text_03")->setText(timeInJapan(_draw.history.created_at));
    return true;
}

void CSGachaItemList::writeSource() {
    constexpr float stepDrop = 20;
    auto* source = need<Text>(getCsb(), "Text_02");
    switch (_draw.history.gacha_type) {
    case PlayerGachaItemHistoryEntity::Ten: return source->setText("10連");
    case PlayerGachaItemHistoryEntity::Step:
        source->setY(source->position().y - stepDrop);
        return source->setText("\nSTEP" + std::to_string(_draw.history.step_phase));
    default: return source->setText(_draw.gachaName);
    }
}
