#include "Element/Room/RoomBG.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "Element/Room/GridView.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "Utils/MathUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;
using PWUtils::TimeUtil::getNow;

static const std::string posterName = "poster_node", autoScroll = "auto_scroll_scheduler_key";

// "floor_below", the mirrored picture, fills the space below the room when the open drawer moves the room up.
static void showWallpaper(Node* background, const std::string& picture) {
    for (const char* part : {"floor_below", "BG"}) need<Sprite>(background, part)->setPicture(picture);
}

// Builds the room without furniture, which replaceItem() adds.
bool RoomBG::init() {
    initBackground();
    initFloor();
    auto* zoomRoot = make<Node>();
    zoomRoot->addChild(_background);
    addChild(zoomRoot);
    setContentZoomRoot(zoomRoot);  // the player's fingers move and enlarge this node, with the room in it
    limitRoomToPaidPart();
    initPoster();
    setUpdating(true);  // for long presses
    return true;
}

void RoomBG::initBackground() {
    _background = make<SimpleCsb>("room_BG2.csb");
    _background->gotoEndFrameAndPause("placement_out");  // as it looks while the player is not placing furniture
    showWallpaper(_background->getCsb(), rooms()->getCurrentBgEntity(_roomId).image);
    setSize(_background->getSize());
}

void RoomBG::initFloor() {
    constexpr float height = 540, bottom = 250;
    _floor = make<GridView>(Size{size().width, height}, /*fillsArea=*/true);
    _floor->setPosition({0, bottom});
    _background->addChild(_floor, 1);
}

bool RoomBG::isExtended() const {
    const PlayerRoomEntity* owned = game()->_playerRoomList.find(_roomId);
    return owned && owned->hasRoomExtended;
}

// The player has paid for the left half or, after an extension, for the whole room.
void RoomBG::limitRoomToPaidPart() {
    constexpr float sideMargin = 42;  // furniture can stand so far beyond the sides
    Size paidPart = size();
    if (!isExtended()) paidPart.width /= 2;
    _floor->setItemAddAreaRect({-sideMargin, 0, paidPart.width + 2 * sideMargin, paidPart.height});
    const Vec2 scrollPosition = getCurrentScrollPos();
    getContentZoomRoot()->setSize(paidPart);  // also moves a zoomed room
    scrollToPos(scrollPosition);
}

// ---- Wallpaper and posters ----

void RoomBG::updateBG() {
    showWallpaper(_background->getCsb(), rooms()->getCurrentBgEntity(_roomId).image);
    initPoster();
}

void RoomBG::initPoster() {
    const BgEntity wallpaper = rooms()->getCurrentBgEntity(_roomId);
    addPosterFrame(PosterPosType::First, PWUtils::StringUtil::getPosFromString(wallpaper.poster_pos_1));
    addPosterFrame(PosterPosType::Second, PWUtils::StringUtil::getPosFromString(wallpaper.poster_pos_2));
}

// On each wallpaper, there are two places for posters, the frames.
void RoomBG::addPosterFrame(PosterPosType side, Vec2 position) {
    constexpr Size frameSize{134, 180};
    PosterFrame& frame = frameAt(side);
    if (frame.panel) frame.panel->removeFromParent();  // belongs to the previous wallpaper
    frame = {make<Panel>()};
    frame.panel->setSize(frameSize);
    frame.panel->setPosition(position);
    addLongPressHandler(frame.panel, [this, side](Touch& finger) { pickUpPoster(side, finger); });
    frame.panel->setSwallowingTouches(false);  // the touch can also scroll the room
    _background->addChild(frame.panel);
    if (auto poster = rooms()->getHungPoster(_roomId, side)) deployPoster(*poster, side);
}

void RoomBG::deployPoster(const PosterEntity& poster, PosterPosType side) {
    PosterFrame& frame = frameAt(side);
    frame.panel->removeChild(posterName);
    frame.posterId = poster.id;
    auto* picture = make<Sprite>(poster.image);
    if (!picture) return;
    picture->setAnchor({0, 0});
    picture->setRotation(side == PosterPosType::First ? -1.f : 5.f);  // posters hang a little askew
    frame.panel->addChild(picture, 0, posterName);
}

// ---- Furniture and visitors ----

