#include "Element/Room/DraggedItem.h"
#include "Csb/RoomScene/CSRoomFurniture.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/Room/FurnitureService.h"
#include "engine/draw/Sprite.h"
#include <algorithm>

using namespace engine;

void DraggedItem::setPicture(Node* picture, const std::string& name) {
    picture->setAnchor({0, 0});
    picture->setCascading(true);  // the picture fades with this node
    setCascading(true);
    setSize(picture->size());
    setAnchor({0.5f, 0});
    addChild(picture, 0, name);
}

// ---- Furniture ----

DraggedItem::Origin DraggedFurniture::originOf(const PlayerFurnitureEntity& piece, int roomId) {
    if (!piece.isInUse) return Origin::Drawer;
    return piece.room_id == roomId ? Origin::Room : Origin::OtherRoom;
}

bool DraggedFurniture::init() {
    auto furniture = furnishings()->getFurnitureDTO(_piece.furniture_id);
    if (!furniture) return false;
    _gimmick = make<RMGimmick>(furniture->csb_name);
    setPicture(_gimmick, "gimmick");
    return true;
}

void DraggedFurniture::showPlaceable(bool isPlaceable) { _gimmick->showGrid(isPlaceable); }
void DraggedFurniture::hidePlaceable() { _gimmick->hideGrid(); }

// boundingBox() only covers the cells under the furniture.
bool DraggedFurniture::contains(Vec2 world) const {
    return std::ranges::any_of(_gimmick->getImageRectList(), [=](const Rect& rect) { return rect.contains(world); });
}

void DraggedFurniture::saveInRoom() { rooms()->putFurniture(_piece); }
void DraggedFurniture::saveInDrawer() { rooms()->popFurniture(_piece); }

// ---- Posters ----

// Translucent, so that the wall can be seen.
bool DraggedPoster::init() {
    constexpr int translucent = 127;
    _picture = make<Sprite>(_poster.image);
    if (!_picture) return false;
    _picture->setOpacity(translucent);
    setPicture(_picture, "poster");
    return true;
}

void DraggedPoster::showPlaceable(bool isPlaceable) {
    constexpr Color white, red{255, 0, 0};
    _picture->setColor(isPlaceable ? white : red);
}

bool DraggedPoster::deploy() {
    _newPlace = _room->deployNewPoster(this, _poster);
    return _newPlace.has_value();
}

void DraggedPoster::putBack() {
    _newPlace = _oldPlace;
    _room->deployPoster(_poster, *_oldPlace);
}

void DraggedPoster::saveInRoom() {
    const bool isFromOtherSide = origin == Origin::Room && _newPlace != _oldPlace;
    // `isFromOtherSide`: also takes the poster out of the room's other frame.
    rooms()->putPoster(_roomId, _poster.id, *_newPlace, isFromOtherSide);
}

// The player has dragged the poster into the drawer, the list of what is in no room. If it hung on a wall before, it
// now comes off.
void DraggedPoster::saveInDrawer() {
    switch (origin) {
    case Origin::Drawer: break;
    case Origin::Room: rooms()->popPoster(_roomId, *_oldPlace); break;
    // The player wanted to move the poster here from another room, where it still hangs. As the player has no unused
    // copy, this takes it off that wall.
    case Origin::OtherRoom: rooms()->ensureUnusedPosterCopy(_poster.id); break;
    }
}

// ---- Wallpapers ----

// The player drags the wallpaper out of the drawer, the list below the room. Above the finger appears an enlarged copy
// of its cell in this list.
bool DraggedWallpaper::init() {
    constexpr float scale = 1.5f;
    _cell = make<CSRoomFurniture>();
    _cell->setDTO(_item);
    _cell->setScale(scale);
    _cell->setTouchEnabled(false);  // RoomDragLayer handles touches
    setPicture(_cell, /*name=*/"bg");
    setAnchor({0, -0.5f});  // above the finger, which would hide it
    return true;
}

void DraggedWallpaper::showPlaceable(bool isPlaceable) { _cell->showDeployMask(isPlaceable); }

void DraggedWallpaper::saveInRoom() {
    rooms()->changeBg(_roomId, _item.bg.id);
    _room->updateBG();
}
