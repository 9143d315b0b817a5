#include "Csb/EventScene/CSPopupEventRanking.h"
#include "Csb/EventScene/CSPopupEventRankingItem.h"
#include "GameManager.h"
#include "engine/base/Frame.h"
#include "engine/ui/ListView.h"

using namespace engine;

static const std::string noAnswer = "no_answer";

bool CSPopupEventRanking::init() {
    BasePopup::init();
    _list = need<ListView>(getCsb(), "//ListView");
    _tabs = addPart<SimpleCsb>(this, need(getCsb(), "//node_popup_eve_tab"), "popup_eve_tab.csb");
    _tabs->gotoEndFrameAndPause("01");
    _noAnswer = need(getCsb(), "//" + noAnswer);
    setTab(ListType::Top);
    return true;
}

void CSPopupEventRanking::addBtnEvent() {
    addButton("//btn_01", [this] { onTapTab(ListType::Top); });
    addButton("//btn_02", [this] { onTapTab(ListType::Self); });
    addButton("//btn_close", [this] { hide(); });
}

void CSPopupEventRanking::onTapTab(ListType type) {
    const bool isWaiting = isScheduled(this, noAnswer);
    if (isWaiting || type == _type) return;
    _tabs->playAnimation(type == ListType::Top ? "01" : "02");
    setTab(type);
}

// The ranking may answer late, or never: when its service is down, or nobody is logged in there. Then the other tab may
// ask again.
void CSPopupEventRanking::setTab(ListType type) {
    _type = type;
    _list->removeAllItems();
    _noAnswer->setVisible(false);
    constexpr float patience = 5;
    scheduleOnce(this, noAnswer, patience, [this] { _noAnswer->setVisible(true); });
    auto answered = whileAlive(this, [this](const std::vector<EventService::RankingList>& places) {
        unschedule(this, noAnswer);
        _noAnswer->setVisible(false);
        for (const auto& place : places) _list->append(make<CSPopupEventRankingItem>(_eventId, place));
    });
    if (type == ListType::Top)
        events()->getRankingListTop(_eventId, answered);
    else
        events()->getRankingListSelf(_eventId, answered);
}
