#pragma once
#include "Element/Room/DraggedItem.h"

// The layer over a room on which the player drags furniture, posters and wallpapers between the room and the drawer.
// The dragged item shows whether it fits where it is. When the player lets go, it is placed there, or flies back to
// where it came from. An item that is dropped on the drawer is put away.
class RoomDragLayer : public engine::Node {
public:
    using PosterPosType = RoomBG::PosterPosType;

    RoomDragLayer(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}
    bool init() override;
    void update(float seconds) override;

    // These three start a drag from the drawer, from the floor and from a wall. `finger` is where the finger is now.
    void dragListItem(const MakeOverItemDTO& item, engine::Vec2 finger);
    void dragDeployedFurniture(int pieceId, engine::Vec2 world, engine::Vec2 finger);
    void dragDeployedPoster(int posterId, engine::Vec2 world, PosterPosType place, engine::Vec2 finger);
    // Shows an item in the room that is not placed yet, and waits until the player drags it.
    void offerItem(const MakeOverItemDTO& item);
    void dragCancel();  // ends the drag at once: places the item where it is, if it fits, or where it came from
    bool isDragging() const { return _dragged; }
    engine::Node* getDragged() const { return _dragged; }

    std::function<void()> onDragStart;
    std::function<void()> onPutAway;  // the item begins to fly into the drawer
    std::function<void(bool isPlaced)> onDragEnd;

private:
    enum class State { Waiting, Carried, FlyingBack, FlyingToDrawer };  // Waiting: for a finger to pick it up

    void offerFurniture(const MakeOverItemDTO& item);
    void moveToNearestFreePlace();
    void offerPoster(const MakeOverItemDTO& item);
    void dragStart(DraggedItem* item, engine::Vec2 place, std::optional<engine::Vec2> finger = {});
    void pickUp(engine::Touch& finger);
    bool isCarriedBy(const engine::Touch& finger) const {
        return _dragged && _state == State::Carried && _finger.get() == &finger;
    }
    void move(const engine::Touch& finger);
    void moveDraggedTo(engine::Vec2 place);
    void drop();
    void flyBack();
    void onFlightEnd();
    void dragEnd(bool isPlaced);
    void removeDragged(bool isPlaced);
    bool isFlying() const { return _dragged && (_state == State::FlyingBack || _state == State::FlyingToDrawer); }

    int _roomId;
    RoomBG* _room;
    std::vector<engine::RefPtr<engine::Touch>> _touches;
    engine::RefPtr<engine::Touch> _finger;  // the finger that carries the item
    DraggedItem* _dragged = nullptr;
    State _state = State::Waiting;
    engine::Vec2 _startPlace;        // where the item was when the drag began; it may fly back there
    engine::Vec2 _startScroll;       // the room's scroll position when the drag began
    engine::Vec2 _offsetFromFinger;  // the item's position, measured from the finger
};
