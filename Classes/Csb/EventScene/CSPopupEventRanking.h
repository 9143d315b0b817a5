#pragma once
#include "Module/UI/BasePopup.h"
#include "Service/EventService.h"

// The ranking of an event: the best, or the player's neighbours.
class CSPopupEventRanking : public BasePopup {
public:
    explicit CSPopupEventRanking(int eventId) : BasePopup("popup_eve_ranking.csb"), _eventId(eventId) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    enum class ListType { Top, Self };
    void setTab(ListType type);
    void showList(const std::vector<EventService::RankingList>& places);

    int _eventId;
    ListType _type = ListType::Top;
    SimpleCsb* _tabs = nullptr;
};
