#include "Element/Room/RMGimmick.h"
#include "Csb/RoomScene/CSRoomCameraSelect.h"
#include "Element/Room/GridPanel.h"
#include "engine/draw/Sprite.h"
#include <charconv>

using namespace engine;

bool RMGimmick::init() {
    BaseCsb::init();
    placeOrigin();
    findSeats();
    getCollision()->setTouchEnabled(false);
    getCollision()->setSwallowingTouches(false);
    for (Node* node : findMatching(getCsb(), ".*collision_chara_.*"))
        if (auto* widget = dynamic_cast<Widget*>(node)) widget->setSwallowingTouches(false);
    return true;
}

void RMGimmick::placeOrigin() {
    Node *floor = need(getCsb(), "Panel"), *picture = getGimmickImage();
    Vec2 origin = _isSample ? getCsb()->fromWorld(picture->toWorld(Vec2{})) : floor->position();
    getCsb()->setPosition(-origin);
    setSize(_isSample ? picture->size() * picture->scale() : floor->size());
}

Sprite* RMGimmick::getGimmickImage() const { return need<Sprite>(getCsb(), "//gimmick"); }

// ---- Visitors ----

void RMGimmick::findSeats() {
    const std::string prefix = "POS_";
    for (auto& node : getCsb()->children()) {
        const std::string& name = node->name();
        int seat = 0;
        if (name.starts_with(prefix) &&
            std::from_chars(name.data() + prefix.size(), name.data() + name.size(), seat).ec == std::errc())
            _freeSeats.emplace(seat, node.get());
    }
}

RMGimmickChara* RMGimmick::addRoomChara(const VisitCharaDTO& visit, float delay) {
    return _freeSeats.contains(visit.position) ? seat(make<RMGimmickChara>(visit, delay), visit.position) : nullptr;
}

RMGimmickChara* RMGimmick::addSampleChara(const FurnitureCharaDTO& visitor, bool isGray) {
    if (!_freeSeats.contains(visitor.seat)) return nullptr;
    auto* chara = seat(make<RMGimmickChara>(visitor), visitor.seat);
    chara->gotoFrameAndPause(visitor.sample_frame);
    if (isGray) chara->setShader();
    return chara;
}

RMGimmickChara* RMGimmick::seat(RMGimmickChara* chara, int seat) {
    Node* place = _freeSeats.extract(seat).mapped();
    Node* guestPlace = chara->getVisit().isSubChara() ? place->child("guest") : nullptr;
    (guestPlace ? guestPlace : place)->addChild(chara);
    _charas.push_back(chara);
    setNodeVisibleByPosition(seat, chara->getVisit().isSubChara());
    return chara;
}

void RMGimmick::setNodeVisibleByPosition(int seat, bool isSubChara) {
    std::string number = (seat < 10 ? "0" : "") + std::to_string(seat);
    for (const std::string& who :
         isSubChara ? std::vector<std::string>{"ANY", "SUB"} : std::vector<std::string>{"ANY", number, "ALL"}) {
        for (Node* node : findAll(getCsb(), "SHOW_" + who)) _shown.push_back(node);
        for (Node* node : findAll(getCsb(), "HIDE_" + who)) _hidden.push_back(node);
    }
    for (Node* node : _shown) node->setVisible(true);
    for (Node* node : _hidden) node->setVisible(false);
}

void RMGimmick::setCharaVisible(bool visible) {
    for (RMGimmickChara* chara : _charas) visible ? chara->show() : chara->hide();
    for (Node* node : _shown) node->setVisible(visible);
    for (Node* node : _hidden) node->setVisible(!visible);
}

void RMGimmick::setCharaTouchEnabled(bool enabled) {
    for (RMGimmickChara* chara : _charas) chara->setTouchEnabled(enabled);
}

void RMGimmick::setCameraTargetIconVisible(bool visible) {
    if (visible != _cameraTargets.empty()) return;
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

void RMGimmick::showGrid(GridType type) {
    if (type == std::exchange(_gridType, type)) return;
    if (!_grid) {
        _grid = make<GridPanel>(getPanelSize());
        need(getCsb(), "Panel")->addChild(_grid);
    }
    auto look = [](Color fill, std::uint8_t alpha) {
        return GridPanel::GridDrawParam{{fill.r, fill.g, fill.b, alpha}, {255, 255, 255, alpha}};
    };
    auto blink = [&](Color fill) { _grid->playBlinkAnimation({30, look(fill, 204), look(fill, 102)}); };
    constexpr Color white, red{255, 0, 0};
    switch (type) {
    case GridType::Placeable: return blink(white);
    case GridType::Refused: return blink(red);
    case GridType::Guide: return _grid->showGrid(look(white, 128));
    case GridType::None: return _grid->hideGrid();
    }
}
