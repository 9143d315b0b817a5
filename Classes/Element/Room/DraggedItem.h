#pragma once
#include "Element/Room/RoomBG.h"

class CSRoomFurniture;
class RMGimmick;
namespace engine {
class Sprite;
}

// Furniture, a poster or a wallpaper that the player drags over a room. It is as large as the space that it needs, and
// its colour shows whether it fits.
class DraggedItem : public engine::Node {
public:
    enum class Origin { Drawer, Room, OtherRoom };
    const MakeOverItemType type;
    const Origin origin;

    bool isPlaceable() const { return _room->canAddItem(this, type); }
    virtual void showPlaceable(bool isPlaceable) = 0;
    virtual void hidePlaceable() {}
    virtual bool contains(engine::Vec2 world) const { return boundingBox().contains(parent()->fromWorld(world)); }
    virtual float getCeiling() const { return 1136; }  // the highest y for a drag

    virtual bool deploy() { return true; }  // false: the item does not fit
    virtual void putBack() {}
    virtual void saveInRoom() = 0;
    virtual void saveInDrawer() = 0;

protected:
    DraggedItem(RoomBG* room, int roomId, MakeOverItemType type, Origin origin)
        : type(type), origin(origin), _room(room), _roomId(roomId) {}
    void setPicture(engine::Node* picture, const std::string& name);

    RoomBG* _room;
    int _roomId;
};

class DraggedFurniture : public DraggedItem {
public:
    DraggedFurniture(RoomBG* room, int roomId, const PlayerFurnitureEntity& piece)
        : DraggedItem(room, roomId, MakeOverItemType::Furniture, originOf(piece, roomId)), _piece(piece) {
        _piece.room_id = roomId;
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
    static Origin originOf(const PlayerFurnitureEntity& piece, int roomId);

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
    void saveInDrawer() override {}  // a wallpaper is always dragged from the drawer, so it is still stored there

private:
    MakeOverItemDTO _item;
    CSRoomFurniture* _cell = nullptr;
};
