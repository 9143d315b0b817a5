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

// Gathers findings, each with the line that names its row.
struct Report {
    std::string text;
    void add(const std::string& finding, const std::string& row) {
        text += "--------------------\n" + finding + "\n" + row;
    }
};

void checkSeats(Report& report, const FurnitureEntity& furniture, const std::string& row, Node* layout) {
    std::set<int> front, back;
    for (const auto& child : layout->children()) {
        if (!child->name().starts_with("POS_") || !std::isdigit(child->name()[4])) continue;
        int seat = std::atoi(child->name().c_str() + 4);
        (isFrontSeat(seat) ? front : back).insert(seat);
    }
    auto counts = [](auto inFront, auto atBack) {
        return " 前列[" + to_string(inFront) + "] 後列[" + to_string(atBack) + "]\n";
    };
    if (static_cast<int>(front.size()) != furniture.pos_count_f ||
        static_cast<int>(back.size()) != furniture.pos_count_b)
        report.add("ポジション数がリソースと一致しません!!", row + "マスタ" +
                                                                 counts(furniture.pos_count_f, furniture.pos_count_b) +
                                                                 "リソース" + counts(front.size(), back.size()));
}

void checkPanel(Report& report, const std::string& row, Node* layout) {
    constexpr int unitWidth = 128, unitHeight = 60;
    const Node* panel = layout->child("Panel");
    if (!panel) return report.add("Panelノードが見つかりません!!", row);
    const Size size = panel->size();
    if (static_cast<int>(std::ceil(size.width)) % unitWidth == 0 &&
        static_cast<int>(std::ceil(size.height)) % unitHeight == 0)
        return;
    auto sizes = PWUtils::StringUtil::format("w[%.2f] h[%.2f]\n", static_cast<double>(size.width),
                                             static_cast<double>(size.height));
    report.add("Panelサイズw128、h60の倍数と一致しません!!", sizes + row);
}

void checkPosition(Report& report, const VisitCharaEntity& visit, const FurnitureEntity& furniture,
                   const std::string& row) {
    const bool hasFront = furniture.pos_count_f > 0, hasBack = furniture.pos_count_b > 0;
    const auto zero = [](const char* place, const char* column) {
        return std::string("出現位置：") + place + "指定ですが、furnitureテーブルの" + column + "が0になっています!!";
    };
    if (visit.position == "F") {
        if (!hasFront) report.add(zero("前列", "pos_count_f"), row);
    } else if (visit.position == "B") {
        if (!hasBack) report.add(zero("後列", "pos_count_b"), row);
    } else if (visit.position == "R") {
        if (!hasFront && !hasBack) report.add("furnitureテーブルの前列、後列ポジション数が設定されていません", row);
    } else {
        for (int seat : PWUtils::StringUtil::split_int(visit.position, ",")) {
            const bool isFront = isFrontSeat(seat);
            if (seat == 0 || seat <= (isFront ? furniture.pos_count_f : furniture.pos_count_b + firstBackSeat - 1))
                continue;
            report.add("指定位置[" + to_string(seat) + "]がfurnitureテーブルの" + (isFront ? "前列" : "後列") +
                           "pos数より大きい",
                       row);
        }
    }
}

}  // namespace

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

std::string MasterCheck::validateMasterVisitChara(const std::vector<VisitCharaEntity>& rows) {
    Report report;
    for (const VisitCharaEntity& visit : rows) {
        const std::string row = "id[" + to_string(visit.id) + "] furniture_id[" + to_string(visit.furniture_id) +
                                "] csb_name[" + visit.csb_name + "]\n";
        auto furniture = rowById<FurnitureEntity>(visit.furniture_id);
        if (!hasLayout(visit.csb_name)) {
            report.add("csbリソースが見つかりません!!", row);
            continue;
        }
        if (!furniture) {
            report.add("furnitureテーブルと連携していません", row);
            continue;
        }
        auto isParent = [&](const VisitCharaEntity& other) {
            return other.id == visit.set_visit_chara_id && other.furniture_id == visit.furniture_id;
        };
        if (visit.set_visit_chara_id > 0 && std::ranges::none_of(rows, isParent))
            report.add("セット発生の親レコードが見つかりません", row);
        checkPosition(report, visit, *furniture, row);
    }
    return report.text;
}

std::string MasterCheck::validateGimmickChara(const std::vector<VisitCharaEntity>& rows) {
    std::set<std::string> files;
    for (const VisitCharaEntity& visit : rows) files.insert(visit.csb_name);
    Report report;
    for (const std::string& file : files) {
        RefPtr<Node> layout = hasLayout(file) ? loadLayout(file) : nullptr;
        if (!layout) continue;  // reported by another check
        const std::string row = "csb_name[" + file + "]\n";
        if (!find(layout, "//eye")) report.add("csb内にeyeノードが見つかりません!!", row);
        if (!layout->child("chara"))
            report.add("csb内にcharaノードが見つかりません!!", row);
        else if (!layout->child("chara")->child("collision"))
            report.add("csb内にcollisionノードが見つかりません!!", row);
    }
    return report.text;
}

std::string MasterCheck::validateClothes(const std::vector<ClothesEntity>& rows) {
    Report report;
    for (const ClothesEntity& clothes : rows) {
        auto check = [&](const std::string& file, const char* finding) {
            if (!fileExists(file)) report.add(finding, "id[" + to_string(clothes.id) + "] " + file + "\n");
            return fileExists(file);
        };
        if (!check(clothes.plist_name + ".plist", "plistファイルが見つかりません!!") || clothes.special_csb.empty())
            continue;
        check(clothes.special_csb + ".csb", "特殊csbが見つかりません!!");
        check(clothes.special_csb + "_eye" + ".csb", "特殊csbの目パチが見つかりません!!");
    }
    return report.text;
}
