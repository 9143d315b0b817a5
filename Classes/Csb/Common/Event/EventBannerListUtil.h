#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

struct EventBaseEntity;

// Fills a list with the large banners of events. A tap on a banner only sends a GameEvent, and the screen decides where
// the tap leads.
namespace EventBannerListUtil {

// Adds a banner for each event whose items can still be exchanged. A tap sends GameEvent::moveToEventInfo with the
// event's id.
void setEventBannerListForExchange(engine::ListView* list);
// Adds a banner for the casino's stories, and one for the stories of each event. A tap sends
// GameEvent::showPopupStoryList with these stories, as a GoalStoryPopupInfo.
void setEventBannerListForStoryList(engine::ListView* list);

// Null if this version of the app lacks the event's banner picture.
SimpleCsb* addEventBanner(engine::ListView* list, const std::string& picture, std::function<void()> tapped);
SimpleCsb* addEventBanner(engine::ListView* list, const EventBaseEntity& event, std::function<void()> tapped);

}  // namespace EventBannerListUtil
