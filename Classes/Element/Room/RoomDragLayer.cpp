#include "Element/Room/RoomDragLayer.h"
#include "DataModel/Rows.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/CommonService.h"
#include "Service/FurnitureService.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include <algorithm>
#include <cmath>

using namespace engine;

static constexpr float screenTop = 1136, drawerTop = 320;
static GameManager* game() { return GameManager::getInstance(); }

bool RoomDragLayer::init() {
    auto listener = std::make_unique<TouchListener>();
    listener->began = [this](Touch& touch) {
        if (_touch && !_touch->isOver()) return false;
        _touch = &touch;
        if (_dragged && _hold == Hold::Waiting && isUnderFinger()) {
            _grip = _dragged->position() - getFinger();
            _hold = Hold::Carried;
        }
        return true;
    };
    listener->moved = [this](Touch& touch) { move(touch); };
    listener->ended = listener->cancelled = [this](Touch&) {
        if (_dragged && _hold == Hold::Carried) drop(true);
    };
    setTouchListener(std::move(listener));
    return true;
}

// ---- Taking something ----

void RoomDragLayer::dragListItem(const MakeOverItemDTO& item) {
    if (_dragged || !_touch) return;
    if (item.type == MakeOverItemType::Furniture) {
        if (auto piece = game()->getFurnitureService()->getUnusedPlayerFurnitureEntity(item.furniture.id))
            dragFurniture(*piece, std::nullopt);
    } else if (item.type == MakeOverItemType::Poster) {
        _hungAt = {};
        dragPoster(item.poster, std::nullopt);
    } else {
        constexpr float scale = 0.2f;
        _bg = item.bg;
        auto* picture = make<Sprite>(item.bg.image);
        if (!picture) return;
        picture->setScale(scale);
        dragStart(picture, MakeOverItemType::Bg, getFinger(), false);
    }
}

void RoomDragLayer::dragDeployedFurniture(int pieceId, Vec2 world) {
    if (auto piece = game()->getFurnitureService()->getPlayerFurnitureEntity(pieceId)) dragFurniture(*piece, world);
}

void RoomDragLayer::dragDeployedPoster(int posterId, Vec2 world, PosterPosType place) {
    _hungAt = place;
    if (auto poster = rowById<PosterEntity>(posterId)) dragPoster(*poster, world);
}

void RoomDragLayer::offerItem(const MakeOverItemDTO& item) {
    Vec2 middle = _room->getFloorArea().centre();
    _touch = nullptr;
    if (item.type == MakeOverItemType::Furniture) {
        PlayerFurnitureEntity piece = game()->getRoomSvc()->getRoomStartWithDeployModeTarget(item);
        std::optional<Vec2> place;
        if (piece.isInUse && piece.room_id == _roomId) place = _room->setDragItem(piece.id);
        if (!dragFurniture(piece, place) || place) return;
        // The middle of what it covers, not of its front edge, comes to the middle of the floor.
        constexpr float skew = 21, row = 60;
        float depth = _dragged->size().height;
        _home = fromWorld(middle) - Vec2{skew * std::floor(depth / row), depth / 2};
        placeAt(_home);
    } else if (item.type == MakeOverItemType::Poster) {
        const PlayerRoomEntity* room = game()->_playerRoomList.find(_roomId);
        _hungAt = {};
        if (room && room->poster_1_id == item.poster.id)
            _hungAt = PosterPosType::First;
        else if (room && room->poster_2_id == item.poster.id)
            _hungAt = PosterPosType::Second;
        dragPoster(item.poster, _hungAt ? _room->setDragPoster(*_hungAt) : middle);
        _isFromRoom = _hungAt.has_value();
    }
}

bool RoomDragLayer::dragFurniture(const PlayerFurnitureEntity& piece, std::optional<Vec2> from) {
    auto furniture = game()->getFurnitureService()->getFurnitureDTO(piece.furniture_id);
    if (!furniture) return false;
    _piece = piece;
    auto* gimmick = make<RMGimmick>(furniture->csb_name);
    dragStart(gimmick, MakeOverItemType::Furniture,
              from     ? fromWorld(*from)
              : _touch ? getFinger()
                       : Vec2{},
              from.has_value());
    return true;
}

void RoomDragLayer::dragPoster(const PosterEntity& poster, std::optional<Vec2> from) {
    auto* picture = make<Sprite>(poster.image);
    if (!picture) return;
    _poster = poster;
    dragStart(picture, MakeOverItemType::Poster, from ? fromWorld(*from) : getFinger(), from.has_value());
}

void RoomDragLayer::dragStart(Node* dragged, MakeOverItemType type, Vec2 place, bool isFromRoom) {
    constexpr int translucent = 200;
    _dragged = dragged;
    _type = type;
    _isFromRoom = isFromRoom;
    _home = place;
    _scrollPos = _room->getCurrentScrollPos();
    bool isHeld = _touch && !_touch->isOver();
    _hold = isHeld ? Hold::Carried : Hold::Waiting;
    if (isHeld) {
        _grip = place - getFinger();
        _touch->setTaker(this);  // lists below it stand still
    }
    if (type != MakeOverItemType::Furniture) dragged->setOpacity(translucent);
    dragged->setAnchor({0.5f, 0});
    addChild(dragged);
    placeAt(place);
    _room->setDragState(type);
    setUpdating(true);
    if (onDragStart) onDragStart();
}

