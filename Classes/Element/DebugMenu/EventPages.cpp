// Debug pages for the open event, its dungeon, and room visits.
#include "DataModel/Rows.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/Cheats.h"
#include "Service/Game/DebugService.h"
#include "Service/Room/RoomService.h"
#include "engine/platform/System.h"
#include <algorithm>
#include <cmath>

using namespace engine;
using std::to_string;

static DebugService& debug() { return *game()->getDebugSvc(); }

// ---- The open event ----

static void addFloorEntry(DebugPage& page, int event, int step) {
    page.adjust(
        "ダンジョン階数(" + to_string(step) + "刻み): ",
        [event] { return to_string(events()->getProgress(event).floor_count); },
        [=](int way) { Cheats::addFloors(event, way * step); });
}

static void addDamageRate(DebugPage& page, const char* title, double& rate) {
    static constexpr struct {
        const char* name;
        double rate;
    } rates[] = {{"default", 1}, {"x1/2", 0.5}, {"x1/5", 0.2}, {"x1/10", 0.1}, {"x1/100", 0.01},
                 {"x2", 2},      {"x5", 5},     {"x10", 10},   {"x100", 100}};
    auto current = [&rate] {
        for (std::size_t i = 0; i < std::size(rates); ++i)
            if (rates[i].rate == rate) return i;
        return std::size_t(0);
    };
    page.tap(
        title, [=] { return rates[current()].name; },
        [=, &rate] { rate = rates[(current() + 1) % std::size(rates)].rate; });
}

