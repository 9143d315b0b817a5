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
    // Follows all fingers, as any of them may pick up an item later.
    listener->began = [this](Touch& touch) {
        _touches.push_back(&touch);
        const bool canPickUp = _dragged && _state == State::Waiting;
        if (canPickUp && _dragged->contains(touch.location())) pickUp(touch);
        return true;
    };
    listener->moved = [this](Touch& touch) {
        if (isCarriedBy(touch)) moveWithFinger(touch);
    };
    listener->ended = listener->cancelled = [this](Touch& touch) {
        std::erase(_touches, &touch);
        if (isCarriedBy(touch)) drop();
    };
    setTouchListener(std::move(listener));
    return true;
}

// ---- Picking an item up ----

// Called when the player pulls an item out of the drawer.
void RoomDragLayer::dragFromDrawer(const MakeOverItemDTO& item, Vec2 finger) {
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

// If the piece is in this room already, the player can drag it from its place. Otherwise it appears in the middle of
// the floor, or at the nearest place where it fits.
void RoomDragLayer::offerFurniture(const MakeOverItemDTO& item) {
    const PlayerFurnitureEntity piece = rooms()->getRoomStartWithDeployModeTarget(item);
    const bool isInThisRoom = piece.isInUse && piece.room_id == _roomId;
    std::optional<Vec2> placeInRoom;
    if (isInThisRoom) placeInRoom = _room->setDragItem(piece.id);
    auto* dragged = make<DraggedFurniture>(_room, _roomId, piece);
    if (!dragged) return;
    if (placeInRoom) {
        dragStart(dragged, fromWorld(*placeInRoom));
    } else {
        // The item's position is the middle of its lower edge, while the middle of its cells has to be on that of the
        // floor.
        const Vec2 toMiddleOfCells = Vec2{GridPanel::getSlant(dragged->size()), dragged->size().height} / 2;
        dragStart(dragged, fromWorld(_room->getFloorArea().centre()) - toMiddleOfCells);
        moveToNearestFreePlace();
    }
}

// Tries places on a grid around the item, and moves the item to the nearest one where it fits. If it fits nowhere, it
// stays where it is.
void RoomDragLayer::moveToNearestFreePlace() {
    constexpr float maxX = 192, maxY = 240;  // the furthest places, measured from the item
    constexpr float stepX = 30, stepY = 60;  // from one place to the next
    std::optional<Vec2> nearest;
    for (float y = -maxY; y <= maxY; y += stepY) {
        for (float x = -maxX; x <= maxX; x += stepX) {
            const Vec2 place = _startPlace + Vec2{x, y};
            _dragged->setPosition(place);  // isPlaceable() checks the item's current position
            if (!_dragged->isPlaceable()) continue;
            const bool isNearer = !nearest || place.distance(_startPlace) < nearest->distance(_startPlace);
            if (isNearer) nearest = place;
        }
    }
    _startPlace = nearest.value_or(_startPlace);
    moveDraggedTo(_startPlace);
}

// The frame in which this poster hangs. With the id 0, an empty frame.
static std::optional<RoomBG::PosterPosType> findFrame(int roomId, int posterId) {
    const PlayerRoomEntity* room = game()->_playerRoomList.find(roomId);
    if (!room) return std::nullopt;
    if (room->poster_1_id == posterId) return RoomBG::PosterPosType::First;
    if (room->poster_2_id == posterId && room->hasRoomExtended) return RoomBG::PosterPosType::Second;
    return std::nullopt;
}

// If the poster hangs in this room already, the player can drag it from its frame. Otherwise it appears in an empty
// frame or, if there is none, in front of the first poster.
void RoomDragLayer::offerPoster(const MakeOverItemDTO& item) {
    constexpr int noPoster = 0;
    const std::optional<PosterPosType> oldFrame = findFrame(_roomId, item.poster.id);
    const std::optional<PosterPosType> emptyFrame = findFrame(_roomId, noPoster);
    PosterPosType frame = PosterPosType::First;
    if (oldFrame)
        frame = *oldFrame;
    else if (emptyFrame)
        frame = *emptyFrame;

    Origin origin = Origin::OtherRoom;
    if (oldFrame)
        origin = Origin::Room;
    else if (rooms()->getUnsedCount(item) > 0)
        origin = Origin::Drawer;
    const Vec2 place = _room->setDragPoster(frame, item.poster.id);
    dragStart(make<DraggedPoster>(_room, _roomId, item.poster, oldFrame, origin), fromWorld(place));
}

// Shows the item at `place`. If the player touches the screen at `finger`, that finger carries the item from now on.
// Otherwise the item waits until the player picks it up.
void RoomDragLayer::dragStart(DraggedItem* item, Vec2 place, std::optional<Vec2> finger) {
    if (!item) return;  // its picture is missing
    _dragged = item;
    _startPlace = place;
    _startScroll = _room->getCurrentScrollPos();
    _state = State::Waiting;
    addChild(_dragged);
    moveDraggedTo(place);
    // `finger` was copied from one of these touches, so its coordinates are exactly the same.
    for (auto& touch : _touches)
        if (touch->location() == finger) pickUp(*touch);
    _room->setDragState(item->type);
    setUpdating(true);
    notify(onDragStart);
}

// ---- Dragging ----

void RoomDragLayer::pickUp(Touch& finger) {
    _state = State::Carried;
    _finger = &finger;
    _fingerOffset = _dragged->position() - fromWorld(finger.location());
    finger.setClaimer(this);  // else the lists below would scroll, too
}

void RoomDragLayer::moveWithFinger(const Touch& finger) {
    constexpr float tolerance = 5;
    moveDraggedTo(fromWorld(finger.location()) + _fingerOffset);
    _room->scrollAtEdge(toWorld().apply(_dragged->boundingBox()), finger.delta().x, tolerance);
}

// Moves the item to that place, but not above its ceiling.
void RoomDragLayer::moveDraggedTo(Vec2 place) {
    const float ceiling = fromWorld(Vec2{0, _dragged->getCeiling()}).y;
    _dragged->setPosition({place.x, std::min(place.y, ceiling - _dragged->boundingBox().height)});
    _dragged->showPlaceable(_dragged->isPlaceable());
}

// Called in each frame: the room may scroll below a finger that does not move, so that the item fits or no longer fits.
void RoomDragLayer::update(float) {
    if (_dragged && !isFlying()) _dragged->showPlaceable(_dragged->isPlaceable());
}

// ---- Dropping ----

void RoomDragLayer::dragCancel() {
    finishFlight();
    if (_dragged) drop();  // may begin a flight back
    finishFlight();
    // An item from another room still waits here to be picked up again. It stays in that room.
    if (_dragged) removeDragged(/*isPlaced=*/false);
}

void RoomDragLayer::finishFlight() {
    if (isFlying()) onFlightEnded();
}

// Called when the player lets go of the item.
void RoomDragLayer::drop() {
    _room->stopAutoScroll();
    const bool isPlaced = _dragged->isPlaceable() && _dragged->deploy();
    if (isPlaced) {
        dragEnd(/*isPlaced=*/true);
    } else {
        _room->scrollToPos(_startScroll);
        flyBack();
    }
}

// An item from the drawer flies back into it, as does one that the player has dropped there. Others fly to the place
// where the drag began.
void RoomDragLayer::flyBack() {
    constexpr float seconds = 0.3f, drawerTop = 320;
    constexpr Vec2 drawer{320, 250};
    const bool isFromDrawer = _dragged->origin == Origin::Drawer;
    const bool isInFrontOfDrawer = _dragged->position().y < drawerTop;
    const bool isPutAway = common()->isMainTutorialFinished() && (isFromDrawer || isInFrontOfDrawer);
    _dragged->hidePlaceable();
    IntervalAction* flight = nullptr;
    if (isPutAway) {
        _state = State::FlyingToDrawer;
        flight = together({moveTo(seconds, drawer), scaleTo(seconds, 0), fadeOut(seconds)});
    } else {
        _state = State::FlyingBack;
        flight = moveTo(seconds, _startPlace);
    }
    _dragged->run(sequence({flight, call([this] { onFlightEnded(); })}));
    if (isPutAway) notify(onPutAway);
}

// A poster or piece from another room has no old place in this one. It waits here until the player picks it up again.
void RoomDragLayer::onFlightEnded() {
    if (_state == State::FlyingToDrawer) return dragEnd(/*isPlaced=*/false);
    _dragged->setPosition(_startPlace);
    const bool hasPlaceHere = _dragged->origin != Origin::OtherRoom;
    if (hasPlaceHere)
        dragEnd(_dragged->putBack());
    else
        _state = State::Waiting;
}

void RoomDragLayer::dragEnd(bool isPlaced) {
    _dragged->store(isPlaced);
    removeDragged(isPlaced);
}

void RoomDragLayer::removeDragged(bool isPlaced) {
    _dragged->removeFromParent();
    _dragged = nullptr;
    setUpdating(false);
    _room->setDragState({});
    notify(onDragEnd, isPlaced);
}
