#include "Element/Room/RoomDragLayer.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "Element/Room/GridPanel.h"
#include "GameManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;
using Origin = DraggedItem::Origin;

bool RoomDragLayer::init() {
    auto listener = std::make_unique<TouchListener>();
    // Any finger may take an item later, so this follows them all.
    listener->began = [this](Touch& touch) {
        _touches.push_back(&touch);
        if (_dragged && _hold == Hold::Waiting && _dragged->contains(touch.location())) carryBy(touch);
        return true;
    };
    listener->moved = [this](Touch& touch) {
        if (isCarriedBy(touch)) move(touch);
    };
    listener->ended = listener->cancelled = [this](Touch& touch) {
        std::erase(_touches, &touch);
        if (isCarriedBy(touch)) drop();
    };
    setTouchListener(std::move(listener));
    return true;
}

// ---- Picking an item up ----

void RoomDragLayer::dragListItem(const MakeOverItemDTO& item, Vec2 finger) {
    if (_dragged) return;
    const Vec2 place = fromWorld(finger);
    if (item.type == MakeOverItemType::Bg)
        dragStart(make<DraggedWallpaper>(_room, _roomId, item), place, finger);
    else if (item.type == MakeOverItemType::Poster)
        dragStart(make<DraggedPoster>(_room, _roomId, item.poster, std::nullopt, Origin::Drawer), place, finger);
    else if (auto piece = furnishings()->getUnusedPlayerFurnitureEntity(item.furniture.id))
        dragStart(make<DraggedFurniture>(_room, _roomId, *piece), place, finger);
}

void RoomDragLayer::dragDeployedFurniture(int pieceId, Vec2 world, Vec2 finger) {
    if (auto piece = furnishings()->getPlayerFurnitureEntity(pieceId))
        dragStart(make<DraggedFurniture>(_room, _roomId, *piece), fromWorld(world), finger);
}

void RoomDragLayer::dragDeployedPoster(int posterId, Vec2 world, PosterPosType place, Vec2 finger) {
    if (auto item = rooms()->getPosterInfo(posterId))
        dragStart(make<DraggedPoster>(_room, _roomId, item->poster, place, Origin::Room), fromWorld(world), finger);
}

void RoomDragLayer::offerItem(const MakeOverItemDTO& item) {
    if (item.type == MakeOverItemType::Furniture) offerFurniture(item);
    if (item.type == MakeOverItemType::Poster) offerPoster(item);
}

void RoomDragLayer::offerFurniture(const MakeOverItemDTO& item) {
    PlayerFurnitureEntity piece = rooms()->getRoomStartWithDeployModeTarget(item);
    std::optional<Vec2> place;
    if (piece.isInUse && piece.room_id == _roomId) place = _room->setDragItem(piece.id);
    auto* dragged = make<DraggedFurniture>(_room, _roomId, piece);
    if (!dragged) return;
    // Centre the piece's slanted footprint on the floor, rather than its front edge.
    const Vec2 toFront = Vec2{GridPanel::slantOf(dragged->size()), dragged->size().height} / 2;
    dragStart(dragged, place ? fromWorld(*place) : fromWorld(_room->getFloorArea().centre()) - toFront);
    if (!place) moveBesideOthers();
}

// What is offered floats at the nearest place on which it fits; if there is none, where it is.
void RoomDragLayer::moveBesideOthers() {
    constexpr float width = 192, height = 240, cell = 60;
    std::optional<Vec2> nearest;
    for (float y = -height; y <= height; y += cell)
        for (float x = -width; x <= width; x += cell / 2) {
            const Vec2 place = _home + Vec2{x, y};
            _dragged->setPosition(place);
            if (_dragged->isPlaceable() && (!nearest || place.distance(_home) < nearest->distance(_home)))
                nearest = place;
        }
    _home = nearest.value_or(_home);
    placeAt(_home);
}

