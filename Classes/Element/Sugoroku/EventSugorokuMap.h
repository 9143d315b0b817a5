#pragma once
#include "DataModel/Event/PlayerEventEntity.h"
#include "Element/Sugoroku/SugorokuMap.h"

// The board of an event. The party's place on it belongs to the player's progress in the event.
class EventSugorokuMap : public SugorokuMap {
public:
    explicit EventSugorokuMap(int eventId);
    IntVec2 getCaravanPos() const override;
    CaravanDirection getCaravanDir() const override;
    void saveCaravanInfo(IntVec2 position, CaravanDirection direction) override;
    std::vector<CaravanArrowInfo> getArrows() const override;  // never offers the way back

protected:
    EventSugorokuMap(int eventId, std::string tmxFile, BoardDesign design);
    void setStartPos() override;
    std::optional<int> getStepsOfTrip() const override { return {}; }
    int eventId() const { return _eventId; }
    PlayerEventEntity& progress() const;

private:
    int _eventId;
};
