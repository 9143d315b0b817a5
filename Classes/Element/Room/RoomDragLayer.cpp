#include "Element/Room/RoomDragLayer.h"
#include "Csb/RoomScene/CSRoomFurniture.h"
#include "Element/Room/GridPanel.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr float screenTop = 1136, drawerTop = 320;

bool RoomDragLayer::init() {
    auto listener = std::make_unique<TouchListener>();
    listener->began = [this](Touch& touch) {
        if (_touch && !_touch->isOver()) return false;
        _touch = &touch;
        if (_dragged && _hold == Hold::Waiting && isUnderFinger()) {
            _grip = _dragged->position() - getFinger();
            _hold = Hold::Carried;
        }
        return true;
    };
    listener->moved = [this](Touch& touch) { move(touch); };
    listener->ended = listener->cancelled = [this](Touch&) {
        if (_dragged && _hold == Hold::Carried) drop();
    };
    setTouchListener(std::move(listener));
    return true;
}

// ---- Picking an item up ----

void RoomDragLayer::dragListItem(const MakeOverItemDTO& item) {
    if (_dragged || !_touch) return;
    if (item.type == MakeOverItemType::Furniture) {
        if (auto piece = furnishings()->getUnusedPlayerFurnitureEntity(item.furniture.id))
            dragFurniture(*piece, std::nullopt);
    } else if (item.type == MakeOverItemType::Poster) {
        _hungAt = {};
        dragPoster(item.poster, std::nullopt);
    } else {
        dragWallpaper(item);
    }
}

void RoomDragLayer::dragDeployedFurniture(int pieceId, Vec2 world) {
    if (auto piece = furnishings()->getPlayerFurnitureEntity(pieceId)) dragFurniture(*piece, world);
}

void RoomDragLayer::dragDeployedPoster(int posterId, Vec2 world, PosterPosType place) {
    _hungAt = place;
    if (auto item = rooms()->getPosterInfo(posterId)) dragPoster(item->poster, world);
}

void RoomDragLayer::offerItem(const MakeOverItemDTO& item) {
    Vec2 middle = _room->getFloorArea().centre();
    _touch = nullptr;
    if (item.type == MakeOverItemType::Furniture) {
        PlayerFurnitureEntity piece = rooms()->getRoomStartWithDeployModeTarget(item);
        std::optional<Vec2> place;
        if (piece.isInUse && piece.room_id == _roomId) place = _room->setDragItem(piece.id);
        if (!dragFurniture(piece, place) || place) return;
        // Centre the piece's slanted footprint on the floor, rather than its front edge.
        _home = fromWorld(middle) - Vec2{GridPanel::slantOf(_dragged->size()), _dragged->size().height} / 2;
        placeAt(_home);
    } else if (item.type == MakeOverItemType::Poster) {
        const PlayerRoomEntity* room = game()->_playerRoomList.find(_roomId);
        _hungAt = {};
        if (room && room->poster_1_id == item.poster.id)
            _hungAt = PosterPosType::First;
        else if (room && room->poster_2_id == item.poster.id)
            _hungAt = PosterPosType::Second;
        dragPoster(item.poster, _hungAt ? _room->setDragPoster(*_hungAt) : middle);
        _isFromRoom = _hungAt.has_value();
    }
}

bool RoomDragLayer::dragFurniture(const PlayerFurnitureEntity& piece, std::optional<Vec2> from) {
    auto furniture = furnishings()->getFurnitureDTO(piece.furniture_id);
    if (!furniture) return false;
    _piece = piece;
    auto* gimmick = make<RMGimmick>(furniture->csb_name);
    gimmick->setName("gimmick");
    Vec2 place = fromWorld(from.value_or(_touch ? _touch->location() : Vec2{}));
    dragStart(gimmick, MakeOverItemType::Furniture, place, from.has_value());
    return true;
}

void RoomDragLayer::dragPoster(const PosterEntity& poster, std::optional<Vec2> from) {
    constexpr int translucent = 127;
    auto* picture = make<Sprite>(poster.image);
    if (!picture) return;
    _poster = poster;
    picture->setName("poster");
    picture->setOpacity(translucent);
    dragStart(picture, MakeOverItemType::Poster, from ? fromWorld(*from) : getFinger(), from.has_value());
}

void RoomDragLayer::dragWallpaper(const MakeOverItemDTO& item) {
    constexpr float scale = 1.5f;
    _bg = item.bg;
    auto* cell = make<CSRoomFurniture>();
    cell->setName("bg");
    cell->setDTO(item);
    cell->setScale(scale);
    cell->setTouchEnabled(false);
    dragStart(cell, MakeOverItemType::Bg, getFinger(), false);
}

void RoomDragLayer::dragStart(Node* look, MakeOverItemType type, Vec2 place, bool isFromRoom) {
    _look = look;
    _look->setAnchor({0, 0});
    _look->setCascading(true);
    _dragged = make<Node>();
    _dragged->setSize(look->size());
    _dragged->setCascading(true);
    // A wallpaper's list cell is drawn around its origin; it too is held above the finger.
    _dragged->setAnchor(type == MakeOverItemType::Bg ? Vec2{0, -0.5f} : Vec2{0.5f, 0});
    _dragged->addChild(look);
    _type = type;
    _isFromRoom = isFromRoom;
    _home = place;
    _scrollPos = _room->getCurrentScrollPos();
    bool isHeld = _touch && !_touch->isOver();
    _hold = isHeld ? Hold::Carried : Hold::Waiting;
    if (isHeld) {
        _grip = place - getFinger();
        _touch->setTaker(this);  // keeps the lists below from scrolling
    }
    addChild(_dragged);
    placeAt(place);
    _room->setDragState(type);
    setUpdating(true);
    notify(onDragStart);
}

