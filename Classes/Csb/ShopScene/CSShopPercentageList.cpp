#include "Csb/ShopScene/CSShopPercentageList.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// One decimal, as in "2.5%", or more for a very small chance.
static std::string formatChance(float percent) {
    int decimals = 1;
    float unitsOfLastDecimal = percent * 10;
    while (unitsOfLastDecimal > 0 && unitsOfLastDecimal < 0.5f) {  // else the chance would read "0.0%"
        unitsOfLastDecimal *= 10;
        ++decimals;
    }
    return PWUtils::StringUtil::format("%.*f%%", decimals, percent);
}

bool CSShopPercentageList::init() {
    BaseCsb::init();
    auto* panel = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    panel->setDTO(_item);
    panel->onSelect = [this](const MakeOverItemDTO& item) { onSelect(item); };

    const CommonMakeOverItemEntity& details = _item.getCommonMakeOverItemEntity();
    need<Text>(getCsb(), "Text_01")->setText(details.name);
    need<Text>(getCsb(), "Text_02")->setText(formatChance(_item.percent));
    // The item's description, and the bonus that the item brings in an event.
    need<Text>(getCsb(), "Text_03")->setText(events()->getEventFactorComment(_item.type, details.id, details.comment));
    return true;
}
