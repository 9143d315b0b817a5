#pragma once
#include "Csb/EventScene/CSEventRanking.h"
#include "Module/UI/SimpleCsb.h"

// The first row of an event's pages: the player's plate, and below it the tabs for the two lists.
class CSEventInfoRankCommonRow : public BaseCsb {
public:
    explicit CSEventInfoRankCommonRow(int eventId) : BaseCsb("eve_list_8.csb"), _eventId(eventId) {}
    bool init() override;
    std::function<void()> onTapItemTab, onTapRankTab;
    void setItemTab() { setTab(true); }
    void setRankTab() { setTab(false); }
    CSEventRanking* getRanking() const { return _ranking; }

protected:
    virtual CSEventRanking* initRankingUI(engine::Node* place);
    int getEventId() const { return _eventId; }

private:
    void setTab(bool isItemTab);

    int _eventId;
    CSEventRanking* _ranking = nullptr;
    SimpleCsb *_itemTab = nullptr, *_rankTab = nullptr;
};