void RoomDragLayer::offerPoster(const MakeOverItemDTO& item) {
    const PosterEntity& poster = item.poster;
    const PlayerRoomEntity* room = game()->_playerRoomList.find(_roomId);
    auto frameWith = [room](int id) -> std::optional<PosterPosType> {
        if (room && room->poster_1_id == id) return PosterPosType::First;
        if (room && room->poster_2_id == id && room->hasRoomExtended) return PosterPosType::Second;
        return {};
    };
    // A new one floats where it would hang: in an empty frame, or in place of the first poster.
    const auto hungAt = frameWith(poster.id), empty = frameWith(0);
    const Vec2 place = _room->setDragPoster(hungAt ? *hungAt : empty.value_or(PosterPosType::First), poster.id);
    const Origin origin = hungAt ? Origin::Room : rooms()->getUnsedCount(item) > 0 ? Origin::Drawer : Origin::OtherRoom;
    dragStart(make<DraggedPoster>(_room, _roomId, poster, hungAt, origin), fromWorld(place));
}

void RoomDragLayer::dragStart(DraggedItem* item, Vec2 place, std::optional<Vec2> finger) {
    if (!item) return;
    _dragged = item;
    _home = place;
    _scrollPos = _room->getCurrentScrollPos();
    _hold = Hold::Waiting;
    addChild(_dragged);
    placeAt(place);
    for (auto& touch : _touches)
        if (touch->location() == finger) carryBy(*touch);
    _room->setDragState(item->type);
    setUpdating(true);
    notify(onDragStart);
}

// ---- Dragging ----

void RoomDragLayer::carryBy(Touch& finger) {
    _hold = Hold::Carried;
    _finger = &finger;
    _grip = _dragged->position() - fromWorld(finger.location());
    finger.setClaimer(this);  // keeps the lists below from scrolling
}

void RoomDragLayer::move(const Touch& finger) {
    constexpr float overTheEdge = 5;
    placeAt(fromWorld(finger.location()) + _grip);
    _room->scrollAtEdge(toWorld().apply(_dragged->boundingBox()), finger.delta().x, overTheEdge);
}

void RoomDragLayer::placeAt(Vec2 place) {
    const float top = fromWorld(Vec2{0, _dragged->getCeiling()}).y;
    _dragged->setPosition({place.x, std::min(place.y, top - _dragged->boundingBox().height)});
    _dragged->showPlaceable(_dragged->isPlaceable());
}

// Checks the place every frame, since the room may scroll under a resting finger.
void RoomDragLayer::update(float) {
    if (_dragged && !isFlying()) _dragged->showPlaceable(_dragged->isPlaceable());
}

// ---- Dropping ----

void RoomDragLayer::dragCancel() {
    if (isFlying()) land();
    if (_dragged) drop();
    if (isFlying()) land();
    if (_dragged) letGo(false);  // no place is free here, so it stays in the other room
}

void RoomDragLayer::drop() {
    _room->stopAutoScroll();
    if (_dragged->isPlaceable() && _dragged->deploy()) return dragEnd(true);
    _room->scrollToPos(_scrollPos);
    flyBack();
}

void RoomDragLayer::flyBack() {
    constexpr float seconds = 0.3f, drawerTop = 320;
    constexpr Vec2 drawer{320, 250};
    bool toDrawer = common()->isMainTutorialFinished() &&
                    (_dragged->origin == Origin::Drawer || _dragged->position().y < drawerTop);
    _hold = toDrawer ? Hold::FlyingToDrawer : Hold::FlyingHome;
    _dragged->endShowing();
    IntervalAction* flight =
        toDrawer ? together({moveTo(seconds, drawer), scaleTo(seconds, 0), fadeOut(seconds)}) : moveTo(seconds, _home);
    _dragged->run(sequence({flight, call([this] { land(); })}));
    if (toDrawer && onPutAway) onPutAway();
}

void RoomDragLayer::land() {
    if (_hold == Hold::FlyingToDrawer) return dragEnd(false);
    _dragged->setPosition(_home);
    if (_dragged->origin != Origin::OtherRoom) return dragEnd(_dragged->putBack());
    _hold = Hold::Waiting;
}

void RoomDragLayer::dragEnd(bool isPlaced) {
    _dragged->store(isPlaced);
    letGo(isPlaced);
}

void RoomDragLayer::letGo(bool isPlaced) {
    std::exchange(_dragged, nullptr)->removeFromParent();
    setUpdating(false);
    _room->setDragState({});
    notify(onDragEnd, isPlaced);
}
