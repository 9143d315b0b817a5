#pragma once
#include "Element/Room/DraggedItem.h"

namespace engine {
class IntervalAction;
}

// The layer on which the player drags furniture, posters and wallpapers between a room and the drawer. What is dropped
// where it does not fit flies back.
class RoomDragLayer : public engine::Node {
public:
    using PosterPosType = RoomBG::PosterPosType;

    RoomDragLayer(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}
    bool init() override;
    void update(float seconds) override;

    void dragFromDrawer(const MakeOverItemDTO& item, engine::Touch& finger);
    // `place`: on the screen.
    void dragDeployedFurniture(int pieceId, engine::Vec2 place, engine::Touch& finger);
    void dragDeployedPoster(int posterId, engine::Vec2 place, PosterPosType side, engine::Touch& finger);
    void showItemToPlace(const MakeOverItemDTO& item);  // bought or chosen on another screen
    // Ends the drag at once. An item that does not fit where it is returns to its old place or to the drawer.
    void dragCancel();
    // True until the item is placed or put away.
    bool isDragging() const { return _dragged; }
    engine::Node* getDragged() const { return _dragged; }

    std::function<void()> onDragStart;
    std::function<void()> onPutAway;               // when the flight into the drawer begins
    std::function<void(bool isPlaced)> onDragEnd;  // `isPlaced`: in the room, not in the drawer

private:
    enum class State { Waiting, Carried, FlyingBack, FlyingToDrawer };  // Waiting: not held by a finger

    void showFurnitureToPlace(const MakeOverItemDTO& item);
    void showOnFloor(DraggedItem* piece);
    void moveToNearestFreePlace();
    void showPosterToPlace(const MakeOverItemDTO& item);
    void showDraggableItem(DraggedItem* item, engine::Vec2 place);
    void dragStart(DraggedItem* item, engine::Vec2 place, engine::Touch& finger);
    void pickUp(engine::Touch& finger);
    bool isCarriedBy(const engine::Touch& finger) const {
        return _dragged && _state == State::Carried && _finger.get() == &finger;
    }
    void moveWithFinger(const engine::Touch& finger);
    void moveDraggedTo(engine::Vec2 place);
    bool drop();
    bool placeHere();
    bool shouldFlyToDrawer() const;
    void flyToDrawer();
    void flyBack();
    void fly(engine::IntervalAction* flight);
    bool endDragAfterFlight();
    void dragEnd(bool isPlaced);
    void removeDragged(bool isPlaced);  // saves nothing
    bool isFlying() const { return _dragged && (_state == State::FlyingBack || _state == State::FlyingToDrawer); }

    int _roomId;
    RoomBG* _room;
    engine::RefPtr<engine::Touch> _finger;
    DraggedItem* _dragged = nullptr;
    State _state = State::Waiting;
    engine::Vec2 _startPlace;
    engine::Vec2 _startScroll;
    engine::Vec2 _fingerOffset;
};
