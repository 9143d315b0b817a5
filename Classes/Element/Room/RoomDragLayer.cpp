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

// Furniture that the player has just bought waits in front of the room. A finger that touches it picks it up, moves it,
// and drops it when it leaves the screen.
bool RoomDragLayer::init() {
    auto listener = std::make_unique<TouchListener>();
    listener->began = [this](Touch& touch) {
        const bool isItemWaiting = _dragged && _state == State::Waiting;
        if (isItemWaiting && _dragged->contains(touch.location())) pickUp(touch);
        return true;  // true: also sends this finger's `moved` and `ended`
    };
    listener->moved = [this](Touch& touch) {
        if (isCarriedBy(touch)) moveWithFinger(touch);
    };
    listener->ended = listener->cancelled = [this](Touch& touch) {
        if (isCarriedBy(touch)) drop();
    };
    setTouchListener(std::move(listener));
    return true;
}

// ---- Picking an item up ----

// The drawer is the list at the bottom of the screen, from which the player furnishes the room.
void RoomDragLayer::dragFromDrawer(const MakeOverItemDTO& item, Touch& finger) {
    if (_dragged) return;
    const Vec2 place = fromWorld(finger.location());
    if (item.type == MakeOverItemType::Bg)
        dragStart(make<DraggedWallpaper>(_room, _roomId, item), place, finger);
    else if (item.type == MakeOverItemType::Poster)
        dragStart(make<DraggedPoster>(_room, _roomId, item.poster, std::nullopt, Origin::Drawer), place, finger);
    else if (auto piece = furnishings()->getUnusedPlayerFurnitureEntity(item.furniture.id))
        dragStart(make<DraggedFurniture>(_room, _roomId, *piece), place, finger);
}

void RoomDragLayer::dragDeployedFurniture(int pieceId, Vec2 place, Touch& finger) {
    if (auto piece = furnishings()->getPlayerFurnitureEntity(pieceId))
        dragStart(make<DraggedFurniture>(_room, _roomId, *piece), fromWorld(place), finger);
}

void RoomDragLayer::dragDeployedPoster(int posterId, Vec2 place, PosterPosType side, Touch& finger) {
    if (auto item = rooms()->getPosterInfo(posterId))
        dragStart(make<DraggedPoster>(_room, _roomId, item->poster, side, Origin::Room), fromWorld(place), finger);
}

void RoomDragLayer::showItemToPlace(const MakeOverItemDTO& item) {
    if (item.type == MakeOverItemType::Furniture) showFurnitureToPlace(item);
    if (item.type == MakeOverItemType::Poster) showPosterToPlace(item);
}

// The player has bought or chosen furniture on another screen. It appears in the room, ready to be dragged.
void RoomDragLayer::showFurnitureToPlace(const MakeOverItemDTO& item) {
    // Chooses one of the player's pieces of this furniture: if possible, one that is in no room yet.
    const PlayerFurnitureEntity piece = rooms()->getRoomStartWithDeployModeTarget(item);
    auto* dragged = make<DraggedFurniture>(_room, _roomId, piece);
    if (!dragged) return;  // the player owns no such piece, so make() could not draw it
    // If the piece stands in this room, takes it off the floor, and returns where it was on the screen. There, it
    // appears again on this layer.
    const std::optional<Vec2> placeInRoom = _room->setDragItem(piece.id);
    if (placeInRoom)
        showDraggableItem(dragged, fromWorld(*placeInRoom));
    else
        showOnFloor(dragged);  // at a free place
}

void RoomDragLayer::showOnFloor(DraggedItem* piece) {
    // An item's position is the middle of its lower edge.
    const Vec2 toMiddleOfCells = Vec2{GridPanel::getSlant(piece->size()), piece->size().height} / 2;
    const Vec2 middleOfFloor = fromWorld(_room->getFloorArea().centre());
    showDraggableItem(piece, middleOfFloor - toMiddleOfCells);
    moveToNearestFreePlace();
}

