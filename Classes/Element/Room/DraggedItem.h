#pragma once
#include "Element/Room/RoomBG.h"

class CSRoomFurniture;
class RMGimmick;
namespace engine {
class Sprite;
}

// What the player holds over a room: a piece of furniture, a poster or a wallpaper. The node is as large as the area
// that the item needs there, and shows whether it fits.
class DraggedItem : public engine::Node {
public:
    enum class Origin { Drawer, Room, OtherRoom };
    const MakeOverItemType type;
    const Origin origin;

    bool isPlaceable() const { return _room->canAddItem(this, type); }
    virtual void showPlaceable(bool isPlaceable) = 0;
    virtual void endShowing() {}
    virtual bool contains(engine::Vec2 world) const { return boundingBox().contains(parent()->fromWorld(world)); }
    virtual float getCeiling() const { return 1136; }  // the highest that its upper edge can go in the world

    // These two return false when the item did not find its place.
    virtual bool deploy() { return true; }    // where it is now
    virtual bool putBack() { return false; }  // where it came from
    virtual void store(bool isPlaced) = 0;    // for good, in the room or in the drawer

protected:
    DraggedItem(RoomBG* room, int roomId, MakeOverItemType type, Origin origin)
        : type(type), origin(origin), _room(room), _roomId(roomId) {}
    void setLook(engine::Node* look, const std::string& name);

    RoomBG* _room;
    int _roomId;
};

class DraggedFurniture : public DraggedItem {
public:
    DraggedFurniture(RoomBG* room, int roomId, const PlayerFurnitureEntity& piece)
        : DraggedItem(room, roomId, MakeOverItemType::Furniture,
                      !piece.isInUse            ? Origin::Drawer
                      : piece.room_id == roomId ? Origin::Room
                                                : Origin::OtherRoom),
          _piece(piece) {}
    bool init() override;
    void showPlaceable(bool isPlaceable) override;
    void endShowing() override;
    bool contains(engine::Vec2 world) const override;
    float getCeiling() const override { return _room->getFloorArea().top(); }
    bool deploy() override { return _room->deployNewItem(this, _piece); }
    bool putBack() override { return origin == Origin::Room ? _room->replaceItem(_piece) : deploy(); }
    void store(bool isPlaced) override;

private:
    PlayerFurnitureEntity _piece;
    RMGimmick* _gimmick = nullptr;
};

class DraggedPoster : public DraggedItem {
public:
    using Place = std::optional<RoomBG::PosterPosType>;
    DraggedPoster(RoomBG* room, int roomId, const PosterEntity& poster, Place hungAt, Origin origin)
        : DraggedItem(room, roomId, MakeOverItemType::Poster, origin), _poster(poster), _hungAt(hungAt) {}
    bool init() override;
    void showPlaceable(bool isPlaceable) override;
    bool deploy() override;
    bool putBack() override;
    void store(bool isPlaced) override;

private:
    PosterEntity _poster;
    Place _hungAt, _hangsAt;
    engine::Sprite* _picture = nullptr;
};

class DraggedWallpaper : public DraggedItem {
public:
    DraggedWallpaper(RoomBG* room, int roomId, const MakeOverItemDTO& item)
        : DraggedItem(room, roomId, MakeOverItemType::Bg, Origin::Drawer), _item(item) {}
    bool init() override;
    void showPlaceable(bool isPlaceable) override;
    void store(bool isPlaced) override;

private:
    MakeOverItemDTO _item;
    CSRoomFurniture* _cell = nullptr;
};
