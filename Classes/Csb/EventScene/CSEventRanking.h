#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Event/EventService.h"

// The player's plate in an event: name, place and score in the ranking, and how many more items the furniture in the
// rooms brings. Once the event is over it tells what the place has earned.
class CSEventRanking : public BaseCsb {
public:
    CSEventRanking(int eventId, engine::Node* drawn) : CSEventRanking(eventId, "eve_ranking.csb", drawn) {}
    bool init() override;
    void updateRank();  // asks the ranking service
    void updateUserName(const std::string& name);
    // Writes on such a plate what the event's items are, and how many more of them the rooms bring.
    static void describeItems(engine::Node* plate, int eventId);

protected:
    CSEventRanking(int eventId, std::string layout, engine::Node* drawn = nullptr)
        : BaseCsb(std::move(layout), drawn), _eventId(eventId) {}
    virtual void updateParameter();
    int getEventId() const { return _eventId; }

private:
    void showRank(const EventService::RankingList& place);
    void showResult();

    int _eventId;
};
