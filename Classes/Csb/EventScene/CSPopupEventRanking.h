#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

struct RankingEntry;

// One tab lists an event's top players, the other those around the player's own rank.
class CSPopupEventRanking : public BasePopup {
public:
    explicit CSPopupEventRanking(int eventId) : BasePopup("popup_eve_ranking.csb"), _eventId(eventId) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    enum class ListType { Top, Self };
    void onTapTab(ListType type);
    void setTab(ListType type);
    void showList(const std::vector<RankingEntry>& entries);

    int _eventId;
    ListType _type = ListType::Top;
    SimpleCsb* _tabs = nullptr;
    engine::ListView* _list = nullptr;
    engine::Node* _noAnswer = nullptr;  // says that the ranking service does not answer
};