// Creates a piece of furniture, with the visitors who are there now. In names, this is a gimmick. The player can pick
// it up with a long press, but only while arranging the room (in the deploy mode).
RMGimmick* RoomBG::createGimmick(const PlayerFurnitureEntity& piece) {
    auto furniture = furnishings()->getFurnitureDTO(piece.furniture_id);
    if (!furniture || !hasLayout(furniture->csb_name)) return nullptr;
    auto* gimmick = make<RMGimmick>(furniture->csb_name);
    gimmick->setTag(piece.id);  // for findPiece()
    seatVisitors(gimmick, getVisitors(piece.id));
    gimmick->setCharaVisible(_areVisitorsShown);
    Widget* touchArea = gimmick->getCollision();
    addLongPressHandler(touchArea, [this, id = piece.id](Touch& finger) { pickUpFurniture(id, finger); });
    touchArea->setTouchEnabled(_isDeployMode);
    return gimmick;
}

// Who is on this piece of furniture now. In the tutorial, no visitor leaves, however long the player takes.
std::vector<VisitCharaDTO> RoomBG::getVisitors(int pieceId) const {
    const bool isTutorial = !common()->isMainTutorialFinished();
    const std::int64_t now = getNow();
    std::vector<VisitCharaDTO> visitors;
    for (const VisitCharaDTO& visit : rooms()->getVisitCharaDtoList(pieceId)) {
        const bool isPlanned = visit.visitAt != 0;
        const bool hasCome = isPlanned && visit.visitAt <= now;
        const bool isHere = isTutorial ? hasCome : visit.isInStay(now);
        if (isHere) visitors.push_back(visit);
    }
    return visitors;
}

// Puts visitors on a piece of furniture. Each begins to move after a random delay, else all of them would move in step.
// Only visitors who have come together, as a set, begin at the same time.
void RoomBG::seatVisitors(RMGimmick* furniture, const std::vector<VisitCharaDTO>& visits) {
    using PWUtils::MathUtil::getRandomReal;
    ScopedRandomSequence ownSequence;  // keeps the player's next dice independent of these delays
    const bool haveComeTogether = !visits.empty() && visits.front().master.set_visit_chara_id > 0;
    const float commonDelay = getRandomReal(0.f, 1.f);
    for (const VisitCharaDTO& visit : visits) {
        const float delay = haveComeTogether ? commonDelay : getRandomReal(0.f, 2.f);
        RMGimmickChara* chara = furniture->addRoomChara(visit, delay);
        if (!chara) continue;  // the furniture has no free seat for this visitor
        chara->onTapVisitor = [this](const VisitCharaDTO& tapped) { notifyOfVisitorTap(tapped); };
    }
    furniture->onTapPhotoMark = [this](const VisitCharaDTO& visit, Vec2 place) { notifyOfPhotoMarkTap(visit, place); };
}

// Waits a moment, as a second tap would mean a zoom.
void RoomBG::notifyOfVisitorTap(const VisitCharaDTO& visit) {
    setOnTouchEndCallOnce([this, visit] { notify(onTapVisitor, visit); });
}

void RoomBG::notifyOfPhotoMarkTap(const VisitCharaDTO& visit, Vec2 place) {
    setOnTouchEndCallOnce([this, visit, place] { notify(onTapPhotoMark, visit, place); });
}

std::vector<RMGimmick*> RoomBG::getPieces() const {
    std::vector<RMGimmick*> pieces;
    for (auto& item : _floor->getItems()) pieces.push_back(static_cast<RMGimmick*>(item.get()));
    return pieces;
}

RMGimmick* RoomBG::findPiece(int pieceId) const {
    for (RMGimmick* piece : getPieces())
        if (piece->tag() == pieceId) return piece;
    return nullptr;
}

// Also compares the times, as a visitor may have left and come back.
static bool showsVisits(const RMGimmick* piece, const std::vector<VisitCharaDTO>& visits) {
    auto keyOf = [](const VisitCharaDTO& visit) { return std::pair(visit.visit_chara_id, visit.visitAt); };
    auto shownKeyOf = [keyOf](const RMGimmickChara* visitor) { return keyOf(visitor->getVisit()); };
    return std::ranges::is_permutation(visits, piece->getCharas(), {}, keyOf, shownKeyOf);
}

