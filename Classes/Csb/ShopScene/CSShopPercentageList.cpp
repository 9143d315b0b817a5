#include "Csb/ShopScene/CSShopPercentageList.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// Writes one decimal, or as many as it takes for a rare item not to read "0.0%".
static std::string formatChance(float percent) {
    int decimals = 1;
    float lastDigit = percent * 10;
    while (lastDigit > 0 && lastDigit < 0.5f) {  // it would be rounded to 0
        lastDigit *= 10;
        ++decimals;
    }
    return PWUtils::StringUtil::format("%.*f%%", decimals, percent);
}

bool CSShopPercentageList::init() {
    BaseCsb::init();
    auto* panel = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    panel->setDTO(_item);
    panel->onSelect = [this](const MakeOverItemDTO& item) { onSelect(item); };

    const CommonMakeOverItemEntity& thing = _item.getCommonMakeOverItemEntity();
    need<Text>(getCsb(), "Text_01")->setText(thing.name);
    need<Text>(getCsb(), "Text_02")->setText(formatChance(_item.percent));
    need<Text>(getCsb(), "Text_03")->setText(events()->getEventFactorComment(_item.type, thing.id, thing.comment));
    return true;
}
