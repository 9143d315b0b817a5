#pragma once
#include "Element/Room/DraggedItem.h"

// The layer over a room on which the player drags furniture, posters and wallpapers between the room and the drawer.
// The dragged item shows whether it fits where it is now. When the player drops it, the item is placed there, or flies
// back to its old place. An item that is dropped on the drawer is put away.
class RoomDragLayer : public engine::Node {
public:
    using PosterPosType = RoomBG::PosterPosType;

    RoomDragLayer(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}
    bool init() override;
    void update(float seconds) override;

    // These three start a drag: from the drawer, from the floor and from a wall. `finger` is the position of the
    // finger, and `world` that of the item.
    void dragFromDrawer(const MakeOverItemDTO& item, engine::Vec2 finger);  // the player pulls an item out of it
    void dragDeployedFurniture(int pieceId, engine::Vec2 world, engine::Vec2 finger);  // from the floor
    void dragDeployedPoster(int posterId, engine::Vec2 world, PosterPosType place, engine::Vec2 finger);  // from a wall
    void offerItem(const MakeOverItemDTO& item);  // shows an item in the room, which the player can then drag and place
    void dragCancel();  // ends the drag at once: places the item where it is now or, if it does not fit, where it was
    bool isDragging() const { return _dragged; }
    engine::Node* getDragged() const { return _dragged; }

    std::function<void()> onDragStart;
    std::function<void()> onPutAway;  // called when the item begins to fly into the drawer
    std::function<void(bool isPlaced)> onDragEnd;

private:
    // What the dragged item does. While it is Waiting, no finger holds it.
    enum class State { Waiting, Carried, FlyingBack, FlyingToDrawer };

    void offerFurniture(const MakeOverItemDTO& item);  // shows a piece that the player can then drag
    void offerOnFloor(DraggedItem* piece);             // in the middle of the floor, or near it
    void moveToNearestFreePlace();                     // so that the offered piece fits
    void offerPoster(const MakeOverItemDTO& item);     // shows a poster that the player can then drag
    void dragStart(DraggedItem* item, engine::Vec2 place, std::optional<engine::Vec2> finger = {});
    void pickUp(engine::Touch& finger);  // from now on, the item follows this finger
    bool isCarriedBy(const engine::Touch& finger) const {
        return _dragged && _state == State::Carried && _finger.get() == &finger;
    }
    void moveWithFinger(const engine::Touch& finger);  // also scrolls the room at its edges
    void moveDraggedTo(engine::Vec2 place);            // shows whether the item fits there
    void drop();                                       // places the item or, if it does not fit, lets it fly back
    void flyBack();                                    // lets the item fly to its old place, or into the drawer
    void finishFlight();                               // ends a flight at once
    void onFlightEnded();                              // the item is back in the drawer, or at its old place
    void dragEnd(bool isPlaced);                       // stores where the item is now
    void removeDragged(bool isPlaced);  // removes the item from this layer: the room or the drawer shows it now
    bool isFlying() const { return _dragged && (_state == State::FlyingBack || _state == State::FlyingToDrawer); }

    int _roomId;
    RoomBG* _room;
    std::vector<engine::RefPtr<engine::Touch>> _touches;
    engine::RefPtr<engine::Touch> _finger;  // the finger that carries the item
    DraggedItem* _dragged = nullptr;
    State _state = State::Waiting;
    engine::Vec2 _startPlace;    // the item's position when the drag began
    engine::Vec2 _startScroll;   // the room's scroll position when the drag began
    engine::Vec2 _fingerOffset;  // the distance from the finger to the item's position
};