// Draws a piece of furniture with its present visitors. false: the piece has no place on the floor any more, so
// RoomScene puts it into the drawer.
bool RoomBG::replaceItem(const PlayerFurnitureEntity& piece) {
    RMGimmick* shown = findPiece(piece.id);
    if (shown) {
        // Only the visitors can have changed: when the player moves a piece, it leaves the floor and is added anew.
        const bool isUpToDate = showsVisits(shown, getVisitors(piece.id));
        if (isUpToDate) return true;
        _floor->removeItem(shown);
    }
    RMGimmick* gimmick = createGimmick(piece);
    if (!gimmick) return true;  // without a layout, the piece is invisible, but stays in the room
    return _floor->addItem(gimmick, piece.x, piece.y);
}

void RoomBG::removeAllItems(const std::vector<PlayerFurnitureEntity>& except) {
    for (RMGimmick* piece : getPieces()) {
        const bool isExcepted = std::ranges::count(except, piece->tag(), &PlayerFurnitureEntity::id) > 0;
        if (!isExcepted) _floor->removeItem(piece);
    }
    initPoster();
}

void RoomBG::updateVisitChara(const VisitCharaDTO& visit) {
    const RMGimmick* piece = findPiece(visit.player_furniture_id);
    if (!piece) return;
    for (RMGimmickChara* chara : piece->getCharas())
        if (chara->getVisit().visit_chara_id == visit.visit_chara_id) return chara->updateHearts(visit);
}

// ---- Placing ----

// In this mode, the player arranges the furniture. At its end, onDeployModeChanged() shows the visitors again.
void RoomBG::setDeployMode(bool on) {
    _isDeployMode = on;
    _press.reset();  // else a finger that rests on an item could pick it up
    if (on) {
        doZoomOut();  // before setZoomEnabled(false), which would prevent it
        setVisitorsVisible(false);
    }
    setZoomEnabled(!on);
    _background->playAnimation(on ? "placement_in" : "placement_out", [this] { onDeployModeChanged(); });
}

void RoomBG::onDeployModeChanged() {
    for (RMGimmick* piece : getPieces()) piece->getCollision()->setTouchEnabled(_isDeployMode);
    if (!_isDeployMode) setVisitorsVisible(true);
}

void RoomBG::setVisitorsVisible(bool visible) {
    _areVisitorsShown = visible;
    for (RMGimmick* piece : getPieces()) piece->setCharaVisible(visible);
}

// While the player drags something, the room shows where it can go: it marks the cells that other furniture takes up,
// or the frames for posters. nullopt: the drag has ended.
void RoomBG::setDragState(std::optional<MakeOverItemType> dragged) {
    _isItemDragged = dragged.has_value();
    setGestureEnabled(!_isItemDragged);  // the finger moves the item, not the room
    _press.reset();                      // else a second finger could pick up another item
    const bool isFurniture = dragged == MakeOverItemType::Furniture;
    const bool isPoster = dragged == MakeOverItemType::Poster;
    for (RMGimmick* piece : getPieces()) {
        piece->showGrid(isFurniture ? RMGimmick::GridType::Guide : RMGimmick::GridType::None);
        piece->setVisible(!isPoster);  // else the furniture would hide the walls
    }
    highlightPosterFrames(isPoster);
}

// While the player drags a poster, the frames on the walls blink. Posters that hang there already become faint, as the
// new one can replace them.
void RoomBG::highlightPosterFrames(bool highlighted) {
    constexpr int opaque = 255, brightFrame = 204, faintPoster = 50;
    constexpr Color lilac{169, 139, 230};  // visible on light and dark wallpapers
    for (const auto& [frame, posterId] : _posterFrames) {
        frame->stopAllActions();
        frame->clearBackground();
        frame->setOpacity(highlighted ? brightFrame : opaque);
        if (Node* poster = frame->child(posterName)) poster->setOpacity(highlighted ? faintPoster : opaque);
        if (!highlighted) continue;
        frame->setBackground(lilac);
        frame->run(repeatForever(sequence({fadeTo(0.5f, 0), fadeTo(0.5f, brightFrame)})));
    }
}

static Rect boxWithin(const Node* space, const Node* dragged) {
    Vec2 corner = space->fromWorld(dragged->toWorld(Vec2{}));
    return {corner.x, corner.y, dragged->size().width, dragged->size().height};
}

