#include "Scene/Event/WayToEvent.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"

static SceneStackInfo throughFirstStory(int eventId, SceneStackInfo way) {
    events()->moveToEventStoryIfNeed(
        eventId, way.type, [&way] { way = SceneStackInfo(SceneType::Story); }, [] {});
    return way;
}

SceneStackInfo WayToEvent::board() {
    return throughFirstStory(events()->getOpenEventId(),
                             SceneStackInfo(SceneType::EventSugoroku, TransitionPW::Type::Cut));
}

SceneStackInfo WayToEvent::page(int eventId, TransitionPW::Type transition) {
    return throughFirstStory(eventId, SceneStackInfo(SceneType::EventInfo, transition, eventId));
}
