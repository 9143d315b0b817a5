// Debug pages that run the checks of the master data over ranges of rows.
#include "DataModel/Rows.h"
#include "Element/DebugMenu/DebugPages.h"
#include "Element/DebugMenu/MasterCheck.h"
#include "Element/DebugMenu/Ranges.h"
#include "engine/platform/System.h"
#include <algorithm>

using namespace engine;

template <class Row> using Check = std::string (*)(const std::vector<Row>&);

static void showReport(const std::string& title, const std::string& report) {
    showMessageBox(report.empty() ? "データ確認OK!!" : report, title);
}

// Opens a page with an entry for each range of rows, the latest first, and one for all rows. A tap runs the check.
// Rows for which `isTogether` holds are always in the same range. `colon` is a part of the last entry's title.
template <class Row, class Together>
static void openChecks(DebugMenu& menu, Check<Row> check, const char* colon, Together isTogether) {
    DebugPage& page = *menu.addListPage();
    const auto& all = allRows<Row>();
    auto addEntry = [&page, check](const std::string& title, const std::vector<Row>& rows) {
        const std::string label = title + idsOf(rows);
        page.addConfirmedAction(label, label, [check, label, rows] { showReport(label, check(rows)); });
    };
    auto ranges = inRanges(all, isTogether);
    std::ranges::reverse(ranges);
    for (const std::vector<Row>& range : ranges) addEntry("id：", range);
    if (!all.empty()) addEntry(std::string("全チェック　id") + colon, all);
}

void DebugPages::setMasterCheckList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto openFurniture = [&menu] {
        auto neverTogether = [](auto&, auto&) { return false; };
        openChecks<FurnitureEntity>(menu, MasterCheck::validateMasterFurniture, ":", neverTogether);
    };
    page.addAction("furnitureテーブル: "
                   "csbとの整合性チェック\n\ncsbリソース内のポジション指定ノード名と前列／後列pos数指定との整合性"
                   "を確認します",
                   openFurniture);
    auto openVisitors = [&menu](Check<VisitCharaEntity> check) {
        return [&menu, check] {
            auto areOnSameFurniture = [](auto& a, auto& b) { return a.furniture_id == b.furniture_id; };
            openChecks<VisitCharaEntity>(menu, check, "：", areOnSameFurniture);
        };
    };
    page.addAction("visit_charaテーブル: データ整合性チェック\n\n以下を確認します\n・指定リソース有無\n"
                   "・発生位置指定とfurnitureテーブルでの前列／後列pos数指定との整合性\n・セット発生の親指定",
                   openVisitors(MasterCheck::validateMasterVisitChara));
    page.addAction(
        "visit_charaテーブル: ギミックキャラチェック\n\nvisit_charaテーブルに登録されているギミックキャラcsb内に必要な"
        "Node名を確認します\n（見つからないcsbはskip）",
        openVisitors(MasterCheck::validateGimmickChara));
    page.addAction("clothesテーブル: リソースチェック\n\n指定plistファイルと指定特殊csbファイルの有無を確認します", [] {
        showReport("clothesテーブル: リソースチェック", MasterCheck::validateClothes(allRows<ClothesEntity>()));
    });
}