// Whether the player can drop the item here: furniture on free floor, a poster on one of the frames, and a wallpaper
// anywhere but on the drawer, the list at the bottom of the screen from which the player drags items.
bool RoomBG::canAddItem(const Node* dragged, MakeOverItemType type) const {
    constexpr float drawerTop = 40;  // above the lower edge of the floor
    const Rect onFloor = boxWithin(_floor, dragged);
    if (type == MakeOverItemType::Furniture) return _floor->canAddItem(onFloor);
    const bool isWallpaper = type == MakeOverItemType::Bg;
    if (isWallpaper) return onFloor.y > drawerTop;
    const Rect poster = boxWithin(_background, dragged);
    for (const PosterFrame& frame : _posterFrames)
        if (poster.intersects(frame.panel->boundingBox())) return true;
    return false;
}

// The player has dropped furniture, which now takes its place on the floor. false: it does not fit there.
bool RoomBG::deployNewItem(const Node* dragged, PlayerFurnitureEntity& piece) {
    RMGimmick* gimmick = createGimmick(piece);
    if (!gimmick) return false;
    Rect box = boxWithin(_floor, dragged);
    gimmick->setPosition({box.x, box.y});  // addItem() snaps it to the nearest cells
    auto cell = _floor->addItem(gimmick);
    if (!cell) return false;
    piece.isInUse = true;
    piece.x = cell->column;
    piece.y = cell->row;
    return true;
}

// When the player drops a poster on one of the two frames on the walls, it hangs there from now on.
std::optional<RoomBG::PosterPosType> RoomBG::deployNewPoster(const Node* dragged, const PosterEntity& poster) {
    Rect box = boxWithin(_background, dragged);
    for (PosterPosType side : {PosterPosType::First, PosterPosType::Second}) {
        if (!box.intersects(frameAt(side).panel->boundingBox())) continue;
        deployPoster(poster, side);
        return side;
    }
    return std::nullopt;
}

static Vec2 worldPlaceOf(const Node* node) { return node->toWorld(Vec2{node->size().width / 2, 0}); }

// On another screen, the player has chosen this piece to find a new place for it. It leaves the floor: from now on,
// RoomDragLayer shows it, at the returned place on the screen.
std::optional<Vec2> RoomBG::setDragItem(int pieceId) {
    RMGimmick* piece = findPiece(pieceId);
    if (!piece) return std::nullopt;  // it does not stand in this room
    scrollToPiece(piece);
    const Vec2 place = worldPlaceOf(piece);
    _floor->removeItem(piece);
    return place;
}

void RoomBG::scrollToPiece(const RMGimmick* piece) {
    // As the cells slant, their middle is further right than that of their lower edge.
    const float middleOfCells = worldPlaceOf(piece).x + GridPanel::getSlant(piece->size()) / 2;
    const float distanceToMiddleOfScreen = viewSize().width / 2 - middleOfCells;
    moveImageByOffset({distanceToMiddleOfScreen, 0});
}

Vec2 RoomBG::setDragPoster(PosterPosType side, int posterId) {
    PosterFrame& frame = frameAt(side);
    if (frame.posterId == posterId) frame.panel->removeChild(posterName);
    if (side == PosterPosType::Second) moveImageByOffset({-screen.width, 0});
    return worldPlaceOf(frame.panel);
}

Rect RoomBG::getFloorArea() const {
    float bottom = _floor->toWorld(Vec2{}).y, top = _floor->toWorld(Vec2{0, _floor->size().height}).y;
    return {0, bottom, viewSize().width, top - bottom};
}

// ---- Picking placed items up ----

void RoomBG::addLongPressHandler(Widget* item, PickUp pickUp) {
    item->setTouchFunction(
        [this, pickUp = std::move(pickUp)](Widget* touched, TouchPhase phase) { onTouchItem(touched, phase, pickUp); });
}

// While arranging the room, the player picks up furniture or a poster with a long press. It begins here: if the finger
// stays on the item, update() picks it up.
void RoomBG::onTouchItem(Widget* item, TouchPhase phase, PickUp pickUp) {
    if (phase == TouchPhase::Began) {
        const bool canPickUp = _isDeployMode && !_isItemDragged;
        if (canPickUp && !_press) _press = Press{item, std::move(pickUp)};  // ignores a second finger
    }
    const bool isLifted = phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
    const bool isPressed = _press && _press->item == item;
    if (isLifted && isPressed) _press.reset();
}