// Furniture is tested against its pictures, which are taller than the cells that it stands on.
bool RoomDragLayer::isUnderFinger() const {
    if (_type != MakeOverItemType::Furniture) return _dragged->boundingBox().contains(getFinger());
    auto seen = static_cast<RMGimmick*>(_look)->getImageRectList();
    return std::ranges::any_of(seen, [this](const Rect& rect) { return rect.contains(_touch->location()); });
}

// ---- Dragging ----

void RoomDragLayer::move(Touch& touch) {
    constexpr float overTheEdge = 5;
    if (!_dragged || _hold != Hold::Carried) return;
    placeAt(getFinger() + _grip);
    _room->scrollAtEdge(toWorld().apply(_dragged->boundingBox()), touch.delta().x, overTheEdge);
}

void RoomDragLayer::placeAt(Vec2 place) {
    float top = _type == MakeOverItemType::Furniture ? fromWorld(Vec2{0, _room->getFloorArea().top()}).y : screenTop;
    _dragged->setPosition({place.x, std::min(place.y, top - _dragged->boundingBox().height)});
    showPlaceable();
}

void RoomDragLayer::showPlaceable() {
    constexpr Color white, red{255, 0, 0};
    bool isPlaceable = _room->canAddItem(_dragged, _type);
    if (_type == MakeOverItemType::Furniture)
        static_cast<RMGimmick*>(_look)->showGrid(isPlaceable);
    else if (_type == MakeOverItemType::Bg)
        static_cast<CSRoomFurniture*>(_look)->showDeployMask(isPlaceable);
    else
        _look->setColor(isPlaceable ? white : red);
}

// Checks the place every frame, since the room may scroll under a resting finger.
void RoomDragLayer::update(float) {
    if (_dragged && !isFlying()) showPlaceable();
}

// ---- Dropping ----

void RoomDragLayer::dragCancel() {
    if (_dragged && !isFlying()) drop();
    if (_dragged) land();
}

void RoomDragLayer::drop() {
    _room->stopAutoScroll();
    if (_room->canAddItem(_dragged, _type) && deploy()) return dragEnd(true);
    _room->scrollToPos(_scrollPos);
    flyBack();
}

bool RoomDragLayer::deploy() {
    if (_type == MakeOverItemType::Furniture) return _room->deployNewItem(_dragged, _piece);
    if (_type == MakeOverItemType::Poster) return (_hangsAt = _room->deployNewPoster(_dragged, _poster)).has_value();
    return true;
}

void RoomDragLayer::flyBack() {
    constexpr float seconds = 0.3f;
    constexpr Vec2 drawer{320, 250};
    bool toDrawer = common()->isMainTutorialFinished() && (!_isFromRoom || _dragged->position().y < drawerTop);
    _hold = toDrawer ? Hold::FlyingToDrawer : Hold::FlyingHome;
    if (_type == MakeOverItemType::Furniture) static_cast<RMGimmick*>(_look)->hideGrid();
    IntervalAction* flight =
        toDrawer ? together({moveTo(seconds, drawer), scaleTo(seconds, 0), fadeOut(seconds)}) : moveTo(seconds, _home);
    _dragged->run(sequence({flight, call([this] { land(); })}));
    if (toDrawer && onPutAway) onPutAway();
}

void RoomDragLayer::land() {
    if (_hold == Hold::FlyingToDrawer) return dragEnd(false);
    _dragged->setPosition(_home);
    if (_type == MakeOverItemType::Furniture)
        return dragEnd(_isFromRoom ? _room->replaceItem(_piece) : _room->deployNewItem(_dragged, _piece));
    bool hangsAgain = _type == MakeOverItemType::Poster && _hungAt;
    if (hangsAgain) {
        _hangsAt = _hungAt;
        _room->deployPoster(_poster, *_hungAt);
    }
    dragEnd(hangsAgain);
}

void RoomDragLayer::dragEnd(bool isPlaced) {
    store(isPlaced);
    std::exchange(_dragged, nullptr)->removeFromParent();
    setUpdating(false);
    _room->setDragState({});
    notify(onDragEnd, isPlaced);
}

void RoomDragLayer::store(bool isPlaced) {
    if (_type == MakeOverItemType::Bg && isPlaced) {
        rooms()->changeBg(_roomId, _bg.id);
        _room->updateBG();
    } else if (_type == MakeOverItemType::Poster) {
        if (isPlaced && !_hungAt) rooms()->releasePoster(_poster.id);
        if (isPlaced)
            rooms()->putPoster(_roomId, _poster.id, *_hangsAt, _hungAt && _hungAt != _hangsAt);
        else if (_hungAt)
            rooms()->popPoster(_roomId, *_hungAt);
    } else if (_type == MakeOverItemType::Furniture) {
        _piece.room_id = _roomId;
        if (isPlaced)
            rooms()->putFurniture(_piece);
        else
            rooms()->popFurniture(_piece);
    }
}
