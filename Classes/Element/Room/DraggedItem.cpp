#include "Element/Room/DraggedItem.h"
#include "Csb/RoomScene/CSRoomFurniture.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/Room/FurnitureService.h"
#include "engine/draw/Sprite.h"
#include <algorithm>

using namespace engine;

void DraggedItem::setLook(Node* look, const std::string& name) {
    look->setAnchor({0, 0});
    look->setCascading(true);
    setCascading(true);
    setSize(look->size());
    setAnchor({0.5f, 0});
    addChild(look, 0, name);
}

// ---- Furniture ----

bool DraggedFurniture::init() {
    auto furniture = furnishings()->getFurnitureDTO(_piece.furniture_id);
    if (!furniture) return false;
    _gimmick = make<RMGimmick>(furniture->csb_name);
    setLook(_gimmick, "gimmick");
    return true;
}

void DraggedFurniture::showPlaceable(bool isPlaceable) { _gimmick->showGrid(isPlaceable); }
void DraggedFurniture::endShowing() { _gimmick->hideGrid(); }

// Its pictures are taller than the cells that it stands on.
bool DraggedFurniture::contains(Vec2 world) const {
    return std::ranges::any_of(_gimmick->getImageRectList(), [=](const Rect& rect) { return rect.contains(world); });
}

void DraggedFurniture::store(bool isPlaced) {
    _piece.room_id = _roomId;
    if (isPlaced)
        rooms()->putFurniture(_piece);
    else
        rooms()->popFurniture(_piece);
}

// ---- Posters ----

bool DraggedPoster::init() {
    constexpr int translucent = 127;
    _picture = make<Sprite>(_poster.image);
    if (!_picture) return false;
    _picture->setOpacity(translucent);
    setLook(_picture, "poster");
    return true;
}

void DraggedPoster::showPlaceable(bool isPlaceable) {
    constexpr Color white, red{255, 0, 0};
    _picture->setColor(isPlaceable ? white : red);
}

bool DraggedPoster::deploy() { return (_hangsAt = _room->deployNewPoster(this, _poster)).has_value(); }

bool DraggedPoster::putBack() {
    if (!_hungAt) return false;
    _hangsAt = _hungAt;
    _room->deployPoster(_poster, *_hungAt);
    return true;
}

void DraggedPoster::store(bool isPlaced) {
    if (isPlaced)
        rooms()->putPoster(_roomId, _poster.id, *_hangsAt, _hungAt && _hungAt != _hangsAt);
    else if (_hungAt)
        rooms()->popPoster(_roomId, *_hungAt);
    else if (origin == Origin::OtherRoom)
        rooms()->releasePoster(_poster.id);
}

// ---- Wallpapers ----

bool DraggedWallpaper::init() {
    constexpr float scale = 1.5f;
    _cell = make<CSRoomFurniture>();
    _cell->setDTO(_item);
    _cell->setScale(scale);
    _cell->setTouchEnabled(false);
    setLook(_cell, "bg");
    setAnchor({0, -0.5f});  // the cell is drawn around its origin; it too is held above the finger
    return true;
}

void DraggedWallpaper::showPlaceable(bool isPlaceable) { _cell->showDeployMask(isPlaceable); }

void DraggedWallpaper::store(bool isPlaced) {
    if (!isPlaced) return;
    rooms()->changeBg(_roomId, _item.bg.id);
    _room->updateBG();
}
