// Debug pages that preview furniture, visitors and clothes as in the rooms.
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

template <class Row> using Describe = std::string (*)(const Row&);
template <class Row> using Preview = void (*)(DebugMenu&, const std::string& title, const Row&);

template <class Row>
static void listRows(DebugMenu& menu, const std::vector<Row>& rows, Describe<Row> describe, Preview<Row> preview) {
    DebugPage& page = *menu.addListPage();
    for (const Row& row : rows) {
        const std::string title = describe(row);
        page.addAction(title, [&menu, preview, title, row] { preview(menu, title, row); });
    }
}

// For long tables: an entry for each range of ids.
template <class Row>
static void listRanges(DebugMenu& menu, std::vector<Row> rows, Describe<Row> describe, Preview<Row> preview) {
    std::reverse(rows.begin(), rows.end());
    DebugPage& page = *menu.addListPage();
    for (const auto& range : inRanges(rows))
        page.addAction("id：" + idsOf(range),
                       [&menu, range, describe, preview] { listRows<Row>(menu, range, describe, preview); });
}

// Opens an empty page, on which the caller then shows a piece of furniture or a character.
static Panel* openStage(DebugMenu& menu, const std::string& title, std::function<void()> onTap = {}) {
    DebugPage& page = *menu.addListPage();
    auto* stage = make<Panel>();
    stage->setSize(page.size());
    stage->setBackground({255, 255, 255, 180});
    stage->setSwallowingTouches(false);  // a swipe still leads back
    stage->setTouchFunction([onTap](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && onTap) onTap();
    });
    auto* caption = make<Text>(title, 30.f, Color{0, 0, 255});
    caption->setAnchor({0, 1});
    caption->setPosition({0, stage->size().height});
    stage->addChild(caption);
    page.append(stage);
    return stage;
}

static void putBelowMiddle(Panel* stage, Node* node, float distance) {
    node->setAnchor({0.5f, 0.5f});
    node->setPosition({stage->size().width / 2, stage->size().height / 2 - distance});
    stage->addChild(node);
}

// ---- Furniture: a tap shows it with visitors ----

// A gimmick is a piece of furniture with its visitors.
static void showGimmick(Panel* stage, const FurnitureDTO& furniture, bool hasVisitors) {
    stage->removeChild("gimmick");
    auto* gimmick = make<RMGimmick>(furniture.csb_name, /*isSample=*/true);
    gimmick->setName("gimmick");
    const Size size = gimmick->size(), available = stage->size();
    gimmick->setScale(std::min({1.f, available.width / size.width, available.height / size.height}));
    gimmick->showGuideGrid();
    putBelowMiddle(stage, gimmick, /*distance=*/100);
    if (!hasVisitors) return;
    for (const auto& visitor : furnishings()->getSampleFurnitureCharaDtoList(furniture.id))
        gimmick->addSampleChara(visitor, /*isGray=*/false);
    gimmick->setCharaVisible(true);
}

static std::string describeFurniture(const FurnitureDTO& furniture) {
    return "id:" + to_string(furniture.id) + " " + furniture.name + "\n" + furniture.csb_name;
}

static void openFurniture(DebugMenu& menu, const std::string& title, const FurnitureDTO& furniture) {
    auto stage = std::make_shared<Panel*>();  // openStage() needs the tap handler before it returns the stage
    *stage = openStage(menu, title, [stage, furniture] { showGimmick(*stage, furniture, /*hasVisitors=*/true); });
    showGimmick(*stage, furniture, /*hasVisitors=*/false);
}

void DebugPages::setGimmickDemoList(DebugMenu& menu) {
    listRanges<FurnitureDTO>(menu, furnishings()->getFurnitureDtoList(), describeFurniture, openFurniture);
}

// ---- Visitors: a tap opens the popup in which the player strokes them ----

// In their rooms, players stroke a visitor to win the character's love. Here, developers try it out.
static void openStrokePopup(DebugMenu& menu, const VisitCharaDTO& visit) {
    constexpr int firstRoom = 1;
    const bool isInSet = visit.master.set_visit_chara_id > 0;  // comes and leaves together with other visitors
    auto* popup =
        make<CSPopupRC01>(firstRoom, charaOf(visit.charaId), visit.master.clothes_id, visit.isLoveFilled, isInSet);
    // When the player has stroked the visitor enough, the popup ignores taps until this function enables them.
    popup->onFilledLove = [popup] {
        popup->updateLoveRate();
        popup->setTapEnabled(true);
    };
    openPopup(&menu, popup);
}

static float enlargedHeight(const Node* node) {
    return node->toWorld().apply(Rect{0, 0, node->size().width, node->size().height}).height;
}

// Lets developers see a visitor without waiting for a visit.
static void showVisitor(DebugMenu& menu, const std::string& title, const VisitCharaEntity& row) {
    auto clothes = rowById<ClothesEntity>(row.clothes_id);
    if (!clothes)  // only the clothes tell which character to show
        return showMessageBox("clothes_id:" + to_string(row.clothes_id) + "のレコードがclothesテーブルに存在しません",
                              "着替えデータ取得失敗");
    VisitCharaDTO visit;
    visit.master = row;
    visit.charaId = clothes->chara_id;
    Panel* stage = openStage(menu, title);
    auto* chara = make<RMGimmickChara>(visit);
    chara->setScale(2.5f);
    chara->onTapVisitor = [&menu](const VisitCharaDTO& tapped) { openStrokePopup(menu, tapped); };
    const float bodyHeight = enlargedHeight(need(chara, "//collision"));
    putBelowMiddle(stage, chara, bodyHeight / 2);  // centres the body, as the position is at the feet
    chara->show();
}

void DebugPages::setGimmickCharaDemoList(DebugMenu& menu) {
    listRanges<VisitCharaEntity>(
        menu, allRows<VisitCharaEntity>(), [](const VisitCharaEntity& visit) { return visit.csb_name; }, showVisitor);
}

// ---- Clothes: each tap shows the next face ----

static void showNextFace(SGChara* chara) {
    constexpr int faceCount = 4;
    const int nextFace = (static_cast<int>(chara->getFace()) + 1) % faceCount;
    chara->setFace(BaseChara::FaceType(nextFace));
}

static void showClothes(DebugMenu& menu, const std::string& title, const ClothesEntity& clothes) {
    auto* chara = make<SGChara>(charaOf(clothes.chara_id), clothes.id);
    chara->setFace(BaseChara::FaceType::Wait);
    Panel* stage = openStage(menu, title, [chara] { showNextFace(chara); });
    putBelowMiddle(stage, chara, /*distance=*/200);
}

static std::string describeClothes(const ClothesEntity& clothes) {
    return "clothes_id:" + to_string(clothes.id) + " - chara_id:" + to_string(clothes.chara_id) + "\nplist[" +
           clothes.plist_name + "]\n特殊csb[" + clothes.special_csb + "]\n" + clothes.name;
}

void DebugPages::setClothesDemoList(DebugMenu& menu) {
    listRanges<ClothesEntity>(menu, allRows<ClothesEntity>(), describeClothes, showClothes);
}
