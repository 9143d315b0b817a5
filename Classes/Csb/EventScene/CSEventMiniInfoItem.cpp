#include "Csb/EventScene/CSEventMiniInfoItem.h"
#include "Csb/EventScene/CSEventRanking.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSEventMiniInfoItem::init() {
    BaseCsb::init();
    const PlayerEventEntity& progress = events()->getProgress(_eventId);
    showEventItem(getCsb(), _eventId);
    auto* itemCount = need<Text>(getCsb(), "node_eve_rank_item/Text_01");
    itemCount->setText(PWUtils::StringUtil::commaFormat(progress.item_count));
    updateUserName(progress.user_name);
    addButton("//btn_rename", [] { dispatchEvent(GameEvent::showPopupRename); });
    loopAnimation("wait");
    return true;
}

void CSEventMiniInfoItem::updateUserName(const std::string& name) { need<Text>(getCsb(), "Text_01")->setText(name); }
