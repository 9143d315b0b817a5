#pragma once
#include "DataModel/Event/PlayerEventEntity.h"
#include "Element/Sugoroku/SugorokuMap.h"

// An event's board. The party's position is stored with the progress in the event.
class EventSugorokuMap : public SugorokuMap {
public:
    static constexpr int eventArea = 11;  // the boards of all events share it

    explicit EventSugorokuMap(int eventId);
    IntVec2 getCaravanPos() const override;
    CaravanDirection getCaravanDir() const override;
    void saveCaravanInfo(IntVec2 position, CaravanDirection direction) override;
    std::vector<CaravanArrowInfo> getArrows() const override;  // leaves out the way back

protected:
    EventSugorokuMap(int eventId, std::string tmxFile, BoardDesign design);
    void setStartPos() override;
    std::optional<int> getTotalSteps() const override { return {}; }
    int eventId() const { return _eventId; }
    PlayerEventEntity& progress() const;

private:
    int _eventId;
};