// Furniture is higher than the cells on which it stands.
bool RoomDragLayer::isUnderFinger() const {
    if (_type != MakeOverItemType::Furniture) return _dragged->boundingBox().contains(getFinger());
    auto seen = static_cast<RMGimmick*>(_dragged)->getImageRectList();
    return std::ranges::any_of(seen, [this](const Rect& rect) { return rect.contains(_touch->location()); });
}

// ---- Carrying it ----

void RoomDragLayer::move(Touch& touch) {
    if (!_dragged || _hold != Hold::Carried) return;
    placeAt(getFinger() + _grip);
    _room->scrollAtEdge(toWorld().apply(_dragged->boundingBox()), touch.delta().x);
}

void RoomDragLayer::placeAt(Vec2 place) {
    float top = _type == MakeOverItemType::Furniture ? fromWorld(Vec2{0, _room->getFloorArea().top()}).y : screenTop;
    _dragged->setPosition({place.x, std::min(place.y, top - _dragged->boundingBox().height)});
    showPlaceable();
}

void RoomDragLayer::showPlaceable() {
    constexpr Color refused{255, 110, 110};
    bool isPlaceable = _room->canAddItem(_dragged, _type);
    if (_type == MakeOverItemType::Furniture)
        static_cast<RMGimmick*>(_dragged)->showGrid(isPlaceable);
    else
        _dragged->setColor(isPlaceable ? Color{} : refused);
}

// The room may move below it.
void RoomDragLayer::update(float) {
    if (_dragged && _hold != Hold::Flying) showPlaceable();
}

// ---- Letting it go ----

void RoomDragLayer::dragCancel() {
    if (!_dragged) return;
    if (_hold == Hold::Flying) return returnHome(false);
    drop(false);
}

void RoomDragLayer::drop(bool flies) {
    _room->stopAutoScroll();
    if (_room->canAddItem(_dragged, _type) && deploy()) return dragEnd(true);
    bool toDrawer =
        game()->getCommonSvc()->isMainTutorialFinished() && (!_isFromRoom || _dragged->position().y < drawerTop);
    _room->scrollToPos(_scrollPos);
    if (flies)
        flyBack(toDrawer);
    else
        returnHome(toDrawer);
}

bool RoomDragLayer::deploy() {
    if (_type == MakeOverItemType::Furniture) return _room->deployNewItem(_dragged, _piece);
    if (_type == MakeOverItemType::Poster) return (_hangsAt = _room->deployNewPoster(_dragged, _poster)).has_value();
    return true;
}

void RoomDragLayer::flyBack(bool toDrawer) {
    constexpr float seconds = 0.3f;
    constexpr Vec2 drawer{320, 180};
    _hold = Hold::Flying;
    if (_type == MakeOverItemType::Furniture) static_cast<RMGimmick*>(_dragged)->hideGrid();
    _dragged->run(sequence({together({easeOut(moveTo(seconds, toDrawer ? drawer : _home), 2),
                                      scaleTo(seconds, toDrawer ? 0 : _dragged->scale())}),
                            call([=, this] { returnHome(toDrawer); })}));
}

void RoomDragLayer::returnHome(bool toDrawer) {
    if (toDrawer) return dragEnd(false);
    _dragged->setPosition(_home);
    if (_type == MakeOverItemType::Poster && _hungAt) _room->deployPoster(_poster, *(_hangsAt = _hungAt));
    dragEnd(_type == MakeOverItemType::Furniture ? _room->deployNewItem(_dragged, _piece) : _hungAt.has_value());
}

void RoomDragLayer::dragEnd(bool isPlaced) {
    store(isPlaced);
    std::exchange(_dragged, nullptr)->removeFromParent();
    setUpdating(false);
    _room->setDragState({});
    if (onDragEnd) onDragEnd(isPlaced);
}

void RoomDragLayer::store(bool isPlaced) {
    RoomService* rooms = game()->getRoomSvc();
    if (_type == MakeOverItemType::Bg && isPlaced) {
        rooms->changeBg(_roomId, _bg.id);
        _room->updateBG();
    } else if (_type == MakeOverItemType::Poster) {
        if (isPlaced && !_hungAt) rooms->releasePoster(_poster.id);
        if (isPlaced)
            rooms->putPoster(_roomId, _poster.id, *_hangsAt, _hungAt && _hungAt != _hangsAt);
        else if (_hungAt)
            rooms->popPoster(_roomId, *_hungAt);
    } else if (_type == MakeOverItemType::Furniture) {
        _piece.room_id = _roomId;
        if (isPlaced)
            rooms->putFurniture(_piece);
        else if (_isFromRoom)
            rooms->popFurniture(_piece);
    }
}
