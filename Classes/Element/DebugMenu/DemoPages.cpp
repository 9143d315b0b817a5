// Debug pages that preview furniture, visitors and clothes as the rooms show them.
#include "Csb/RoomScene/CSPopupRC01.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Rows.h"
#include "Element/DebugMenu/DebugPages.h"
#include "Element/DebugMenu/Ranges.h"
#include "Element/Room/RMGimmick.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"
#include "Service/Room/FurnitureService.h"
#include "engine/platform/System.h"
#include <algorithm>

using namespace engine;
using std::to_string;

// Lists the rows, the latest first. As there are many, a first page lists ranges of ids, and each leads to a page with
// its rows. `describe` returns the title of a row, and `open` is called when the row is tapped.
template <class Row>
static void openRows(DebugMenu& menu, std::vector<Row> rows, std::string (*describe)(const Row&),
                     void (*open)(DebugMenu&, const std::string& title, const Row&)) {
    std::reverse(rows.begin(), rows.end());
    auto openRange = [&menu, describe, open](const std::vector<Row>& range) {
        DebugPage& page = *menu.addListPage();
        for (const Row& row : range) {
            const std::string title = describe(row);
            page.addAction(title, [&menu, open, title, row] { open(menu, title, row); });
        }
    };
    DebugPage& page = *menu.addListPage();
    for (const auto& range : inRanges(rows))
        page.addAction("id：" + idsOf(range), [openRange, range] { openRange(range); });
}

// Opens a page with an empty stage for one preview. `onTap` may be empty.
static Panel* openStage(DebugMenu& menu, const std::string& title, std::function<void()> onTap = {}) {
    DebugPage& page = *menu.addListPage();
    auto* stage = make<Panel>();
    stage->setSize(page.size());
    stage->setBackground({255, 255, 255, 180});
    stage->setSwallowingTouches(false);
    stage->onTouch([onTap](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && onTap) onTap();
    });
    auto* caption = make<Text>(title, 30.f, Color{0, 0, 255});
    caption->setAnchor({0, 1});
    caption->setPosition({0, stage->size().height});
    stage->addChild(caption);
    page.append(stage);
    return stage;
}

// Puts the node so many points below the middle of the stage.
static void putBelowMiddle(Panel* stage, Node* node, float distance) {
    node->setAnchor({0.5f, 0.5f});
    node->setPosition({stage->size().width / 2, stage->size().height / 2 - distance});
    stage->addChild(node);
}

// ---- Furniture: a tap shows it with visitors ----

// Shows a piece of furniture on the stage, in place of the previous one. A large piece shrinks to fit.
static void showGimmick(Panel* stage, const FurnitureDTO& furniture, bool hasVisitors) {
    stage->removeChild("gimmick");
    auto* gimmick = make<RMGimmick>(furniture.csb_name, /*isSample=*/true);
    gimmick->setName("gimmick");
    const Size size = gimmick->size(), room = stage->size();
    gimmick->setScale(std::min({1.f, room.width / size.width, room.height / size.height}));
    gimmick->showGuideGrid();
    putBelowMiddle(stage, gimmick, 100);
    if (!hasVisitors) return;
    for (const auto& visitor : furnishings()->getSampleFurnitureCharaDtoList(furniture.id))
        gimmick->addSampleChara(visitor, /*isGray=*/false);
    gimmick->setCharaVisible(true);
}

static std::string describeFurniture(const FurnitureDTO& furniture) {
    return "id:" + to_string(furniture.id) + " " + furniture.name + "\n" + furniture.csb_name;
}

static void openFurniture(DebugMenu& menu, const std::string& title, const FurnitureDTO& furniture) {
    auto stage = std::make_shared<Panel*>();  // shared, since the function for the taps exists before the stage
    *stage = openStage(menu, title, [stage, furniture] { showGimmick(*stage, furniture, /*hasVisitors=*/true); });
    showGimmick(*stage, furniture, /*hasVisitors=*/false);
}

void DebugPages::setGimmickDemoList(DebugMenu& menu) {
    openRows<FurnitureDTO>(menu, furnishings()->getFurnitureDtoList(), describeFurniture, openFurniture);
}

// ---- Visitors: a tap opens the popup in which the player strokes them ----

static void openStrokePopup(DebugMenu& menu, const VisitCharaDTO& visit) {
    constexpr int roomId = 1;
    const bool isInSet = visit.master.set_visit_chara_id > 0;
    auto* popup =
        make<CSPopupRC01>(roomId, charaOf(visit.charaId), visit.master.clothes_id, visit.isLoveFilled, isInSet);
    popup->onFilledLove = [popup] {
        popup->updateLoveRate();
        popup->setTapEnabled(true);
    };
    openPopup(&menu, popup);
}

static void showVisitor(DebugMenu& menu, const std::string& title, const VisitCharaEntity& row) {
    auto clothes = rowById<ClothesEntity>(row.clothes_id);
    if (!clothes)
        return showMessageBox("clothes_id:" + to_string(row.clothes_id) + "のレコードがclothesテーブルに存在しません",
                              "着替えデータ取得失敗");
    VisitCharaDTO visit;
    visit.master = row;
    visit.charaId = clothes->chara_id;
    Panel* stage = openStage(menu, title);
    auto* chara = make<RMGimmickChara>(visit);
    chara->setScale(2.5f);
    chara->onTapChara = [&menu](const VisitCharaDTO& tapped) { openStrokePopup(menu, tapped); };
    const Node* body = need(chara, "//collision");
    const float height = body->toWorld().apply(Rect{0, 0, body->size().width, body->size().height}).height;
    putBelowMiddle(stage, chara, height / 2);  // as the visitor's origin is at the feet
    chara->show();
}

void DebugPages::setGimmickCharaDemoList(DebugMenu& menu) {
    openRows<VisitCharaEntity>(
        menu, allRows<VisitCharaEntity>(), [](const VisitCharaEntity& visit) { return visit.csb_name; }, showVisitor);
}

// ---- Clothes: each tap shows the next face ----

static void showClothes(DebugMenu& menu, const std::string& title, const ClothesEntity& clothes) {
    auto* chara = make<SGChara>(charaOf(clothes.chara_id), clothes.id);
    chara->setFace(BaseChara::FaceType::Wait);
    auto showNextFace = [chara] {
        constexpr int faceCount = 4;
        const int nextFace = (static_cast<int>(chara->getFace()) + 1) % faceCount;
        chara->setFace(BaseChara::FaceType(nextFace));
    };
    Panel* stage = openStage(menu, title, showNextFace);
    putBelowMiddle(stage, chara, 200);
}

static std::string describeClothes(const ClothesEntity& clothes) {
    return "clothes_id:" + to_string(clothes.id) + " - chara_id:" + to_string(clothes.chara_id) + "\nplist[" +
           clothes.plist_name + "]\n特殊csb[" + clothes.special_csb + "]\n" + clothes.name;
}

void DebugPages::setClothesDemoList(DebugMenu& menu) {
    openRows<ClothesEntity>(menu, allRows<ClothesEntity>(), describeClothes, showClothes);
}
