#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

struct EventBaseEntity;

namespace EventBannerListUtil {

// Adds a banner for each event whose items can still be exchanged. A tap sends GameEvent::moveToEventInfo.
void setEventBannerListForExchange(engine::ListView* list);
// Adds a banner for the casino's stories, and one for each event's stories. A tap sends GameEvent::showPopupStoryList.
void setEventBannerListForStoryList(engine::ListView* list);

// Null if this version of the app lacks the event's banner picture.
SimpleCsb* addEventBanner(engine::ListView* list, const std::string& picture, std::function<void()> tapped);
SimpleCsb* addEventBanner(engine::ListView* list, const EventBaseEntity& event, std::function<void()> tapped);

}  // namespace EventBannerListUtil
