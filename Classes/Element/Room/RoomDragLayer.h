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

    // The next three functions are called when a finger has picked up an item. `place` is the item's position on the
    // screen.
    void dragFromDrawer(const MakeOverItemDTO& item, engine::Touch& finger);  // starts to drag a new item into the room
    void dragDeployedFurniture(int pieceId, engine::Vec2 place, engine::Touch& finger);
    void dragDeployedPoster(int posterId, engine::Vec2 place, PosterPosType side, engine::Touch& finger);
    void showItemToPlace(const MakeOverItemDTO& item);  // shows an item that the player can then drag to its place
    void dragCancel();  // ends the drag at once: the item stays here or, if it does not fit, returns to its old place
    // True from the beginning of a drag until the item is placed or put away.
    bool isDragging() const { return _dragged; }
    engine::Node* getDragged() const { return _dragged; }  // returns null if there is no dragged item

    std::function<void()> onDragStart;             // called when an item appears on this layer, to be dragged
    std::function<void()> onPutAway;               // called when the item begins to fly into the drawer
    std::function<void(bool isPlaced)> onDragEnd;  // `isPlaced`: the item is in the room now, not in the drawer

private:
    // What the dragged item does. While it is Waiting, no finger holds it.
    enum class State { Waiting, Carried, FlyingBack, FlyingToDrawer };

    void showFurnitureToPlace(const MakeOverItemDTO& item);  // shows a piece of furniture that the player can then drag
    void showOnFloor(DraggedItem* piece);                    // shows the piece in the middle of the floor, or near it
    void moveToNearestFreePlace();                           // moves the shown piece to the nearest place where it fits
    void showPosterToPlace(const MakeOverItemDTO& item);     // shows a poster that the player can then drag
    void showDraggableItem(DraggedItem* item, engine::Vec2 place);  // shows the item, which the player can then drag
    void dragStart(DraggedItem* item, engine::Vec2 place, engine::Touch& finger);  // shows the item, and calls pickUp()
    void pickUp(engine::Touch& finger);  // lets the item follow this finger from now on
    bool isCarriedBy(const engine::Touch& finger) const {
        return _dragged && _state == State::Carried && _finger.get() == &finger;
    }
    void moveWithFinger(const engine::Touch& finger);  // moves the item, and scrolls the room at the screen's edges
    void moveDraggedTo(engine::Vec2 place);            // moves the item, and shows whether it fits there
    bool drop();                                       // places the item; false: it does not fit, and flies away
    bool placeHere();                                  // puts the item into the room; false: it does not fit there
    bool shouldFlyToDrawer() const;  // true: an item that does not fit flies into the drawer; false: it flies back
    void flyToDrawer();
    void flyBack();                            // lets the item fly to where the drag began
    void fly(engine::IntervalAction* flight);  // starts the flight, and calls endDragAfterFlight() at its end
    bool endDragAfterFlight();                 // ends the drag; false: the item waits to be picked up again
    void dragEnd(bool isPlaced);               // saves whether the item is in the room, and removes it from this layer
    void removeDragged(bool isPlaced);         // removes the item from this layer, without saving anything
    bool isFlying() const { return _dragged && (_state == State::FlyingBack || _state == State::FlyingToDrawer); }

    int _roomId;
    RoomBG* _room;
    engine::RefPtr<engine::Touch> _finger;  // the finger that carries the item
    DraggedItem* _dragged = nullptr;
    State _state = State::Waiting;
    engine::Vec2 _startPlace;    // the item's position in this layer when the drag began
    engine::Vec2 _startScroll;   // the room's scroll position when the drag began
    engine::Vec2 _fingerOffset;  // the distance from the finger to the item's position
};
