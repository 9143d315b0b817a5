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

// The ranking service may answer late, or never: when it is down, or the player is not logged in there. After some
// seconds a text says so, and the tabs can be tapped again.
void CSPopupEventRanking::setTab(ListType type) {
    constexpr float secondsToWait = 5;
    _type = type;
    _list->removeAllItems();
    _noAnswer->setVisible(false);
    scheduleOnce(this, noAnswer, secondsToWait, [this] { _noAnswer->setVisible(true); });
    auto showList = whileAlive(this, [this](const std::vector<EventService::RankingList>& entries) {
        unschedule(this, noAnswer);
        _noAnswer->setVisible(false);
        for (const auto& entry : entries) _list->append(make<CSPopupEventRankingItem>(_eventId, entry));
    });
    if (type == ListType::Top)
        events()->getRankingListTop(_eventId, showList);
    else
        events()->getRankingListSelf(_eventId, showList);
}
