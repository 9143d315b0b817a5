#include "Element/Room/RMGimmick.h"
#include "Csb/RoomScene/CSRoomCameraSelect.h"
#include "Element/Room/GridPanel.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"
#include <charconv>

using namespace engine;

// Loads a piece of furniture for the player's room. Its visitors are added later.
bool RMGimmick::init() {
    BaseCsb::init();
    initPositionAndSize();
    findSeats();
    Widget* furnitureArea = getCollision();
    furnitureArea->setTouchEnabled(false);                    // can be touched only while the player may move furniture
    furnitureArea->setSwallowingTouches(false);               // the touch can also scroll the room
    const std::string visitorAreas = ".*collision_chara_.*";  // where the player can touch visitors
    for (Node* node : findMatching(getCsb(), visitorAreas))
        if (auto* area = dynamic_cast<Widget*>(node)) area->setSwallowingTouches(false);
    return true;
}

// In a room, this node covers exactly the part of the floor on which the furniture stands. In a preview, such as in the
// shop, there is no floor, and it covers the furniture's picture. The layout moves to fit.
void RMGimmick::initPositionAndSize() {
    const Node* cells = need(getCsb(), "Panel");  // the floor under the furniture
    const Sprite* picture = getGimmickImage();
    if (_isSample) {
        const Vec2 lowerLeftOfPicture = getCsb()->fromWorld(picture->toWorld(Vec2{}));
        getCsb()->setPosition(-lowerLeftOfPicture);
        setSize(picture->size() * picture->scale());
    } else {
        getCsb()->setPosition(-cells->position());
        setSize(cells->size());
    }
}

Sprite* RMGimmick::getGimmickImage() const { return need<Sprite>(getCsb(), "//gimmick"); }

// ---- Visitors ----

// In the furniture's layout, the node "POS_1" is the first seat for a visitor, and so on.
void RMGimmick::findSeats() {
    const std::string prefix = "POS_";
    for (const auto& node : getCsb()->children()) {
        const std::string& name = node->name();
        if (!name.starts_with(prefix)) continue;
        int seat = 0;
        const auto parsed = std::from_chars(name.data() + prefix.size(), name.data() + name.size(), seat);
        const bool isNumber = parsed.ec == std::errc();
        if (isNumber) _freeSeats.emplace(seat, node.get());
    }
}

RMGimmickChara* RMGimmick::addRoomChara(const VisitCharaDTO& visit, float delay) {
    if (!_freeSeats.contains(visit.position)) return nullptr;
    auto* chara = make<RMGimmickChara>(visit, delay);
    seatVisitor(chara, visit.position);
    return chara;
}

// Shows a visitor, who does not move, in a preview of the furniture, such as in the shop.
RMGimmickChara* RMGimmick::addSampleChara(const FurnitureCharaDTO& visitor, bool isGray) {
    if (!_freeSeats.contains(visitor.seat)) return nullptr;  // taken, or missing in the furniture's layout
    auto* chara = make<RMGimmickChara>(visitor);
    seatVisitor(chara, visitor.seat);
    chara->gotoFrameAndPause(visitor.sample_frame);
    if (isGray) chara->setShader();
    return chara;
}

void RMGimmick::seatVisitor(RMGimmickChara* chara, int seat) {
    const bool isSubChara = chara->getVisit().isSubChara();
    Node* place = _freeSeats.at(seat);
    Node* placeForSubChara = place->child("guest");  // sub characters are smaller than the main characters
    if (isSubChara && placeForSubChara) place = placeForSubChara;
    place->addChild(chara);
    _freeSeats.erase(seat);
    _charas.push_back(chara);
    setNodeVisibleByPosition(seat, isSubChara);  // some furniture looks different while this seat is taken
}