void DebugPages::setEventDebugList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    const int event = game()->getEventSvc()->getOpenEventId();
    if (event == 0) {
        page.show("開催中のイベントはありません");
        return;
    }
    page.tap(
        "イベントアイテム獲得係数: x", [] { return to_string(debug().eventItemFactor); },
        [] { debug().eventItemFactor = debug().eventItemFactor >= 10'000 ? 1 : debug().eventItemFactor * 10; });
    auto rounds = [event] { return to_string(events()->getProgress(event).round_count); };
    page.tap("イベントすごろく周回数増加 : ", rounds, [event] { Cheats::addRounds(event, 1); });
    page.tap("イベントすごろく周回数減少 : ", rounds, [event] { Cheats::addRounds(event, -1); });
    for (int step : {1, 10, 100}) addFloorEntry(page, event, step);

    int id = 0;
    for (const char* name : {"ハルタ", "ナツタ", "クモタ", "フユタ", "ソラタ", "ウミタ"}) {
        const CharaType who = charaOf(++id);
        auto isIn = [=] { return dungeon()->canCharaJoinParty(event, who); };
        page.tap(
            std::string("仲間フラグ(") + name + "): ", [isIn] { return isIn() ? "1" : "0"; },
            [=] { dungeon()->setCharaJoinPartyFlags(event, who, !isIn()); });
    }
    auto addFlag = [&](const char* title, bool& flag) {
        page.tap(
            title, [&flag] { return flag ? "1" : "0"; }, [&flag] { flag = !flag; });
    };
    addFlag("初回イベントストーリーフラグ : ", debug().firstEventStoryFlag);
    addFlag("ランキングずれログ送信テストフラグ : ", debug().rankingGapLogTestFlag);
    page.confirm("無効イベントストーリー視聴済みデータ登録",
                 "無効イベントストーリー視聴済みデータを登録しますか？\n"
                 "eventId:10, storyId:34-38の組み合わせを視聴済みに登録します",
                 Cheats::seeInvalidEventStories);
    addDamageRate(page, "バトルBossダメージレート : ", debug().bossDamageRate);
    addDamageRate(page, "バトルPartyダメージレート : ", debug().partyDamageRate);
}

void DebugPages::setAddEventGimmick(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto events = rowsWhere<EventBaseEntity>([](auto& event) { return !event.is_invalid; });
    std::ranges::sort(events, std::greater(), &EventBaseEntity::id);
    for (const EventBaseEntity& event : events) {
        std::string title =
            "id:" + to_string(event.id) + " - " + event.story_list_title + "\nのイベント効果付き家具所持数を+1";
        page.confirm(title, title + "しますか？", [id = event.id] {
            Cheats::earnEventFurniture(id);
            showMessageBox("処理終了", "イベント家具追加");
        });
    }
}

// ---- A simulation of the visits that the furniture attracts ----

using VisitResults = std::vector<RoomService::TestVisitPlanResult>;

static void showReasons(DebugMenu& menu, const std::map<int, int>& reasons) {
    static constexpr const char* names[] = {"要因なし",         "次回訪問までのインターバル期間中",
                                            "訪問率判定で落選", "ポジション空きなし（サブキャラ訪問中等）",
                                            "所持金不足",       "同一家具に同時発生１人制限",
                                            "チュートリアル中", "キャラ未開放"};
    DebugPage* page = nullptr;
    for (auto [reason, count] : reasons) {
        if (reason < 1 || reason >= static_cast<int>(std::size(names))) continue;
        if (!page) page = menu.addListPage();
        page->show(std::string(names[reason]) + "：\n" + to_string(count) + "回");
    }
}

static std::string describe(const RoomService::TestVisitPlanResult& result) {
    const VisitCharaDTO& visit = result.visit;
    const std::string line = "-----\n";
    std::string text = "player_furniture_id[" + to_string(visit.player_furniture_id) + "]\n家具ID[" +
                       to_string(visit.master.furniture_id) + "] " + result.furnitureName + "\nvisitCharaId[" +
                       to_string(visit.master.id) + "] " + visit.master.csb_name + "\n";
    if (visit.isAlone) text += line + "同時発生１人制限家具\n" + line;
    if (visit.master.set_visit_chara_id > 0)
        text += line + "セット発生指定\n親VisitCharaId[" + to_string(visit.master.set_visit_chara_id) + "]\n" + line;

    std::size_t draws = result.visits.size();
    for (auto [reason, count] : result.unVisitFactors) draws += static_cast<std::size_t>(count);
    double share = draws ? 100.0 * static_cast<double>(result.visits.size()) / static_cast<double>(draws) : 0;
    char numbers[300];
    std::snprintf(numbers, sizeof numbers,
                  "\n発生回数/抽選回数計=%zu/%zu\nマスタの訪問率設定=%.1f%%\n実際に発生した割合=%.1f%%\n\n",
                  result.visits.size(), draws, static_cast<double>(visit.master.visit_room_rate), share);
    return text + numbers + "\n（タップで落選理由の詳細表示）";
}

static void showResults(DebugMenu& menu, const VisitResults& results) {
    DebugPage& page = *menu.addListPage();
    for (const auto& result : results) {
        DebugListItem* item =
            page.tap(describe(result), [&menu, reasons = result.unVisitFactors] { showReasons(menu, reasons); });
        if (result.visit.isAlone) item->setTextColor({0, 255, 0});
        if (result.visit.master.set_visit_chara_id > 0) item->setTextColor({255, 255, 0});
    }
}

static void testRoomVisitChara(DebugMenu& menu, int hours, int interval, int charaKickOut, int subCharaKickOut) {
    std::map<int, VisitResults> rooms;
    for (auto& result :
         game()->getRoomSvc()->testVisitPlan(hours * 3600L, interval * 60L, charaKickOut * 60L, subCharaKickOut * 60L))
        rooms[result.visit.room_id].push_back(result);
    if (rooms.empty()) return menu.showPopup("家具が配置されていません。", "Cancel", "OK", {}, {});
    DebugPage& page = *menu.addListPage();
    for (auto& [room, results] : rooms) {
        std::ranges::stable_sort(results, {}, [](auto& result) { return result.visit.visit_chara_id; });
        page.tap("部屋ID：" + to_string(room), [&menu, results = results] { showResults(menu, results); });
    }
}

void DebugPages::setTestRoomVisitChara(DebugMenu& menu) {
    struct Trial {
        int hours = 24, interval = 10, charaKickOut = 5, subCharaKickOut = 5;
    };
    auto trial = std::make_shared<Trial>();
    DebugPage& page = *menu.addListPage();
    auto add = [&](const char* title, int Trial::*value, const char* unit, const char* none) {
        page.adjust(
            title, [=] { return none && trial.get()->*value == 0 ? none : to_string(trial.get()->*value) + unit; },
            [=](int way) { trial.get()->*value = std::max(trial.get()->*value + way, 0); });
    };
    add("検証時間：", &Trial::hours, "時間", nullptr);
    add("抽選間隔：", &Trial::interval, "分", nullptr);
    add("キャラ追い出し間隔：", &Trial::charaKickOut, "分", "追い出し無し");
    add("サブキャラ追い出し間隔：", &Trial::subCharaKickOut, "分", "追い出し無し");
    page.confirm("検証開始", "検証開始しますか？\n\n（現在の所持金、配置中家具を元に検証します）", [&menu, trial] {
        testRoomVisitChara(menu, trial->hours, trial->interval, trial->charaKickOut, trial->subCharaKickOut);
    });
}
