// Debug pages for the open event and its dungeon.
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/Cheats.h"
#include "Service/Game/DebugService.h"
#include "engine/platform/System.h"
#include <algorithm>

using namespace engine;
using std::to_string;

// ---- The open event ----

static void addFloorEntry(DebugPage& page, int event, int step) {
    page.addNumber(
        "ダンジョン階数(" + to_string(step) + "刻み): ",
        [event] { return to_string(events()->getProgress(event).floor_count); },
        [=](int direction) { Cheats::addFloors(event, direction * step); });
}

static constexpr struct {
    const char* name;
    double rate;
} damageRates[] = {{"default", 1}, {"x1/2", 0.5}, {"x1/5", 0.2}, {"x1/10", 0.1}, {"x1/100", 0.01},
                   {"x2", 2},      {"x5", 5},     {"x10", 10},   {"x100", 100}};

static std::size_t indexOfDamageRate(double rate) {
    for (std::size_t i = 0; i < std::size(damageRates); ++i)
        if (damageRates[i].rate == rate) return i;
    return 0;
}

static void addDamageRate(DebugPage& page, const char* title, double& rate) {
    page.addAction(
        title, [&rate] { return damageRates[indexOfDamageRate(rate)].name; },
        [&rate] { rate = damageRates[(indexOfDamageRate(rate) + 1) % std::size(damageRates)].rate; });
}

static void addFlag(DebugPage& page, const char* title, bool& flag) {
    page.addAction(title, [&flag] { return flag ? "1" : "0"; }, [&flag] { flag = !flag; });
}

static void raiseItemFactor() {
    constexpr int maxFactor = 10'000;
    int& factor = debug().eventItemFactor;
    factor = factor >= maxFactor ? 1 : factor * 10;
}

static void addJoinFlag(DebugPage& page, int event, const CharaEntity& row) {
    auto canJoin = [event, chara = charaOf(row.id)] { return dungeon()->canCharaJoinParty(event, chara); };
    page.addAction(
        "仲間フラグ(" + row.name + "): ", [canJoin] { return canJoin() ? "1" : "0"; },
        [event, canJoin, chara = charaOf(row.id)] { dungeon()->setCharaJoinPartyFlags(event, chara, !canJoin()); });
}

// Lets developers test late parts of an event without playing up to them. They can change the rounds on the board, the
// floor of the dungeon, and who has joined the party. The last two only matter if the event is a dungeon.
static void addProgress(DebugPage& page, int event) {
    events()->cachePlayerEventInfo(event);  // creates the progress before the first visit
    auto rounds = [event] { return to_string(events()->getProgress(event).round_count); };
    page.addAction("イベントすごろく周回数増加 : ", rounds, [event] { Cheats::addRounds(event, 1); });
    page.addAction("イベントすごろく周回数減少 : ", rounds, [event] { Cheats::addRounds(event, -1); });
    for (int step : {1, 10, 100}) addFloorEntry(page, event, step);
    for (const CharaEntity& row : allRows<CharaEntity>()) addJoinFlag(page, event, row);
}

void DebugPages::setEventDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    // Multiplies the event items that the player gets for walking.
    page.addAction("イベントアイテム獲得係数: x", [] { return to_string(debug().eventItemFactor); }, raiseItemFactor);
    const int event = events()->getOpenEventId();
    if (event != 0)
        addProgress(page, event);
    else
        page.addText("開催中のイベントはありません");  // "no event is open now"

    // Shows the event's first story at every visit.
    addFlag(page, "初回イベントストーリーフラグ : ", debug().firstEventStoryFlag);
    // This flag and the two damage rates below have no effect at present.
    addFlag(page, "ランキングずれログ送信テストフラグ : ", debug().rankingGapLogTestFlag);
    page.addConfirmedAction("無効イベントストーリー視聴済みデータ登録",
                            "無効イベントストーリー視聴済みデータを登録しますか？\n"
                            "eventId:10, storyId:34-38の組み合わせを視聴済みに登録します",
                            Cheats::unlockInvalidEventStories);  // marks stories 34 to 38 of event 10 as seen
    addDamageRate(page, "バトルBossダメージレート : ", debug().bossDamageRate);
    addDamageRate(page, "バトルPartyダメージレート : ", debug().partyDamageRate);
}

// A tap gives the player one piece of each kind of furniture that raises the earnings in this event.
void DebugPages::setAddEventGimmick(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto events = rowsWhere<EventBaseEntity>([](auto& event) { return !event.is_invalid; });
    std::ranges::sort(events, std::greater(), &EventBaseEntity::id);
    for (const EventBaseEntity& event : events) {
        std::string title =
            "id:" + to_string(event.id) + " - " + event.story_list_title + "\nのイベント効果付き家具所持数を+1";
        page.addConfirmedAction(title, title + "しますか？", [id = event.id] {
            Cheats::earnEventFurniture(id);
            showMessageBox("処理終了", "イベント家具追加");
        });
    }
}