// Called when a visitor has sat down. Some parts of the furniture only appear with certain visitors ("SHOW_..."), and
// others disappear ("HIDE_..."). In their names, "ANY" stands for everybody, "SUB" for sub characters, "ALL" for main
// characters, and "01" for a main character on seat 1.
void RMGimmick::setNodeVisibleByPosition(int seat, bool isSubChara) {
    std::vector<std::string> endings;
    if (isSubChara)
        endings = {"ANY", "SUB"};
    else
        endings = {"ANY", PWUtils::StringUtil::padded(seat, 2), "ALL"};
    for (const std::string& ending : endings) {
        for (Node* node : findAll(getCsb(), "SHOW_" + ending)) {
            node->setVisible(true);
            _shownWithVisitors.push_back(node);
        }
        for (Node* node : findAll(getCsb(), "HIDE_" + ending)) {
            node->setVisible(false);
            _hiddenWithVisitors.push_back(node);
        }
    }
}

// The visitors are hidden while the player arranges the furniture. Meanwhile, it looks as if nobody sat there: some of
// its parts are only shown with visitors, and others only without.
void RMGimmick::setCharaVisible(bool visible) {
    for (RMGimmickChara* chara : _charas) {
        if (visible)
            chara->show();
        else
            chara->hide();
    }
    for (Node* node : _shownWithVisitors) node->setVisible(visible);
    for (Node* node : _hiddenWithVisitors) node->setVisible(!visible);
}

void RMGimmick::setCharaTouchEnabled(bool enabled) {
    for (RMGimmickChara* chara : _charas) chara->setTouchEnabled(enabled);
}

// The player taps a mark over a visitor to take a photo of this character.
void RMGimmick::setCameraTargetIconVisible(bool visible) {
    if (!visible) {
        for (CSRoomCameraSelect* mark : _photoMarks) mark->removeFromParent();
        _photoMarks.clear();
        return;
    }
    const bool areMarksVisible = !_photoMarks.empty();
    if (areMarksVisible) return;
    for (RMGimmickChara* chara : _charas) {
        auto* mark = make<CSRoomCameraSelect>();
        mark->setPosition(getCsb()->fromWorld(chara->toWorld(Vec2{})));
        mark->onSelect = [this, chara](Vec2 place) { notify(onTapPhotoMark, chara->getVisit(), place); };
        getCsb()->addChild(mark, topmost);
        _photoMarks.push_back(mark);
    }
}

std::vector<Rect> RMGimmick::getImageRectList() const {
    auto inWorld = [](const Node* node) {
        return node->toWorld().apply(Rect{0, 0, node->size().width, node->size().height});
    };
    std::vector<Rect> rects{inWorld(getGimmickImage())};
    for (const RMGimmickChara* chara : _charas) rects.push_back(inWorld(chara->getCollision()));
    return rects;
}

// ---- The grid cells under the piece ----

static GridPanel::GridDrawParam translucentCells(Color fill, std::uint8_t alpha) {
    return {.fill = {fill.r, fill.g, fill.b, alpha}, .border = {255, 255, 255, alpha}};
}

static void blink(GridPanel* cells, Color fill) {
    constexpr int frames = 30;
    constexpr std::uint8_t strong = 204, faint = 102;
    cells->playBlinkAnimation({frames, translucentCells(fill, strong), translucentCells(fill, faint)});
}

// While the player drags furniture, the cells under the dragged piece tell whether it fits there: they blink white, or
// red if it does not fit. Those under the other furniture (Guide) show which places are taken.
void RMGimmick::showGrid(GridType type) {
    if (type == _gridType) return;  // else each frame of a drag would restart the blinking
    _gridType = type;
    if (!_grid) {
        _grid = make<GridPanel>(getPanelSize());
        need(getCsb(), "Panel")->addChild(_grid);
    }
    constexpr Color white, red{255, 0, 0};
    constexpr std::uint8_t halfTransparent = 128;
    switch (type) {
    case GridType::Placeable: blink(_grid, white); break;
    case GridType::Refused: blink(_grid, red); break;
    case GridType::Guide: _grid->showGrid(translucentCells(white, halfTransparent)); break;
    case GridType::None: _grid->hideGrid(); break;
    }
}
