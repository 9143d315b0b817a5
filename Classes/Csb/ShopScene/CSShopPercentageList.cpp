#include "Csb/ShopScene/CSShopPercentageList.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// With one decimal, and with more for what is so rare that it would seem never to come.
static std::string chanceText(float percent) {
    int decimals = 1;
    for (float last = percent * 10; last > 0 && last < 0.5f; last *= 10) ++decimals;
    return PWUtils::StringUtil::format("%.*f%%", decimals, percent);
}

bool CSShopPercentageList::init() {
    BaseCsb::init();
    auto* panel = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    panel->setDTO(_item);
    panel->onSelect = [this](const MakeOverItemDTO& item) { onSelect(item); };

    const CommonMakeOverItemEntity& thing = _item.getCommonMakeOverItemEntity();
    need<Text>(getCsb(), "Text_01")->setText(thing.name);
    need<Text>(getCsb(), "Text_02")->setText(chanceText(_item.percent));
    need<Text>(getCsb(), "Text_03")->setText(events()->getEventFactorComment(_item.type, thing.id, thing.comment));
    return true;
}
