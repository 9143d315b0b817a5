#pragma once
#include "Element/Room/DraggedItem.h"

// The layer over a room on which furniture, posters and wallpapers are dragged between the drawer and their places. The
// dragged item floats over the room and shows whether it fits there. On release it is placed, or flies back to where it
// came from; an item dropped on the drawer is put away.
class RoomDragLayer : public engine::Node {
public:
    using PosterPosType = RoomBG::PosterPosType;

    RoomDragLayer(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}
    bool init() override;
    void update(float seconds) override;

    // These start a drag from the drawer, from the floor and from a wall, by the finger that is at that point.
    void dragListItem(const MakeOverItemDTO& item, engine::Vec2 finger);
    void dragDeployedFurniture(int pieceId, engine::Vec2 world, engine::Vec2 finger);
    void dragDeployedPoster(int posterId, engine::Vec2 world, PosterPosType place, engine::Vec2 finger);
    void offerItem(const MakeOverItemDTO& item);  // floats it in the room until the player takes it
    void dragCancel();                            // ends the drag at once
    bool isDragging() const { return _dragged; }
    engine::Node* getDragged() const { return _dragged; }

    std::function<void()> onDragStart;
    std::function<void()> onPutAway;  // the item is flying into the drawer
    std::function<void(bool isPlaced)> onDragEnd;

private:
    enum class Hold { Waiting, Carried, FlyingHome, FlyingToDrawer };

    void offerFurniture(const MakeOverItemDTO& item);
    void moveBesideOthers();
    void offerPoster(const MakeOverItemDTO& item);
    void dragStart(DraggedItem* item, engine::Vec2 place, std::optional<engine::Vec2> finger = {});
    void carryBy(engine::Touch& finger);
    bool isCarriedBy(const engine::Touch& finger) const {
        return _dragged && _hold == Hold::Carried && _finger.get() == &finger;
    }
    void move(const engine::Touch& finger);
    void placeAt(engine::Vec2 place);
    void drop();
    void flyBack();
    void land();
    void dragEnd(bool isPlaced);
    void letGo(bool isPlaced);
    bool isFlying() const { return _dragged && (_hold == Hold::FlyingHome || _hold == Hold::FlyingToDrawer); }

    int _roomId;
    RoomBG* _room;
    std::vector<engine::RefPtr<engine::Touch>> _touches;
    engine::RefPtr<engine::Touch> _finger;  // the one that carries the item
    DraggedItem* _dragged = nullptr;
    Hold _hold = Hold::Waiting;
    engine::Vec2 _home, _grip, _scrollPos;
};
