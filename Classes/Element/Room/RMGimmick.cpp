#include "Element/Room/RMGimmick.h"
#include "Csb/RoomScene/CSRoomCameraSelect.h"
#include "Element/Room/GridPanel.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"
#include <charconv>

using namespace engine;

bool RMGimmick::init() {
    BaseCsb::init();
    initPositionAndSize();
    findFreeSeats();
    getCollision()->setTouchEnabled(false);  // until the player moves furniture
    // A finger that goes down on the furniture or on a visitor can also scroll the room.
    getCollision()->setSwallowingTouches(false);
    for (Node* node : findMatching(getCsb(), ".*collision_chara_.*"))
        if (auto* widget = dynamic_cast<Widget*>(node)) widget->setSwallowingTouches(false);
    return true;
}

// Lets this node have the position and size of the cells under the furniture. A sample has those of the picture.
void RMGimmick::initPositionAndSize() {
    const Node* cells = need(getCsb(), "Panel");
    const Sprite* picture = getGimmickImage();
    if (_isSample) {
        getCsb()->setPosition(-getCsb()->fromWorld(picture->toWorld(Vec2{})));
        setSize(picture->size() * picture->scale());
    } else {
        getCsb()->setPosition(-cells->position());
        setSize(cells->size());
    }
}

Sprite* RMGimmick::getGimmickImage() const { return need<Sprite>(getCsb(), "//gimmick"); }

// ---- Visitors ----

// The seats are the nodes "POS_1", "POS_2" and so on.
void RMGimmick::findFreeSeats() {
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

RMGimmickChara* RMGimmick::addSampleChara(const FurnitureCharaDTO& visitor, bool isGray) {
    if (!_freeSeats.contains(visitor.seat)) return nullptr;
    auto* chara = make<RMGimmickChara>(visitor);
    seatVisitor(chara, visitor.seat);
    chara->gotoFrameAndPause(visitor.sample_frame);
    if (isGray) chara->setShader();
    return chara;
}

// Puts the visitor on the seat. Sub characters are smaller, and may have a place of their own there.
void RMGimmick::seatVisitor(RMGimmickChara* chara, int seat) {
    const bool isSubChara = chara->getVisit().isSubChara();
    Node* seatNode = _freeSeats.at(seat);
    _freeSeats.erase(seat);
    Node* guestNode = isSubChara ? seatNode->child("guest") : nullptr;
    Node* place = guestNode ? guestNode : seatNode;
    place->addChild(chara);
    _charas.push_back(chara);
    setNodeVisibleByPosition(seat, isSubChara);  // some furniture looks different while this seat is taken
}

// Some parts of the furniture look different when it has visitors. Their nodes are named after the visitor on whom they
// depend: "SHOW_01" is visible only while a traveller is on seat 1, and "HIDE_ANY" only while there is no visitor.
void RMGimmick::setNodeVisibleByPosition(int seat, bool isSubChara) {
    std::vector<std::string> endings{"ANY"};
    if (isSubChara) {
        endings.push_back("SUB");
    } else {
        endings.push_back(PWUtils::StringUtil::padded(seat, 2));
        endings.push_back("ALL");
    }
    for (const std::string& ending : endings) {
        for (Node* node : findAll(getCsb(), "SHOW_" + ending)) _shown.push_back(node);
        for (Node* node : findAll(getCsb(), "HIDE_" + ending)) _hidden.push_back(node);
    }
    for (Node* node : _shown) node->setVisible(true);
    for (Node* node : _hidden) node->setVisible(false);
}

// Also shows or hides the parts of the furniture that look different with visitors.
void RMGimmick::setCharaVisible(bool visible) {
    for (RMGimmickChara* chara : _charas) {
        if (visible)
            chara->show();
        else
            chara->hide();
    }
    for (Node* node : _shown) node->setVisible(visible);
    for (Node* node : _hidden) node->setVisible(!visible);
}

void RMGimmick::setCharaTouchEnabled(bool enabled) {
    for (RMGimmickChara* chara : _charas) chara->setTouchEnabled(enabled);
}

// Shows a mark over each visitor. The player taps one to take a photo of that visitor.
void RMGimmick::setCameraTargetIconVisible(bool visible) {
    const bool isVisible = !_cameraTargets.empty();
    if (visible == isVisible) return;
    for (CSRoomCameraSelect* target : _cameraTargets) target->removeFromParent();
    _cameraTargets.clear();
    if (!visible) return;
    for (RMGimmickChara* chara : _charas) {
        auto* target = make<CSRoomCameraSelect>();
        target->setPosition(getCsb()->fromWorld(chara->toWorld(Vec2{})));
        target->onSelect = [this, chara](Vec2 place) { notify(onTapCameraTarget, chara->getVisit(), place); };
        getCsb()->addChild(target, topmost);
        _cameraTargets.push_back(target);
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

// Shows the cells that the furniture covers. They blink: white where the furniture fits, red where it does not.
void RMGimmick::showGrid(GridType type) {
    if (type == _gridType) return;
    _gridType = type;
    if (!_grid) {
        _grid = make<GridPanel>(getPanelSize());
        need(getCsb(), "Panel")->addChild(_grid);
    }
    auto blink = [this](Color fill) {
        constexpr int frames = 30;
        _grid->playBlinkAnimation({frames, translucentCells(fill, 204), translucentCells(fill, 102)});
    };
    constexpr Color white, red{255, 0, 0};
    switch (type) {
    case GridType::Placeable: blink(white); break;
    case GridType::Refused: blink(red); break;
    case GridType::Guide: _grid->showGrid(translucentCells(white, 128)); break;
    case GridType::None: _grid->hideGrid(); break;
    }
}