// Furniture from another screen first appears in the middle of the floor. If something stands there, this moves it to
// the nearest place where it fits. If there is none, it stays where it is, and the player has to make room.
void RoomDragLayer::moveToNearestFreePlace() {
    constexpr float stepX = 30, stepY = 60;
    constexpr float maxX = 7 * stepX, maxY = 4 * stepY;
    std::optional<Vec2> nearest;
    for (float y = -maxY; y <= maxY; y += stepY) {
        for (float x = -maxX; x <= maxX; x += stepX) {
            const Vec2 place = _startPlace + Vec2{x, y};
            _dragged->setPosition(place);
            const bool fitsThere = _dragged->isPlaceable();
            if (!fitsThere) continue;
            const bool isNearer = !nearest || place.distance(_startPlace) < nearest->distance(_startPlace);
            if (isNearer) nearest = place;
        }
    }
    _startPlace = nearest.value_or(_startPlace);
    moveDraggedTo(_startPlace);
}

// The frame with this poster; for the id 0, an empty one.
static std::optional<RoomBG::PosterPosType> findFrame(int roomId, int posterId) {
    const PlayerRoomEntity* room = game()->_playerRoomList.find(roomId);
    if (!room) return std::nullopt;
    if (room->poster_1_id == posterId) return RoomBG::PosterPosType::First;
    if (room->poster_2_id == posterId && room->hasRoomExtended) return RoomBG::PosterPosType::Second;
    return std::nullopt;
}

static Origin originOfPoster(const MakeOverItemDTO& item, bool isInThisRoom) {
    if (isInThisRoom) return Origin::Room;
    const bool isInDrawer = rooms()->getUnsedCount(item) > 0;
    return isInDrawer ? Origin::Drawer : Origin::OtherRoom;
}

// The player has bought or chosen a poster on another screen, to hang it up here. It appears at one of the two frames
// on the walls, ready to be dragged: at its own if it hangs in this room already, else at an empty one or, if there is
// none, at the first.
void RoomDragLayer::showPosterToPlace(const MakeOverItemDTO& item) {
    constexpr int noPoster = 0;
    const std::optional<PosterPosType> oldFrame = findFrame(_roomId, item.poster.id);  // nullopt: not in this room
    const PosterPosType newFrame = findFrame(_roomId, noPoster).value_or(PosterPosType::First);  // an empty one, if any
    const PosterPosType frame = oldFrame.value_or(newFrame);
    // Where the poster is now: in this room, in the drawer, or only in other rooms. At the end of the drag, it is taken
    // from there.
    const Origin origin = originOfPoster(item, /*isInThisRoom=*/oldFrame.has_value());
    // Scrolls to the frame, takes the poster down if it hangs there, and returns where the frame is on the screen.
    const Vec2 place = _room->setDragPoster(frame, item.poster.id);
    showDraggableItem(make<DraggedPoster>(_room, _roomId, item.poster, oldFrame, origin), fromWorld(place));
}

void RoomDragLayer::showDraggableItem(DraggedItem* item, Vec2 place) {
    if (!item) return;  // its picture is missing
    _dragged = item;
    _state = State::Waiting;  // until a finger picks the item up
    addChild(_dragged);
    moveDraggedTo(place);
    // The item returns to this place if it does not fit where it is dropped.
    _startPlace = place;
    _startScroll = _room->getCurrentScrollPos();
    _room->setDragState(item->type);  // the room marks the floor under other furniture, or the frames for posters
    setUpdating(true);
    notify(onDragStart);
}

void RoomDragLayer::dragStart(DraggedItem* item, Vec2 place, Touch& finger) {
    showDraggableItem(item, place);
    if (item) pickUp(finger);
}

// ---- Dragging ----

void RoomDragLayer::pickUp(Touch& finger) {
    _state = State::Carried;
    _finger = &finger;
    _fingerOffset = _dragged->position() - fromWorld(finger.location());
    finger.setClaimer(this);  // keeps the lists below from scrolling
}

void RoomDragLayer::moveWithFinger(const Touch& finger) {
    constexpr float minOverhang = 5;
    moveDraggedTo(fromWorld(finger.location()) + _fingerOffset);
    _room->scrollIfAtScreenEdge(toWorld().apply(_dragged->boundingBox()), finger.delta().x, minOverhang);
}

