#include "Csb/Common/Event/EventBannerListUtil.h"
#include "Csb/Common/Event/CSEventDayBanner.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/TapGuard.h"
#include "Service/Event/EventService.h"
#include "Service/Story/StoryListService.h"
#include "engine/base/Value.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"

using namespace engine;

static constexpr const char* layout = "event_banner_L.csb";

namespace EventBannerListUtil {

SimpleCsb* addEventBanner(ListView* list, const std::string& picture, std::function<void()> tapped) {
    auto* banner = make<SimpleCsb>(layout);
    need<Sprite>(banner->getCsb(), "banner_eve")->setPicture(picture);
    banner->setPosition({(list->size().width - banner->getSize().width) / 2, 0});

    auto* row = make<Panel>();
    row->setSize({list->size().width, banner->getSize().height});
    row->addChild(banner);
    onTapInList(row, std::move(tapped));
    list->append(row);
    return banner;
}

SimpleCsb* addEventBanner(ListView* list, const EventBaseEntity& event, std::function<void()> tapped) {
    const std::string picture = "banner_l/" + event.banner_image;
    if (!fileExists(picture)) return nullptr;
    SimpleCsb* banner = addEventBanner(list, picture, std::move(tapped));
    addPart<CSEventDayBanner>(banner, need(banner->getCsb(), "banner_eve/node_eve_Day_banner"), event);
    return banner;
}

void setEventBannerListForExchange(ListView* list) {
    for (const EventBaseEntity& event : events()->getEventInfoOnExchange())
        addEventBanner(list, event, [id = event.id] { dispatchEvent(GameEvent::moveToEventInfo, id); });
}

static void listStories(const GoalStoryPopupInfo& stories) { dispatchEvent(GameEvent::showPopupStoryList, stories); }

void setEventBannerListForStoryList(ListView* list) {
    const GoalStoryPopupInfo casinoStories = game()->getStoryListSvc()->getCasinoStoryInfoList();
    SimpleCsb* casino =
        addEventBanner(list, "banner_l/bnl_casino_001.png", [casinoStories] { listStories(casinoStories); });
    Node* periodLabel = need(casino->getCsb(), "banner_eve/node_eve_Day_banner");
    periodLabel->setVisible(false);  // only the banners of events show a period

    for (const GoalStoryPopupInfo& stories : game()->getStoryListSvc()->getEventStoryInfoList()) {
        const EventBaseEntity event = events()->getEventInfo(stories.eventId);
        const bool isKnownEvent = event.id != 0;
        if (isKnownEvent) addEventBanner(list, event, [stories] { listStories(stories); });
    }
}

}  // namespace EventBannerListUtil
