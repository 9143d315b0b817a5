#include "Element/Sugoroku/EventSugorokuMap.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Utils/StringUtil.h"

using namespace PWUtils::StringUtil;

static std::string tmxFileOf(int eventId) {
    std::string event = "e" + padded(eventId, 3);
    return event + "/tmx/" + event + "_v2.tmx";
}

EventSugorokuMap::EventSugorokuMap(int eventId, std::string tmxFile, BoardDesign design)
    : SugorokuMap(eventArea, std::move(tmxFile), std::move(design)), _eventId(eventId) {}

EventSugorokuMap::EventSugorokuMap(int eventId)
    : EventSugorokuMap(eventId, tmxFileOf(eventId), BoardDesign::ofEvent(eventId)) {}

PlayerEventEntity& EventSugorokuMap::progress() const { return events()->getProgress(_eventId); }

void EventSugorokuMap::setStartPos() {
    EventBaseEntity event = events()->getEventInfo(_eventId);
    saveCaravanInfo(getIntPosFromString(event.start_pos), Road::directionOf(event.start_caravan_direction));
    if (getCurrSquareGID() == GimmickGID::None) SugorokuMap::setStartPos();
}

IntVec2 EventSugorokuMap::getCaravanPos() const { return sugoroku()->getEventCaravanPos(_eventId); }
CaravanDirection EventSugorokuMap::getCaravanDir() const { return sugoroku()->getEventCaravanDir(_eventId); }

void EventSugorokuMap::saveCaravanInfo(IntVec2 position, CaravanDirection direction) {
    sugoroku()->saveEventCaravanInfo(_eventId, position, direction);
}

std::vector<CaravanArrowInfo> EventSugorokuMap::getArrows() const {
    auto arrows = SugorokuMap::getArrows();
    std::erase_if(arrows, [](auto& arrow) { return arrow.choice == Indication::Back; });
    return arrows;
}
