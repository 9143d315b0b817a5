#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/SimpleCsb.h"
#include "engine/ui/ListView.h"

struct RankingList;

// The popup with an event's ranking: the top players on one tab, the ranks next to the player's own on the other.
class CSPopupEventRanking : public BasePopup {
public:
    explicit CSPopupEventRanking(int eventId) : BasePopup("popup_eve_ranking.csb"), _eventId(eventId) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    enum class ListType { Top, Self };
    void onTapTab(ListType type);
    void setTab(ListType type);  // requests the tab's list
    void showList(const std::vector<RankingList>& entries);

    int _eventId;
    ListType _type = ListType::Top;
    SimpleCsb* _tabs = nullptr;
    engine::ListView* _list = nullptr;
    engine::Node* _noAnswer = nullptr;  // says that the ranking service does not answer
};
