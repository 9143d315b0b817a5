// Debug pages that simulate the visits which the furniture attracts.
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using namespace engine;
using std::to_string;

using VisitResults = std::vector<RoomService::TestVisitPlanResult>;

// Opens a page that says why a character did not come, and how often. `reasons` has how often each UnVisitFactor was
// the reason. Without a failure, no page opens.
static void showReasons(DebugMenu& menu, const std::map<int, int>& reasons) {
    static constexpr const char* names[] = {"要因なし",         "次回訪問までのインターバル期間中",
                                            "訪問率判定で落選", "ポジション空きなし（サブキャラ訪問中等）",
                                            "所持金不足",       "同一家具に同時発生１人制限",
                                            "チュートリアル中", "キャラ未開放"};
    DebugPage* page = nullptr;
    for (auto [reason, count] : reasons) {
        const bool isKnown = reason >= 1 && reason < static_cast<int>(std::size(names));  // 0 is no reason
        if (!isKnown) continue;
        if (!page) page = menu.addListPage();
        page->addText(std::string(names[reason]) + "：\n" + to_string(count) + "回");
    }
}

// Describes how many of the simulated draws have led to a visit. The others have failed for one of several reasons.
static std::string describeVisitRate(const RoomService::TestVisitPlanResult& result) {
    const std::size_t visitCount = result.visits.size();
    std::size_t drawCount = visitCount;
    for (auto [reason, count] : result.unVisitFactors) drawCount += static_cast<std::size_t>(count);
    const double percentage = drawCount ? 100.0 * static_cast<double>(visitCount) / static_cast<double>(drawCount) : 0;
    const auto plannedPercentage = static_cast<double>(result.visit.master.visit_room_rate);
    return PWUtils::StringUtil::format(
        "\n発生回数/抽選回数計=%zu/%zu\nマスタの訪問率設定=%.1f%%\n実際に発生した割合=%.1f%%\n\n", visitCount,
        drawCount, plannedPercentage, percentage);
}

// Describes a visitor, the furniture that attracts them, and how often they have come.
static std::string describe(const RoomService::TestVisitPlanResult& result) {
    const VisitCharaDTO& visit = result.visit;
    const std::string line = "-----\n";
    std::string text = "player_furniture_id[" + to_string(visit.player_furniture_id) + "]\n家具ID[" +
                       to_string(visit.master.furniture_id) + "] " + result.furnitureName + "\nvisitCharaId[" +
                       to_string(visit.master.id) + "] " + visit.master.csb_name + "\n";
    if (visit.isAlone) text += line + "同時発生１人制限家具\n" + line;  // the furniture takes one visitor at a time
    const bool comesWithOthers = visit.master.set_visit_chara_id > 0;
    if (comesWithOthers)
        text += line + "セット発生指定\n親VisitCharaId[" + to_string(visit.master.set_visit_chara_id) + "]\n" + line;
    return text + describeVisitRate(result) + "\n（タップで落選理由の詳細表示）";
}

// Lists the visitors of one room in the simulation. A tap on a visitor tells why they did not come more often.
static void showResults(DebugMenu& menu, const VisitResults& results) {
    DebugPage& page = *menu.addListPage();
    for (const auto& result : results) {
        DebugListItem* item =
            page.addAction(describe(result), [&menu, reasons = result.unVisitFactors] { showReasons(menu, reasons); });
        // Green: the furniture takes only one visitor at a time. Yellow: the visitor comes together with another one.
        if (result.visit.isAlone) item->setTextColor({0, 255, 0});
        if (result.visit.master.set_visit_chara_id > 0) item->setTextColor({255, 255, 0});
    }
}

// Simulates the visits of some hours, and opens a page with an entry for each room. New visitors are drawn every
// `interval` minutes. In the simulation, the player sends the visitors away every `charaKickOut` minutes, and sub
// characters every `subCharaKickOut` minutes. 0 means never.
static void testRoomVisitChara(DebugMenu& menu, int hours, int interval, int charaKickOut, int subCharaKickOut) {
    constexpr std::int64_t minute = 60, hour = 3600;
    std::map<int, VisitResults> rooms;
    for (auto& result : game()->getRoomSvc()->testVisitPlan(hours * hour, interval * minute, charaKickOut * minute,
                                                            subCharaKickOut * minute))
        rooms[result.visit.room_id].push_back(result);
    if (rooms.empty())
        return menu.showPopup("家具が配置されていません。", "Cancel", "OK", /*onLeft=*/{}, /*onRight=*/{});
    DebugPage& page = *menu.addListPage();
    for (auto& [room, results] : rooms) {
        std::ranges::stable_sort(results, {}, [](auto& result) { return result.visit.visit_chara_id; });
        page.addAction("部屋ID：" + to_string(room), [&menu, results = results] { showResults(menu, results); });
    }
}

// The page on which the developer sets the times for a simulation of visits, and starts it.
void DebugPages::setTestRoomVisitChara(DebugMenu& menu) {
    struct Trial {
        int hours = 24, interval = 10, charaKickOut = 5, subCharaKickOut = 5;
    };
    auto trial = std::make_shared<Trial>();
    DebugPage& page = *menu.addListPage();
    // `value` is a member of `trial`, which the functions keep alive.
    auto add = [&page, trial](const char* title, int& value, const std::string& unit, const std::string& zeroText) {
        auto describeValue = [trial, &value, unit, zeroText] {
            return value == 0 ? zeroText : to_string(value) + unit;
        };
        auto change = [trial, &value](int direction) { value = std::max(value + direction, 0); };
        page.addNumber(title, describeValue, change);
    };
    add("検証時間：", trial->hours, "時間", "0時間");
    add("抽選間隔：", trial->interval, "分", "0分");
    add("キャラ追い出し間隔：", trial->charaKickOut, "分", "追い出し無し");
    add("サブキャラ追い出し間隔：", trial->subCharaKickOut, "分", "追い出し無し");
    page.addConfirmedAction(
        "検証開始", "検証開始しますか？\n\n（現在の所持金、配置中家具を元に検証します）", [&menu, trial] {
            testRoomVisitChara(menu, trial->hours, trial->interval, trial->charaKickOut, trial->subCharaKickOut);
        });
}
