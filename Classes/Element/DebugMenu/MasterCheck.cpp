#include "Element/DebugMenu/MasterCheck.h"
#include "DataModel/Rows.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Layout.h"
#include <algorithm>
#include <cmath>
#include <set>

using namespace engine;
using std::to_string;

namespace {

constexpr int firstBackSeat = 10;
bool isFrontSeat(int seat) { return seat >= 1 && seat < firstBackSeat; }

struct Report {
    std::string text;
    void add(const std::string& finding, const std::string& row) {
        text += "--------------------\n" + finding + "\n" + row;
    }
};

struct SeatCounts {
    int front, back;
    bool operator==(const SeatCounts&) const = default;
    std::string describe() const { return " 前列[" + to_string(front) + "] 後列[" + to_string(back) + "]\n"; }
};

// The seats for visitors are nodes with names such as POS_1 in front, and POS_10 or higher at the back.
SeatCounts countSeats(const Node* layout) {
    const std::string prefix = "POS_";
    std::set<int> frontSeats, backSeats;  // a seat can have several nodes
    for (const auto& child : layout->children()) {
        const std::string& name = child->name();
        if (!name.starts_with(prefix) || !std::isdigit(name[prefix.size()])) continue;
        const int seat = std::atoi(name.c_str() + prefix.size());
        if (isFrontSeat(seat))
            frontSeats.insert(seat);
        else
            backSeats.insert(seat);
    }
    return {static_cast<int>(frontSeats.size()), static_cast<int>(backSeats.size())};
}

void checkSeats(Report& report, const FurnitureEntity& furniture, const std::string& row, const Node* layout) {
    const SeatCounts inTable{furniture.pos_count_f, furniture.pos_count_b}, inLayout = countSeats(layout);
    if (inTable == inLayout) return;
    report.add("ポジション数がリソースと一致しません!!",
               row + "マスタ" + inTable.describe() + "リソース" + inLayout.describe());
}

// "Panel" is the floor under the furniture, and must consist of whole cells.
void checkPanel(Report& report, const std::string& row, Node* layout) {
    constexpr int unitWidth = 128, unitHeight = 60;  // a cell of the floor
    const Node* panel = layout->child("Panel");
    if (!panel) return report.add("Panelノードが見つかりません!!", row);
    const Size size = panel->size();
    const bool isWidthRight = static_cast<int>(std::ceil(size.width)) % unitWidth == 0;
    const bool isHeightRight = static_cast<int>(std::ceil(size.height)) % unitHeight == 0;
    if (isWidthRight && isHeightRight) return;
    auto sizes = PWUtils::StringUtil::format("w[%.2f] h[%.2f]\n", static_cast<double>(size.width),
                                             static_cast<double>(size.height));
    report.add("Panelサイズw128、h60の倍数と一致しません!!", sizes + row);
}

// Some visitors only take certain seats of the furniture, such as "1,2,11". Reports those that the furniture lacks. The
// seats in front count from 1, and those at the back from 10.
void checkSeatList(Report& report, const std::string& seats, const FurnitureEntity& furniture, const std::string& row) {
    const int lastFrontSeat = furniture.pos_count_f;
    const int lastBackSeat = firstBackSeat + furniture.pos_count_b - 1;
    const auto reportSeat = [&](int seat, const std::string& side) {
        report.add("指定位置[" + to_string(seat) + "]がfurnitureテーブルの" + side + "pos数より大きい", row);
    };
    for (int seat : PWUtils::StringUtil::split_int(seats, ",")) {
        const bool isFront = seat < firstBackSeat;
        if (isFront && seat > lastFrontSeat) reportSeat(seat, "前列");
        if (!isFront && seat > lastBackSeat) reportSeat(seat, "後列");
    }
}

// A visitor can only come if the furniture has a seat where they may sit. `visit.position` tells which: "F" is any
// front seat, "B" any back seat, and "R" any seat at all. Otherwise, it lists the seats.
void checkPosition(Report& report, const VisitCharaEntity& visit, const FurnitureEntity& furniture,
                   const std::string& row) {
    const bool hasFront = furniture.pos_count_f > 0, hasBack = furniture.pos_count_b > 0;
    const auto noSeat = [](const char* place, const char* column) {
        return std::string("出現位置：") + place + "指定ですが、furnitureテーブルの" + column + "が0になっています!!";
    };
    if (visit.position == "F") {
        if (!hasFront) report.add(noSeat("前列", "pos_count_f"), row);
    } else if (visit.position == "B") {
        if (!hasBack) report.add(noSeat("後列", "pos_count_b"), row);
    } else if (visit.position == "R") {
        if (!hasFront && !hasBack) report.add("furnitureテーブルの前列、後列ポジション数が設定されていません", row);
    } else {
        checkSeatList(report, visit.position, furniture, row);
    }
}

}  // namespace