void RoomBG::onSwipeMoved(Vec2 delta) {
    _press.reset();
    RoomGesture::onSwipeMoved(delta);
}

// Picks up an item after a long press.
void RoomBG::update(float seconds) {
    constexpr float secondsToPickUp = 0.5f;
    if (!_press) return;
    _press->seconds += seconds;
    if (_press->seconds <= secondsToPickUp) return;
    const Press press = *_press;  // a copy, as reset() ends the press
    _press.reset();
    Touch& finger = *press.item->touch();  // not null, as the finger is still on the item
    press.pickUp(finger);
}

void RoomBG::pickUpFurniture(int pieceId, Touch& finger) {
    RMGimmick* piece = findPiece(pieceId);
    if (!piece) return;
    Vec2 place = worldPlaceOf(piece);
    _floor->removeItem(piece);
    onDragFurniture(pieceId, place, finger);
}

void RoomBG::pickUpPoster(PosterPosType side, Touch& finger) {
    PosterFrame& frame = frameAt(side);
    if (!frame.panel->child(posterName)) return;
    frame.panel->removeChild(posterName);
    onDragPoster(frame.posterId, worldPlaceOf(frame.panel), side, finger);
}

// ---- Scrolling at the edges ----

// When the player drags furniture, or the frame for a photo, over the side of the screen, the room scrolls there, until
// the finger moves back.
void RoomBG::scrollIfAtScreenEdge(const Rect& worldBox, float movedBy, float minOverhang) {
    const bool isAtRightEdge = worldBox.right() > screen.width + minOverhang;
    const bool isAtLeftEdge = worldBox.x < -minOverhang;
    // While the finger moves straight up or down (0), the room scrolls at the left edge, but not at the right one, nor
    // if the dragged thing sticks out on both sides. This difference has no purpose, but the game has always had it.
    const bool movesLeft = isAtRightEdge ? movedBy < 0 : movedBy <= 0;
    if (isAtRightEdge && movedBy > 0)
        keepScrollingTo(Side::Right);
    else if (isAtLeftEdge && movesLeft)
        keepScrollingTo(Side::Left);
    else
        stopAutoScroll();
}

void RoomBG::keepScrollingTo(Side side) {
    constexpr float speed = 600;  // points a second
    if (side == _scrollsTo) return;
    _scrollsTo = side;
    const float velocity = side == Side::Right ? -speed : speed;
    schedule(this, autoScroll, [this, velocity](float seconds) { moveImageByOffset({velocity * seconds, 0}); });
}

void RoomBG::stopAutoScroll() {
    _scrollsTo = std::nullopt;
    unschedule(this, autoScroll);
}

// ---- Photos ----

void RoomBG::setCharaTouchEnabled(bool enabled) {
    for (RMGimmick* piece : getPieces()) piece->setCharaTouchEnabled(enabled);
}

void RoomBG::setCameraTargetIconVisible(bool visible) {
    for (RMGimmick* piece : getPieces()) piece->setCameraTargetIconVisible(visible);
}

static void photograph(Node* room, Size size, const Transform& toPhoto, RoomBG::Saved saved) {
    auto* photo = make<RenderTarget>(size, Color{});
    photo->draw(room, toPhoto);
    photo->save(std::to_string(getNow()) + ".jpg", std::move(saved));
}

void RoomBG::captureAll(Saved saved) {
    photograph(getContentZoomRoot(), screen, getContentZoomRoot()->toParent(), std::move(saved));
}

void RoomBG::capturePanorama(Saved saved) {
    constexpr float scale = 0.5f;
    photograph(_background, _background->getSize() * scale, {scale, 0, 0, scale}, std::move(saved));
}

void RoomBG::captureFrame(const Rect& worldFrame, Saved saved) {
    Transform toFrame{1, 0, 0, 1, -worldFrame.x, -worldFrame.y};
    photograph(getContentZoomRoot(), {worldFrame.width, worldFrame.height}, toFrame * getContentZoomRoot()->toWorld(),
               std::move(saved));
}
