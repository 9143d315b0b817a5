#include "Csb/EventScene/CSPopupEventRanking.h"
#include "Csb/EventScene/CSPopupEventRankingItem.h"
#include "GameManager.h"
#include "engine/ui/ListView.h"

using namespace engine;

bool CSPopupEventRanking::init() {
    BasePopup::init();
    _list = need<ListView>(getCsb(), "//ListView");
    _tabs = addPart<SimpleCsb>(this, need(getCsb(), "//node_popup_eve_tab"), "popup_eve_tab.csb");
    _tabs->gotoEndFrameAndPause("01");
    setTab(ListType::Top);
    return true;
}

void CSPopupEventRanking::addBtnEvent() {
    addButton("//btn_01", [this] { onTapTab(ListType::Top); });
    addButton("//btn_02", [this] { onTapTab(ListType::Self); });
    addButton("//btn_close", [this] { hide(); });
}

void CSPopupEventRanking::onTapTab(ListType type) {
    if (!_isListReady || type == _type) return;
    _tabs->playAnimation(type == ListType::Top ? "01" : "02");
    setTab(type);
}

void CSPopupEventRanking::setTab(ListType type) {
    _type = type;
    _isListReady = false;
    _list->removeAllItems();
    auto answered = whileAlive(this, [this](const std::vector<EventService::RankingList>& places) {
        for (const auto& place : places) _list->append(make<CSPopupEventRankingItem>(_eventId, place));
        _isListReady = true;
    });
    if (type == ListType::Top)
        events()->getRankingListTop(_eventId, answered);
    else
        events()->getRankingListSelf(_eventId, answered);
}