// Each piece of furniture needs a layout with its picture ("gimmick"), the floor that it covers ("Panel"), and as many
// seats for visitors as the table says.
std::string MasterCheck::validateMasterFurniture(const std::vector<FurnitureEntity>& rows) {
    Report report;
    for (const FurnitureEntity& furniture : rows) {
        const std::string row = "id[" + to_string(furniture.id) + "] " + furniture.csb_name + "\n";
        RefPtr<Node> layout = hasLayout(furniture.csb_name) ? loadLayout(furniture.csb_name) : nullptr;
        if (!layout) {
            report.add("csbリソースが見つかりません!!", row);
            continue;
        }
        checkSeats(report, furniture, row, layout);
        Node* gimmick = find(layout, "//gimmick");
        if (!gimmick)
            report.add("gimmickノードが見つかりません!!", row);
        else if (!dynamic_cast<Sprite*>(gimmick))
            report.add("gimmickノードの形式がSpriteでない!!", row);
        checkPanel(report, row, layout);
    }
    return report.text;
}

// Looks for faults in the table of visitors. Each visitor comes for one kind of furniture in the player's rooms, and
// needs a layout and a seat there.
std::string MasterCheck::validateMasterVisitChara(const std::vector<VisitCharaEntity>& rows) {
    Report report;
    for (const VisitCharaEntity& visit : rows) {
        const std::string row = "id[" + to_string(visit.id) + "] furniture_id[" + to_string(visit.furniture_id) +
                                "] csb_name[" + visit.csb_name + "]\n";
        if (!hasLayout(visit.csb_name)) {
            report.add("csbリソースが見つかりません!!", row);
            continue;
        }
        const auto furniture = rowById<FurnitureEntity>(visit.furniture_id);
        if (!furniture) {
            report.add("furnitureテーブルと連携していません", row);
            continue;
        }
        // Some visitors only come together, as a set. `set_visit_chara_id` is the id of its first visitor, who must be
        // in the table, for the same furniture.
        const bool isInSet = visit.set_visit_chara_id > 0;
        auto isFirstOfSet = [&](const VisitCharaEntity& other) {
            return other.id == visit.set_visit_chara_id && other.furniture_id == visit.furniture_id;
        };
        if (isInSet && std::ranges::none_of(rows, isFirstOfSet))
            report.add("セット発生の親レコードが見つかりません", row);
        checkPosition(report, visit, *furniture, row);  // reports a visitor for whom the furniture has no seat
    }
    return report.text;
}

// How the visitors to the player's rooms are drawn: each layout needs blinking eyes, and the area "collision" for taps.
std::string MasterCheck::validateGimmickChara(const std::vector<VisitCharaEntity>& rows) {
    std::set<std::string> files;
    for (const VisitCharaEntity& visit : rows) files.insert(visit.csb_name);
    Report report;
    for (const std::string& file : files) {
        RefPtr<Node> layout = hasLayout(file) ? loadLayout(file) : nullptr;
        if (!layout) continue;  // reported by validateMasterVisitChara()
        const std::string row = "csb_name[" + file + "]\n";
        if (!find(layout, "//eye")) report.add("csb内にeyeノードが見つかりません!!", row);
        if (!layout->child("chara"))
            report.add("csb内にcharaノードが見つかりません!!", row);
        else if (!layout->child("chara")->child("collision"))
            report.add("csb内にcollisionノードが見つかりません!!", row);
    }
    return report.text;
}

// All clothes have a sheet of pictures. Some also have a layout, with another for the blinking eyes.
std::string MasterCheck::validateClothes(const std::vector<ClothesEntity>& rows) {
    Report report;
    for (const ClothesEntity& clothes : rows) {
        auto reportIfMissing = [&](const std::string& file, const char* finding) {
            if (!fileExists(file)) report.add(finding, "id[" + to_string(clothes.id) + "] " + file + "\n");
        };
        const std::string sheet = clothes.plist_name + ".plist";
        reportIfMissing(sheet, "plistファイルが見つかりません!!");
        const bool hasOwnLayout = !clothes.special_csb.empty();
        if (!fileExists(sheet) || !hasOwnLayout) continue;
        reportIfMissing(clothes.special_csb + ".csb", "特殊csbが見つかりません!!");
        reportIfMissing(clothes.special_csb + "_eye" + ".csb", "特殊csbの目パチが見つかりません!!");
    }
    return report.text;
}