void RoomDragLayer::moveDraggedTo(Vec2 place) {
    const float ceiling = fromWorld(Vec2{0, _dragged->getCeiling()}).y;
    _dragged->setPosition({place.x, std::min(place.y, ceiling - _dragged->boundingBox().height)});
    _dragged->showPlaceable(_dragged->isPlaceable());
}

// Checks in each frame whether the item fits, as the room may scroll below it.
void RoomDragLayer::update(float) {
    if (_dragged && !isFlying()) _dragged->showPlaceable(_dragged->isPlaceable());
}

// ---- Dropping ----

// The player has let go of furniture, a poster or a wallpaper. false: it does not fit there, and flies away.
bool RoomDragLayer::drop() {
    _room->stopAutoScroll();
    const bool isPlaced = placeHere();
    if (isPlaced) return true;
    _room->scrollToPos(_startScroll);
    if (shouldFlyToDrawer())
        flyToDrawer();
    else
        flyBack();
    return false;
}

bool RoomDragLayer::placeHere() {
    if (!_dragged->isPlaceable()) return false;
    const bool isPlaced = _dragged->deploy();
    if (isPlaced) dragEnd(/*isPlaced=*/true);
    return isPlaced;
}

// For an item that does not fit where it was dropped. false: it flies back to where the drag began.
bool RoomDragLayer::shouldFlyToDrawer() const {
    constexpr float drawerTop = 320;
    if (_dragged->origin == Origin::Drawer) return true;
    const bool isTutorial = !common()->isMainTutorialFinished();
    // The tutorial needs the furniture in the room, to attract its visitor.
    if (isTutorial) return false;
    return _dragged->position().y < drawerTop;
}

static constexpr float flightSeconds = 0.3f;

void RoomDragLayer::flyToDrawer() {
    constexpr Vec2 drawer{320, 250};
    _state = State::FlyingToDrawer;
    fly(together({moveTo(flightSeconds, drawer), scaleTo(flightSeconds, 0), fadeOut(flightSeconds)}));
    notify(onPutAway);  // the drawer opens during the flight
}

void RoomDragLayer::flyBack() {
    _state = State::FlyingBack;
    fly(moveTo(flightSeconds, _startPlace));
}

void RoomDragLayer::fly(IntervalAction* flight) {
    _dragged->hidePlaceable();
    _dragged->run(sequence({flight, call([this] { endDragAfterFlight(); })}));
}

// Called when an item has flown away, as it did not fit where the player dropped it. Returns true if the drag is now
// over, and false if the item still waits for the player.
bool RoomDragLayer::endDragAfterFlight() {
    if (_state == State::FlyingToDrawer) {
        dragEnd(/*isPlaced=*/false);
        return true;
    }
    // The item did not fly to the drawer, but back to where the drag began.
    if (_dragged->origin == Origin::Room) {
        _dragged->putBack();
        dragEnd(/*isPlaced=*/true);
        return true;
    }
    // The item is from another room, and has no old place here. It waits until the player drags it again.
    _state = State::Waiting;
    return false;
}

// The player stops arranging the room, perhaps while an item is under the finger, or flies away as it did not fit. This
// item is placed or put away at once.
void RoomDragLayer::dragCancel() {
    if (!_dragged) return;
    if (!isFlying()) {
        const bool isPlaced = drop();  // if not, the item begins to fly to the drawer or to its old place
        if (isPlaced) return;
    }
    // Puts the item into the drawer, or back to its old place in this room, without waiting for the flight. false: the
    // player wanted to move it here from another room, so it has no old place in this one.
    const bool hasDragEnded = endDragAfterFlight();
    if (hasDragEnded) return;
    // The item comes from another room. It is placed where it first appeared in this one or, if it does not fit there,
    // stays in the other room.
    _dragged->setPosition(_startPlace);
    const bool isPlaced = placeHere();
    if (!isPlaced) removeDragged(/*isPlaced=*/false);
}

void RoomDragLayer::dragEnd(bool isPlaced) {
    if (isPlaced)
        _dragged->saveInRoom();
    else
        _dragged->saveInDrawer();
    removeDragged(isPlaced);
}

void RoomDragLayer::removeDragged(bool isPlaced) {
    _dragged->removeFromParent();
    _dragged = nullptr;
    setUpdating(false);
    _room->setDragState({});
    notify(onDragEnd, isPlaced);
}
