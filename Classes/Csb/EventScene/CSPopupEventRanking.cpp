#include "Csb/EventScene/CSPopupEventRanking.h"
#include "Csb/EventScene/CSPopupEventRankingItem.h"
#include "GameManager.h"
#include "engine/base/Frame.h"
#include "engine/ui/ListView.h"

using namespace engine;

static const std::string noAnswer = "no_answer";
static constexpr const char *topIsOpen = "01", *ownRankIsOpen = "02";  // the animations of the tabs

bool CSPopupEventRanking::init() {
    BasePopup::init();
    _list = need<ListView>(getCsb(), "//ListView");
    _tabs = addPart<SimpleCsb>(this, need(getCsb(), "//node_popup_eve_tab"), "popup_eve_tab.csb");
    _tabs->gotoEndFrameAndPause(topIsOpen);
    _noAnswer = need(getCsb(), "//" + noAnswer);
    setTab(ListType::Top);
    return true;
}

void CSPopupEventRanking::addBtnEvent() {
    addButton("//btn_01", [this] { onTapTab(ListType::Top); });
    addButton("//btn_02", [this] { onTapTab(ListType::Self); });
    addButton("//btn_close", [this] { hide(); });
}

// Does nothing while the popup waits for the list of the current tab.
void CSPopupEventRanking::onTapTab(ListType type) {
    const bool isWaiting = isScheduled(this, noAnswer);
    if (isWaiting || type == _type) return;
    _tabs->playAnimation(type == ListType::Top ? topIsOpen : ownRankIsOpen);
    setTab(type);
}

// Requests the list from the ranking service. Until it comes, onTapTab() ignores all taps. But the service never
// answers when it is down, or when the player is not logged in there. So after some seconds a text says that there is
// no answer, and the player can tap the tabs again.
void CSPopupEventRanking::setTab(ListType type) {
    constexpr float secondsToWait = 5;
    _type = type;
    _list->removeAllItems();
    _noAnswer->setVisible(false);
    // `noAnswer` is the name of the text's node, and also of this timer.
    scheduleOnce(this, noAnswer, secondsToWait, [this] { _noAnswer->setVisible(true); });
    const auto showList = whileAlive(this, [this](const std::vector<EventService::RankingList>& entries) {
        unschedule(this, noAnswer);
        _noAnswer->setVisible(false);
        for (const auto& entry : entries) _list->append(make<CSPopupEventRankingItem>(_eventId, entry));
    });
    if (type == ListType::Top)
        events()->getRankingListTop(_eventId, showList);
    else
        events()->getRankingListSelf(_eventId, showList);
}
