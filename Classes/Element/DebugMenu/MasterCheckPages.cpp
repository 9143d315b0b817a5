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

template <class Row>
static void addCheck(DebugPage& page, const std::string& title, Check<Row> check, const std::vector<Row>& rows) {
    const std::string label = title + idsOf(rows);
    page.addConfirmedAction(label, label, [check, label, rows] { showReport(label, check(rows)); });
}

// Lets one check a long table in parts.
template <class Row>
static void openChecks(DebugMenu& menu, Check<Row> check, Ranges<Row> ranges, const char* titleForWholeTable) {
    DebugPage& page = *menu.addListPage();
    std::ranges::reverse(ranges);  // newest first
    for (const std::vector<Row>& range : ranges) addCheck(page, "id：", check, range);
    const auto& wholeTable = allRows<Row>();
    if (!wholeTable.empty()) addCheck(page, titleForWholeTable, check, wholeTable);
}

static void openFurnitureChecks(DebugMenu& menu) {
    openChecks<FurnitureEntity>(menu, MasterCheck::validateMasterFurniture, inRanges(allRows<FurnitureEntity>()),
                                "全チェック　id:");
}

// The table is long, so the check can also run over a range of its rows. Visitors who come as a set, to the same
// furniture, must be in one range: one of the checks reports a set whose first visitor is not there.
static void openVisitorChecks(DebugMenu& menu, Check<VisitCharaEntity> check) {
    auto areOnSameFurniture = [](auto& a, auto& b) { return a.furniture_id == b.furniture_id; };
    openChecks<VisitCharaEntity>(menu, check, inRanges(allRows<VisitCharaEntity>(), areOnSameFurniture),
                                 "全チェック　id：");
}

// Finds mistakes in the master data: furniture whose layout has other places for visitors than its row says, visitors
// without a layout or with an incomplete one, and clothes without pictures.
void DebugPages::setMasterCheckList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.addAction("furnitureテーブル: "
                   "csbとの整合性チェック\n\ncsbリソース内のポジション指定ノード名と前列／後列pos数指定との整合性"
                   "を確認します",
                   [&menu] { openFurnitureChecks(menu); });
    page.addAction("visit_charaテーブル: データ整合性チェック\n\n以下を確認します\n・指定リソース有無\n"
                   "・発生位置指定とfurnitureテーブルでの前列／後列pos数指定との整合性\n・セット発生の親指定",
                   [&menu] { openVisitorChecks(menu, MasterCheck::validateMasterVisitChara); });
    page.addAction(
        "visit_charaテーブル: ギミックキャラチェック\n\nvisit_charaテーブルに登録されているギミックキャラcsb内に必要な"
        "Node名を確認します\n（見つからないcsbはskip）",
        [&menu] { openVisitorChecks(menu, MasterCheck::validateGimmickChara); });
    page.addAction("clothesテーブル: リソースチェック\n\n指定plistファイルと指定特殊csbファイルの有無を確認します", [] {
        showReport("clothesテーブル: リソースチェック", MasterCheck::validateClothes(allRows<ClothesEntity>()));
    });
}
