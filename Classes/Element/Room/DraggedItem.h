#pragma once
#include "Element/Room/RoomBG.h"

class CSRoomFurniture;
class RMGimmick;
namespace engine {
class Sprite;
}

// A piece of furniture, a poster or a wallpaper that the player drags over a room. The node is as large as the area
// that the item needs in the room, and shows whether the item fits.
class DraggedItem : public engine::Node {
public:
    enum class Origin { Drawer, Room, OtherRoom };  // where the item was before the drag
    const MakeOverItemType type;
    const Origin origin;

    bool isPlaceable() const { return _room->canAddItem(this, type); }  // returns whether the item fits where it is now
    virtual void showPlaceable(bool isPlaceable) = 0;  // colours the item, to show whether it fits where it is now
    virtual void hidePlaceable() {}                    // removes the colours of showPlaceable()
    // Returns whether a finger at this position on the screen touches the item.
    virtual bool contains(engine::Vec2 world) const { return boundingBox().contains(parent()->fromWorld(world)); }
    virtual float getCeiling() const { return 1136; }  // returns the height above which the player cannot drag the item

    virtual bool deploy() { return true; }  // a subclass can put the item into the room here; false: it does not fit
    virtual void putBack() {}               // a subclass can put the item back where the drag began
    virtual void saveInRoom() = 0;          // saves that the item is in this room now
    virtual void saveInDrawer() = 0;        // saves that the item is in the drawer now

protected:
    DraggedItem(RoomBG* room, int roomId, MakeOverItemType type, Origin origin)
        : type(type), origin(origin), _room(room), _roomId(roomId) {}
    void setPicture(engine::Node* picture, const std::string& name);  // shows this picture below the finger

    RoomBG* _room;
    int _roomId;
};

class DraggedFurniture : public DraggedItem {
public:
    DraggedFurniture(RoomBG* room, int roomId, const PlayerFurnitureEntity& piece)
        : DraggedItem(room, roomId, MakeOverItemType::Furniture, originOf(piece, roomId)), _piece(piece) {
        _piece.room_id = roomId;  // if the player drops the piece here, saveInRoom() saves it in this room
    }
    bool init() override;
    void showPlaceable(bool isPlaceable) override;
    void hidePlaceable() override;
    bool contains(engine::Vec2 world) const override;
    float getCeiling() const override { return _room->getFloorArea().top(); }
    bool deploy() override { return _room->deployNewItem(this, _piece); }
    void putBack() override { _room->replaceItem(_piece); }
    void saveInRoom() override;
    void saveInDrawer() override;

private:
    static Origin originOf(const PlayerFurnitureEntity& piece, int roomId);  // returns where the piece comes from

    PlayerFurnitureEntity _piece;
    RMGimmick* _gimmick = nullptr;
};

class DraggedPoster : public DraggedItem {
public:
    using Place = std::optional<RoomBG::PosterPosType>;
    DraggedPoster(RoomBG* room, int roomId, const PosterEntity& poster, Place oldPlace, Origin origin)
        : DraggedItem(room, roomId, MakeOverItemType::Poster, origin), _poster(poster), _oldPlace(oldPlace) {}
    bool init() override;
    void showPlaceable(bool isPlaceable) override;
    bool deploy() override;
    void putBack() override;
    void saveInRoom() override;
    void saveInDrawer() override;

private:
    PosterEntity _poster;
    // The frames in this room where the poster hung before the drag, and where it hangs now.
    Place _oldPlace, _newPlace;
    engine::Sprite* _picture = nullptr;
};

class DraggedWallpaper : public DraggedItem {
public:
    DraggedWallpaper(RoomBG* room, int roomId, const MakeOverItemDTO& item)
        : DraggedItem(room, roomId, MakeOverItemType::Bg, Origin::Drawer), _item(item) {}
    bool init() override;
    void showPlaceable(bool isPlaceable) override;
    void saveInRoom() override;
    void saveInDrawer() override {}  // it was there before the drag

private:
    MakeOverItemDTO _item;
    CSRoomFurniture* _cell = nullptr;
};
