#pragma once
#include "Element/Room/RoomBG.h"

// Lies over a room and carries furniture, posters and wallpapers between the drawer and their places. What the player
// holds floats over the room and shows whether it can stand there. When the finger lets go it is put down; or it flies
// back to where it came from, and what is dropped over the drawer goes into it.
class RoomDragLayer : public engine::Node {
public:
    using PosterPosType = RoomBG::PosterPosType;

    RoomDragLayer(int roomId, RoomBG* room) : _roomId(roomId), _room(room) {}
    bool init() override;
    void update(float seconds) override;

    void dragListItem(const MakeOverItemDTO& item);               // out of the drawer
    void dragDeployedFurniture(int pieceId, engine::Vec2 world);  // off its place
    void dragDeployedPoster(int posterId, engine::Vec2 world, PosterPosType place);
    void offerItem(const MakeOverItemDTO& item);  // floats in the room until the player takes it
    void dragCancel();                            // lets go of it at once
    bool isDragging() const { return _dragged; }
    engine::Node* getDragged() const { return _dragged; }

    std::function<void()> onDragStart;
    std::function<void()> onPutAway;  // it is on its way into the drawer
    std::function<void(bool isPlaced)> onDragEnd;

private:
    enum class Hold { Waiting, Carried, FlyingHome, FlyingToDrawer };

    bool dragFurniture(const PlayerFurnitureEntity& piece, std::optional<engine::Vec2> from);
    void dragPoster(const PosterEntity& poster, std::optional<engine::Vec2> from);
    void dragWallpaper(const MakeOverItemDTO& item);
    void dragStart(engine::Node* look, MakeOverItemType type, engine::Vec2 place, bool isFromRoom);
    void move(engine::Touch& touch);
    void placeAt(engine::Vec2 place);
    void showPlaceable();
    void drop();
    bool deploy();
    void flyBack();
    void land();
    void dragEnd(bool isPlaced);
    void store(bool isPlaced);
    bool isUnderFinger() const;
    bool isFlying() const { return _hold == Hold::FlyingHome || _hold == Hold::FlyingToDrawer; }
    engine::Vec2 getFinger() const { return fromWorld(_touch->location()); }

    int _roomId;
    RoomBG* _room;
    engine::RefPtr<engine::Touch> _touch;

    engine::Node* _dragged = nullptr;  // as large as the place that the thing needs
    engine::Node* _look = nullptr;     // inside it: the furniture, the poster, or the wallpaper's cell
    MakeOverItemType _type = MakeOverItemType::Furniture;
    Hold _hold = Hold::Waiting;
    bool _isFromRoom = false;
    engine::Vec2 _home, _grip, _scrollPos;
    PlayerFurnitureEntity _piece;
    PosterEntity _poster;
    std::optional<PosterPosType> _hungAt, _hangsAt;
    BgEntity _bg;
};
