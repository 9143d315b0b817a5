#pragma once
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

struct EventBaseEntity;

// Fills a list with the large banners of events. A tap only sends a GameEvent; the screen decides where that leads.
namespace EventBannerListUtil {

// Events whose items can still be exchanged. A tap sends GameEvent::moveToEventInfo with the event's id.
void setEventBannerListForExchange(engine::ListView* list);
// The casino's stories, and those of each event. A tap sends GameEvent::showPopupStoryList with the stories, a
// GoalStoryPopupInfo.
void setEventBannerListForStoryList(engine::ListView* list);

// Appends one banner. A drag that scrolls the list does not count as a tap. Returns null for an event whose banner this
// version of the app lacks.
SimpleCsb* addEventBanner(engine::ListView* list, const std::string& picture, std::function<void()> tapped);
SimpleCsb* addEventBanner(engine::ListView* list, const EventBaseEntity& event, std::function<void()> tapped);

}  // namespace EventBannerListUtil
