#include "Csb/Common/Shop/CSBonusItem.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "engine/ui/Text.h"

using namespace engine;

// A row in the list of extra rewards that a gacha's draw or a defeated boss has brought.
bool CSBonusItem::init() {
    BaseCsb::init();
    auto* name = need<Text>(getCsb(), "Text_01");
    auto* reason = need<Text>(getCsb(), "Text_02");
    auto* picture = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    name->setText(_reward.displayName);
    reason->setText(_reward.text);
    picture->setReward(_reward);
    return true;
}
