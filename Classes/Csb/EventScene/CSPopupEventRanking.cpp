#include "Csb/EventScene/CSPopupEventRanking.h"
#include "GameManager.h"
#include "Service/DungeonService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::commaFormat;

static EventService* events() { return GameManager::getInstance()->getEventSvc(); }

// One place. The player's own stands out; in a dungeon it also tells the level of the party.
static Node* makeRow(int eventId, const EventService::RankingList& place) {
    auto* dungeons = GameManager::getInstance()->getDungeonSvc();
    bool isDungeon = dungeons->isDungeonMapMode(eventId);
    auto* row = make<SimpleCsb>(isDungeon ? "dungeon_eve_ranking_list2.csb" : "eve_list_6.csb");
    row->setSize(row->getSize());
    bool isOwn = events()->getPlayerEventInfo(eventId).lobi_uid == place.uid;
    need(row->getCsb(), "own")->setVisible(isOwn);

    static const std::map<int, Color> medals{{1, {255, 252, 0}}, {2, {184, 255, 242}}, {3, {255, 207, 207}}};
    auto* rank = need<Text>(row->getCsb(), "node_eve_rank/Text_01");
    rank->setText(commaFormat(place.rank));
    rank->setFontSize(place.rank <= 99 ? 50 : place.rank <= 99999 ? 37 : place.rank <= 999999 ? 32 : 26);
    if (auto medal = medals.find(place.rank); medal != medals.end()) rank->setTextColor(medal->second);

    need<Text>(row->getCsb(), "Text_01")->setText(place.name);
    need<Text>(row->getCsb(), "node_eve_rank_item/Text_01")->setText(commaFormat(place.score));
    if (isDungeon)
        need<Text>(row->getCsb(), "Text_02")
            ->setText(std::to_string(dungeons->getPartyParameter(eventId, place.score).level));
    return row;
}

bool CSPopupEventRanking::init() {
    BasePopup::init();
    _tabs = addPart<SimpleCsb>(this, need(getCsb(), "//node_popup_eve_tab"), "popup_eve_tab.csb");
    setTab(ListType::Top);
    return true;
}

void CSPopupEventRanking::addBtnEvent() {
    addButton(0, getCsb(), "//btn_01", [this] { setTab(ListType::Top); });
    addButton(1, getCsb(), "//btn_02", [this] { setTab(ListType::Self); });
    addButton(2, getCsb(), "//btn_close", [this] { hide(); });
}

void CSPopupEventRanking::setTab(ListType type) {
    _type = type;
    _tabs->gotoStartFrameAndPause(type == ListType::Top ? "01" : "02");
    showList({});
    auto answered = whileAlive(this, [this, type](const std::vector<EventService::RankingList>& places) {
        if (_type == type) showList(places);
    });
    if (type == ListType::Top)
        events()->getRankingListTop(_eventId, answered);
    else
        events()->getRankingListSelf(_eventId, answered);
}

void CSPopupEventRanking::showList(const std::vector<EventService::RankingList>& places) {
    auto* list = need<ListView>(getCsb(), "//ListView");
    list->removeAllItems();
    for (const auto& place : places) list->append(makeRow(_eventId, place));
}
