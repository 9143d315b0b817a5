// Debug pages that simulate the visits to the player's furniture.
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using namespace engine;
using std::to_string;

using VisitResults = std::vector<RoomService::TestVisitPlanResult>;

// Lists why a character did not come in the simulation. `reasons`: how often each NoVisitReason was the cause.
static void showReasons(DebugMenu& menu, const std::map<int, int>& reasons) {
    static constexpr const char* names[] = {
        "要因なし",                                  // 0: no reason
        "次回訪問までのインターバル期間中",          // 1: it is too early for the next visit
        "訪問率判定で落選",                          // 2: bad luck
        "ポジション空きなし（サブキャラ訪問中等）",  // 3: no free seat
        "所持金不足",                                // 4: too little money
        "同一家具に同時発生１人制限",                // 5: the furniture takes one visitor at a time
        "チュートリアル中",                          // 6: the tutorial
        "キャラ未開放",                              // 7: the character is not unlocked
    };
    DebugPage* page = nullptr;
    for (auto [reason, count] : reasons) {
        const bool isKnown = reason >= 1 && reason < static_cast<int>(std::size(names));
        if (!isKnown) continue;
        if (!page) page = menu.addListPage();
        page->addText(std::string(names[reason]) + "：\n" + to_string(count) + "回");
    }
}

// Each draw of the simulation has ended in a visit, or with a reason why the character did not come.
static std::string describeVisitRate(const RoomService::TestVisitPlanResult& result) {
    const std::size_t visitCount = result.visits.size();
    std::size_t drawCount = visitCount;
    for (auto [reason, count] : result.noVisitReasons) drawCount += static_cast<std::size_t>(count);
    const double percentage = drawCount ? 100.0 * static_cast<double>(visitCount) / static_cast<double>(drawCount) : 0;
    const auto plannedPercentage = static_cast<double>(result.visit.master.visit_room_rate);
    return PWUtils::StringUtil::format(
        "\n発生回数/抽選回数計=%zu/%zu\nマスタの訪問率設定=%.1f%%\n実際に発生した割合=%.1f%%\n\n", visitCount,
        drawCount, plannedPercentage, percentage);
}

// One possible visitor of a piece of furniture, and how often they have come in the simulation.
static std::string describe(const RoomService::TestVisitPlanResult& result) {
    const VisitCharaDTO& visit = result.visit;
    const VisitCharaEntity& master = visit.master;
    const std::string line = "-----\n";
    std::string text;
    text += "player_furniture_id[" + to_string(visit.player_furniture_id) + "]\n";
    text += "家具ID[" + to_string(master.furniture_id) + "] " + result.furnitureName + "\n";
    text += "visitCharaId[" + to_string(master.id) + "] " + master.csb_name + "\n";
    if (visit.isAlone) {  // the furniture takes one visitor at a time
        text += line;
        text += "同時発生１人制限家具\n";
        text += line;
    }
    const bool comesWithOthers = master.set_visit_chara_id > 0;
    if (comesWithOthers) {  // the "parent" is the first visitor of the set
        text += line;
        text += "セット発生指定\n";
        text += "親VisitCharaId[" + to_string(master.set_visit_chara_id) + "]\n";
        text += line;
    }
    text += describeVisitRate(result);
    text += "\n（タップで落選理由の詳細表示）";  // "tap to see why the visitor did not come"
    return text;
}

// Lists who could visit the furniture of one room, and how often they have come in the simulation. A tap on a visitor
// tells why they did not come more often.
static void showResults(DebugMenu& menu, const VisitResults& results) {
    // Some visitors only come together, as a set.
    constexpr Color forVisitorsInSets{255, 255, 0}, forFurnitureWithOneVisitor{0, 255, 0};
    DebugPage& page = *menu.addListPage();
    for (const auto& result : results) {
        DebugListItem* item =
            page.addAction(describe(result), [&menu, reasons = result.noVisitReasons] { showReasons(menu, reasons); });
        const bool comesWithOthers = result.visit.master.set_visit_chara_id > 0;
        if (comesWithOthers)
            item->setTextColor(forVisitorsInSets);
        else if (result.visit.isAlone)  // the furniture takes one visitor at a time
            item->setTextColor(forFurnitureWithOneVisitor);
    }
}

// The simulated player sends visitors away at fixed intervals.
struct VisitTrial {
    int hours = 24;
    int minutesBetweenDraws = 10;        // between two lotteries that decide who comes
    int minutesToSendAway = 5;           // the main characters; 0: never
    int minutesToSendSubCharasAway = 5;  // 0: never
};

// Simulates some hours in the player's rooms, and lists for each room who would have visited the furniture there. At
// regular intervals, the game draws new visitors, and the simulated player sends the present ones away, to make room.
// The main characters and the less important sub characters leave at different intervals.
static void testRoomVisitChara(DebugMenu& menu, const VisitTrial& trial) {
    constexpr std::int64_t minute = 60, hour = 3600;  // in seconds, as testVisitPlan() needs them
    const std::int64_t duration = trial.hours * hour;
    const std::int64_t drawInterval = trial.minutesBetweenDraws * minute;
    const std::int64_t sendAwayInterval = trial.minutesToSendAway * minute;
    const std::int64_t sendSubCharasAwayInterval = trial.minutesToSendSubCharasAway * minute;
    VisitResults results =
        game()->getRoomSvc()->testVisitPlan(duration, drawInterval, sendAwayInterval, sendSubCharasAwayInterval);
    if (results.empty()) {  // no furniture is placed, so nothing attracts visitors
        menu.showPopup("家具が配置されていません。", "Cancel", "OK", /*onLeft=*/{}, /*onRight=*/{});
        return;
    }
    std::ranges::stable_sort(results, {}, [](const auto& result) { return result.visit.visit_chara_id; });
    std::map<int, VisitResults> resultsByRoom;
    for (const auto& result : results) resultsByRoom[result.visit.room_id].push_back(result);
    DebugPage& page = *menu.addListPage();
    for (const auto& [roomId, roomResults] : resultsByRoom)
        page.addAction("部屋ID：" + to_string(roomId), [&menu, roomResults] { showResults(menu, roomResults); });
}

// `time` has to outlive the page.
static void addTime(DebugPage& page, const char* title, int& time, const std::string& unit,
                    const std::string& zeroText) {
    auto describe = [&time, unit, zeroText] { return time == 0 ? zeroText : to_string(time) + unit; };
    auto change = [&time](int direction) { time = std::max(time + direction, 0); };
    page.addNumber(title, describe, change);
}

// Here, developers set up a simulation of who visits the player's rooms, and how often.
void DebugPages::setTestRoomVisitChara(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto trial = std::make_shared<VisitTrial>();  // the page's last entry keeps it alive
    addTime(page, "検証時間：", trial->hours, "時間", "0時間");
    addTime(page, "抽選間隔：", trial->minutesBetweenDraws, "分", "0分");
    addTime(page, "キャラ追い出し間隔：", trial->minutesToSendAway, "分", "追い出し無し");
    addTime(page, "サブキャラ追い出し間隔：", trial->minutesToSendSubCharasAway, "分", "追い出し無し");
    page.addConfirmedAction("検証開始", "検証開始しますか？\n\n（現在の所持金、配置中家具を元に検証します）",
                            [&menu, trial] { testRoomVisitChara(menu, *trial); });
}
