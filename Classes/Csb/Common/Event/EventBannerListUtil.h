#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

struct EventBaseEntity;

namespace EventBannerListUtil {

// For each event whose items can still be exchanged. A tap sends GameEvent::moveToEventInfo.
void setEventBannerListForExchange(engine::ListView* list);
// For the stories of the casino and of each event. A tap sends GameEvent::showPopupStoryList.
void setEventBannerListForStoryList(engine::ListView* list);

// Null if this version of the app lacks the event's banner picture.
SimpleCsb* addEventBanner(engine::ListView* list, const std::string& picture, std::function<void()> tapped);
SimpleCsb* addEventBanner(engine::ListView* list, const EventBaseEntity& event, std::function<void()> tapped);

}  // namespace EventBannerListUtil
