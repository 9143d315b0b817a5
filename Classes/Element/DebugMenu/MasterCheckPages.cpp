// Debug pages that run the checks of the master data over ranges of rows.
#include "DataModel/Rows.h"
#include "Element/DebugMenu/DebugPages.h"
#include "Element/DebugMenu/MasterCheck.h"
#include "engine/platform/System.h"
#include <algorithm>

using namespace engine;

static constexpr std::size_t rangeSize = 50;

template <class Row> using Check = std::string (*)(const std::vector<Row>&);
template <class Row> using Ranges = std::vector<std::vector<Row>>;

static void tell(const std::string& title, const std::string& report) {
    showMessageBox(report.empty() ? "データ確認OK!!" : report, title);
}

// Cuts the rows into ranges, latest first, without separating neighbours for which `isTogether` holds.
template <class Row, class Together> static Ranges<Row> cut(const std::vector<Row>& rows, Together isTogether) {
    Ranges<Row> ranges;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (i == 0 || (ranges.back().size() >= rangeSize && !isTogether(rows[i - 1], rows[i]))) ranges.emplace_back();
        ranges.back().push_back(rows[i]);
    }
    std::ranges::reverse(ranges);
    return ranges;
}

template <class Row, class Together>
static void openRanges(DebugMenu& menu, Check<Row> check, const char* colon, Together isTogether) {
    DebugPage& page = *menu.addListPage();
    const auto& all = allRows<Row>();
    auto add = [&](const std::string& title, const std::vector<Row>& rows) {
        const std::string label = title + std::to_string(rows.front().id) + " - " + std::to_string(rows.back().id);
        page.confirm(label, label, [=] { tell(label, check(rows)); });
    };
    for (const auto& range : cut(all, isTogether)) add("id：", range);
    if (!all.empty()) add(std::string("全チェック　id") + colon, all);
}

void DebugPages::setMasterCheckList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    page.tap("furnitureテーブル: "
             "csbとの整合性チェック\n\ncsbリソース内のポジション指定ノード名と前列／後列pos数指定との整合性"
             "を確認します",
             [&menu] {
                 openRanges<FurnitureEntity>(menu, MasterCheck::validateMasterFurniture, ":",
                                             [](auto&, auto&) { return false; });
             });
    auto openVisitors = [&menu](Check<VisitCharaEntity> check) {
        return [&menu, check] {
            openRanges<VisitCharaEntity>(menu, check, "：",
                                         [](auto& a, auto& b) { return a.furniture_id == b.furniture_id; });
        };
    };
    page.tap("visit_charaテーブル: データ整合性チェック\n\n以下を確認します\n・指定リソース有無\n"
             "・発生位置指定とfurnitureテーブルでの前列／後列pos数指定との整合性\n・セット発生の親指定",
             openVisitors(MasterCheck::validateMasterVisitChara));
    page.tap(
        "visit_charaテーブル: ギミックキャラチェック\n\nvisit_charaテーブルに登録されているギミックキャラcsb内に必要な"
        "Node名を確認します\n（見つからないcsbはskip）",
        openVisitors(MasterCheck::validateGimmickChara));
    page.tap("clothesテーブル: リソースチェック\n\n指定plistファイルと指定特殊csbファイルの有無を確認します",
             [] { tell("clothesテーブル: リソースチェック", MasterCheck::validateClothes(allRows<ClothesEntity>())); });
}
