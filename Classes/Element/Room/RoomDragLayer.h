#pragma once
#include "Element/Room/DraggedItem.h"

namespace engine {
class IntervalAction;
}

// The layer over a room on which the player drags furniture, posters and wallpapers between the room and the drawer.
// The dragged item shows whether it fits where it is now. When the player drops it, the item is placed there, or flies
// back to its old place. An item that is dropped on the drawer is put away.
class RoomDragLayer : public engine::Node {
public:
    using PosterPosType = RoomBG::PosterPosType;

    RoomDragLayer(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}
    bool init() override;
    void update(float seconds) override;

    // These are called when a finger has picked up an item. `place`: the item's position on the screen.
    void dragFromDrawer(const MakeOverItemDTO& item, engine::Touch& finger);
    void dragDeployedFurniture(int pieceId, engine::Vec2 place, engine::Touch& finger);
    void dragDeployedPoster(int posterId, engine::Vec2 place, PosterPosType side, engine::Touch& finger);
    void showItemToPlace(const MakeOverItemDTO& item);  // one that the player has bought or chosen on another screen
    void dragCancel();  // ends the drag at once: the item stays here or, if it does not fit, returns to its old place
    // True from the beginning of a drag until the item is placed or put away.
    bool isDragging() const { return _dragged; }
    engine::Node* getDragged() const { return _dragged; }

    std::function<void()> onDragStart;             // also for an item that waits to be picked up
    std::function<void()> onPutAway;               // called when the item begins to fly into the drawer
    std::function<void(bool isPlaced)> onDragEnd;  // `isPlaced`: the item is in the room now, not in the drawer

private:
    // `Waiting`: no finger holds the item.
    enum class State { Waiting, Carried, FlyingBack, FlyingToDrawer };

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
    bool drop();       // false: the item does not fit, and flies away
    bool placeHere();  // false: the item does not fit here
    bool shouldFlyToDrawer() const;
    void flyToDrawer();
    void flyBack();
    void fly(engine::IntervalAction* flight);
    bool endDragAfterFlight();
    void dragEnd(bool isPlaced);
    void removeDragged(bool isPlaced);  // without saving anything
    bool isFlying() const { return _dragged && (_state == State::FlyingBack || _state == State::FlyingToDrawer); }

    int _roomId;
    RoomBG* _room;
    engine::RefPtr<engine::Touch> _finger;
    DraggedItem* _dragged = nullptr;
    State _state = State::Waiting;
    engine::Vec2 _startPlace;    // the item's position when the drag began
    engine::Vec2 _startScroll;   // the room's scroll position at that time
    engine::Vec2 _fingerOffset;  // from the finger to the item's position
};
