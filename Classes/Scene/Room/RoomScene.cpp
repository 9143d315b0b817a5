#include "Scene/Room/RoomScene.h"
#include "Csb/Common/Game/CSPopupInterstitialAd.h"
#include "Csb/RoomScene/CSPopupRC01.h"
#include "Csb/RoomScene/CSPopupRC02.h"
#include "Csb/RoomScene/CSPopupRH.h"
#include "Csb/RoomScene/CSPopupRoomRemoveAll.h"
#include "DataModel/Event/BannerAction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/EveryplayNativeBridge.h"
#include "Scene/Room/RoomSelectScene.h"
#include "Scene/Shop/ShopScene.h"
#include "SceneManager.h"
#include "Service/Event/EventService.h"
#include "Service/Game/AdService.h"
#include "Service/Game/CommonService.h"
#include "Service/Room/FurnitureService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/draw/RenderTarget.h"
#include "engine/platform/System.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;
using enum TransitionPW::Type;
using BtnTag = CSRoomScene::BtnTag;
namespace Recorder = NativeExt::EveryplayNativeBridge;

static Scene* buildRoom(const SceneStackInfo& entry) {
    RoomScene::prepareVisits(entry.get<RoomScene::StartType>(0));
    return make<RoomScene>(entry.get<RoomScene::StartType>(0), entry.get<MakeOverItemDTO>(1));
}

static const SceneManager::Builder room(SceneType::Room, {.parameters = 1, .isHome = true, .mayWait = true}, buildRoom);

// From back to front. The tools are the layers in which the player drags items and takes photos.
enum Layer { Ground = 0, Hud = 1, Tools = 2, Menu = 3, Popups = 4 };
static constexpr float yInPlacement = 90, moveSeconds = 0.5f;

RoomScene::RoomScene(StartType startType, const MakeOverItemDTO& item)
    : _startType(startType), _startItem(item), _roomId(player().current_room_id) {}

void RoomScene::prepareVisits(StartType startType) {
    if (startType == StartType::PlacementWithItem) return;
    rooms()->updateVisitPlan();
    rooms()->updateVisitCharaNotifiedIfIsStay(player().current_room_id);
}

void RoomScene::initUI() {
    SceneWick::initUI();
    initRoomBG();
    rooms()->addPlayerClothesIfInStay(_roomId);  // the player gets the clothes that the visitors wear
    initCSRoomScene();
    addDragLayer();
    addPhotoLayer();
    initMenu(Layer::Menu, /*giftPopupZ=*/Layer::Popups);

    const bool hasItem = _startType == StartType::PlacementWithItem;
    const bool hasComeToPlace = hasItem || _startType == StartType::Placement;
    if (hasComeToPlace) showDeployMenu(/*isAnimated=*/false);
    if (hasItem) _drag->showItemToPlace(_startItem);
}

// Not only the background, but the whole room with its furniture and visitors.
void RoomScene::initRoomBG() {
    _room = make<RoomBG>(_roomId);
    addChild(_room, Layer::Ground);
    _room->onTapVisitor = [this](const VisitCharaDTO& visit) { onTapVisitor(visit); };
    _room->onTapPhotoMark = [this](const VisitCharaDTO& visit, Vec2 place) {
        _hud->hideHint();
        _photos->showCaptureFrame(visit, place);
    };
    _room->onDragFurniture = [this](int pieceId, Vec2 place, Touch& finger) {
        _drag->dragDeployedFurniture(pieceId, place, finger);
    };
    _room->onDragPoster = [this](int posterId, Vec2 place, auto side, Touch& finger) {
        _drag->dragDeployedPoster(posterId, place, side, finger);
    };
    deployRegisterdItem();
}

// Shows the furniture where the player has placed it, with the visitors who use it.
void RoomScene::deployRegisterdItem() {
    std::vector<PlayerFurnitureEntity> pieces = furnishings()->getInUsePlayerFurnitureEntityListByRoomId(_roomId);
    // Older versions let pieces hang over the room's left edge. replaceItem() moves such a piece to the right, where it
    // must not take the place of another one. So the pieces further right are placed first.
    std::ranges::sort(pieces, std::greater(), &PlayerFurnitureEntity::x);
    _room->removeAllItems(/*except=*/pieces);
    for (PlayerFurnitureEntity& piece : pieces) {
        const bool hasPlace = _room->replaceItem(piece);  // draws the piece with its visitors, unless it is up to date
        if (!hasPlace) rooms()->popFurniture(piece);      // puts the piece into the player's drawer
    }
}

// The buttons and texts in front of the room.
void RoomScene::initCSRoomScene() {
    _hud = make<CSRoomScene>(rooms()->isRoomLocked(_roomId));
    _hud->onTapMenuBtn = [this](BtnTag button) { onTapMenuBtn(button); };
    // The "decrease" button lists who has visited the room while the player was away.
    _hud->onTapBtnDecrease = [this] { showVisitCharaHistoryPopup(); };
    _hud->setDecreaseBtnVisible(rooms()->hasVisitCharaHistoryList(_roomId));
    _hud->setMovieMenuBtnVisible(Recorder::isSupportedEveryplay());
    _hud->setCamaraPanoramaButtonVisible(_room->isExtended());
    addChild(_hud, Layer::Hud);
}

// On this layer, the player drags furniture and posters between the drawer and the room.
void RoomScene::addDragLayer() {
    _drag = make<RoomDragLayer>(_roomId, _room);
    _drag->onDragStart = [this] {
        _hud->hideHint();
        _hud->getDrawer()->setDragEnabled(false);
    };
    _drag->onPutAway = [this] { _hud->getDrawer()->slideUpWithMessage(); };
    _drag->onDragEnd = [this](bool isPlaced) { dragEnd(isPlaced); };
    _hud->getDrawer()->onDragItem = [this](const MakeOverItemDTO& item, Touch& finger) {
        _drag->dragFromDrawer(item, finger);
    };
    addChild(_drag, Layer::Tools);
}

void RoomScene::addPhotoLayer() {
    _photos = make<RoomPhotos>(_roomId, _room);
    _photos->showPopup = [this](CSPopupShare* photo) {
        _hud->hideHint();
        openPopup(this, photo, Layer::Popups);
    };
    addChild(_photos, Layer::Tools);
}

// While the global menu is open, the room's own buttons are hidden.
void RoomScene::initMenu(int z, int giftPopupZ) {
    SceneWick::initMenu(z, giftPopupZ);
    getMenu()->onTapOpen = [this] { _hud->showMenu(); };   // despite its name, hides the room's buttons
    getMenu()->onTapClose = [this] { _hud->hideMenu(); };  // shows them again
    // When the player comes back from one of the menu's screens, SceneWick::initMenu() has opened the menu already. At
    // that time, onTapOpen was not set yet.
    if (scenes()->isMenuOpen())
        _hud->showMenu();
    else if (_startType == StartType::MenuOpen)
        getMenu()->showMenu();  // opens the menu, and calls onTapOpen
}

// ---- Entering and leaving ----

// The player can see the room now. From here on, visitors come and go, and some of them have brought presents.
void RoomScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    // A player with too little money is told that nobody visits them.
    const bool hasTooLittleMoney = player().yen < game()->getRoomParam().minimum_chara_visit_money;
    _hud->setNoMoneyAnimationVisible(hasTooLittleMoney);
    // A hint tells the player that somebody is waiting in another room. On this screen, the event is not sent for the
    // room that is shown.
    listen(GameEvent::charaCameToRoom, [this](bool isWaiting) { _hud->setOtherRoomVisitorHintVisible(isWaiting); });
    listen(GameEvent::ownedChanged, [this] { updateMoneyAndVisitors(); });  // also sent when a visit has ended
    listen(GameEvent::moveToArScene, [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AR)); });
    startVisits();
    showPresentsOrAd();
}

// Visitors come and go, but the tutorial's visitor stays.
void RoomScene::startVisits() {
    rooms()->startMonitoringOtherRoomVisitChara();  // reports visitors in other rooms by charaCameToRoom
    constexpr float secondsBetweenUpdates = 5;
    auto update = [this](float) { updateVisitors(); };
    if (common()->isMainTutorialFinished()) schedule(this, "visits", update, secondsBetweenUpdates);
}

void RoomScene::showPresentsOrAd() {
    const bool hasComeToVisit = _startType == StartType::Ordinary;
    if (hasComeToVisit) _pendingPresents = rooms()->getVisitorsWithPresents(_roomId);
    if (!_pendingPresents.empty()) return showPresentPopup();
    if (game()->getAdSvc()->canShowInterstitial()) openPopup(this, make<CSPopupInterstitialAd>(), Layer::Popups);
}

void RoomScene::onExitTransitionDidStart() {
    SceneWick::onExitTransitionDidStart();
    rooms()->stopMonitoringOtherRoomVisitChara();
    rooms()->updateVisitPlan();
}

void RoomScene::onResume() {
    if (!common()->isMainTutorialFinished()) return;
    SceneWick::onResume();
    rooms()->updateVisitPlan();
    updateMoneyAndVisitors();
}

void RoomScene::updateVisitors() {
    if (isCovered()) return;  // the popup may show a visitor, who must not leave now
    rooms()->updateVisitPlan();
    if (rooms()->hasVisitCharaInStay(_roomId)) updateFurnitureAndVisitors();
}

void RoomScene::updateMoneyAndVisitors() {
    _hud->updateYen();
    _hud->setDecreaseBtnVisible(rooms()->hasVisitCharaHistoryList(_roomId));
    updateFurnitureAndVisitors();
}

// Called when visitors may have come or gone, and after the player has placed furniture or taken photos.
void RoomScene::updateFurnitureAndVisitors() {
    // A visitor must not appear or disappear while the player takes a photo or places furniture.
    if (_mode != Mode::Usual) {
        _isRoomOutdated = true;  // so returnToUsualMode() will update the room
        return;
    }
    _isRoomOutdated = false;
    rooms()->updateVisitCharaNotifiedIfIsStay(_roomId);  // notes that the player has seen the visitors
    _room->limitRoomToPaidPart();                        // to its left half, unless the player has bought the other one
    _hud->setCamaraPanoramaButtonVisible(_room->isExtended());
    deployRegisterdItem();                       // draws the player's furniture, and the visitors who use it
    rooms()->addPlayerClothesIfInStay(_roomId);  // the player gets the clothes that the visitors wear
}

// ---- Buttons ----

void RoomScene::moveToBoard() {
    const bool wasOnEventBoard = events()->isEventMapOpen(events()->getPlayedEventId());
    if (wasOnEventBoard)
        moveToEventBoard();
    else
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku, Cut));
}

// Unlike in SceneWick, the banner of an event whose board is open leads to the event's page, not to the board.
void RoomScene::onTapEventBanner(const Value& banner) {
    const int eventId = banner["event_id"].asInt();
    const bool isEventBanner = BannerAction(banner["tap_action"].asInt()) == BannerAction::Event;
    if (isEventBanner && events()->isEventMapOpen(eventId))
        moveToEventInfo(eventId, White);
    else
        SceneWick::onTapEventBanner(banner);
}

void RoomScene::onTapMenuBtn(BtnTag button) {
    switch (button) {
    case BtnTag::Map: return moveToBoard();
    case BtnTag::Shop: return moveToNextSceneWithSceneStackInfo(ShopScene::at(ShopScene::ListType::Gacha));
    case BtnTag::Interior: return moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::FurnitureList));
    case BtnTag::Extension:
        return moveToNextSceneWithSceneStackInfo(
            SceneStackInfo(SceneType::RoomSelect, White, RoomSelectScene::Type::Entering));
    case BtnTag::Placement: return showDeployMenu(/*isAnimated=*/true);
    case BtnTag::PutAway: return showRemoveAllPopup();
    case BtnTag::CameraAll: return _photos->captureAll();
    case BtnTag::CameraPano: return _photos->capturePanorama();
    case BtnTag::Movie: return enterMode(Mode::Movie);
    case BtnTag::StartRecording: return startRecording();
    case BtnTag::StopRecording: return Recorder::stopRecording();
    case BtnTag::Return: return returnToUsualMode();
    case BtnTag::Camera: return enterMode(Mode::Camera);
    }
}

// ---- Modes ----

// While the player places furniture, takes photos or films, other buttons replace the usual ones.
void RoomScene::enterMode(Mode mode, bool isAnimated) {
    _mode = mode;
    getMenu()->playAnimation("placement_in");  // hides the menu, in all modes
    if (mode == Mode::Placement) {
        _hud->showDeployMenu(isAnimated, [this, isAnimated] { startPlacing(isAnimated); });
    } else if (mode == Mode::Camera) {
        _room->setCharaTouchEnabled(false);  // a tap on a visitor's photo mark takes a photo instead
        _hud->showCameraMenu([this] { _photos->showPhotoMarks(); });
    } else if (mode == Mode::Movie) {
        _hud->showMovieMenu();
    }
}

void RoomScene::returnToUsualMode() {
    const Mode oldMode = _mode;
    _mode = Mode::Usual;
    if (oldMode == Mode::Usual) return;
    getMenu()->playAnimation("placement_out");  // shows the menu again, which each of the modes has hidden
    if (oldMode == Mode::Placement) {
        stopPlacing();
        _isRoomOutdated = true;  // the player may have moved furniture
    } else if (oldMode == Mode::Camera) {
        _photos->removePhotoMarksAndFrame();
        _room->setCharaTouchEnabled(true);
        _hud->hideCameraMenu();
    } else if (oldMode == Mode::Movie) {
        _hud->hideMovieMenu();
    }
    if (_isRoomOutdated) updateFurnitureAndVisitors();
}

// ---- Placing ----

// The room moves up, to make space for the drawer with the furniture.
void RoomScene::startPlacing(bool isAnimated) {
    _room->stopAllActions();
    if (isAnimated)
        _room->run(easeIn(moveTo(moveSeconds, {0, yInPlacement}), 2));
    else
        _room->setPosition({0, yInPlacement});
    _room->setDeployMode(true);
}

void RoomScene::stopPlacing() {
    _drag->dragCancel();
    _hud->hideDeployMenu();
    _room->setDeployMode(false);
    _room->stopAllActions();
    _room->run(easeIn(moveTo(moveSeconds, {0, 0}), 5));
}

void RoomScene::dragEnd(bool) {
    _hud->getDrawer()->setDragEnabled(true);
    _hud->getDrawer()->updateItemCells();
}

// The removed items are not lost: they return to the drawer.
void RoomScene::showRemoveAllPopup() {
    auto* popup = make<CSPopupRoomRemoveAll>();
    popup->onTapOK = [this] {
        rooms()->removeAllMakeOverItems(_roomId);
        _room->removeAllItems();
        _hud->getDrawer()->setTab(ROOM::TAB::Furniture);
        _hud->getDrawer()->slideUpWithMessage();
    };
    openPopup(this, popup, Layer::Popups);
}

// ---- Visitors ----

static CSPopupRC01* makeCharaPopup(int roomId, const VisitCharaDTO& visit) {
    return make<CSPopupRC01>(roomId, charaOf(visit.charaId), visit.master.clothes_id, visit.isLoveFilled,
                             visit.master.set_visit_chara_id > 0);
}

void RoomScene::onTapVisitor(const VisitCharaDTO& visit) {
    // A tap is reported late, when no double tap can follow any more. Meanwhile, the player may have begun another
    // mode.
    const bool canMeetVisitors = _mode != Mode::Placement && _mode != Mode::Camera;
    if (!canMeetVisitors) return;
    if (visit.isSubChara())
        showSubCharaPopup(visit);
    else
        showCharaPopup(visit);
}

// When the player enters the room, visitors who love the player enough give presents, one visitor after the other.
void RoomScene::showPresentPopup() {
    if (_pendingPresents.empty()) return;
    const RoomService::Giver giver = _pendingPresents.front();
    _pendingPresents.erase(_pendingPresents.begin());
    auto* popup = makeCharaPopup(_roomId, giver.visit);
    popup->onClosed = [this] { showPresentPopup(); };
    addChild(popup, Layer::Popups);
    popup->showPresent(giver.presents);
}

// A close-up of the visitor, whom the player can stroke or send away. Strokes make the visitor love the player.
CSPopupRC01* RoomScene::showCharaPopup(const VisitCharaDTO& visit) {
    auto* popup = makeCharaPopup(_roomId, visit);
    popup->onFilledLove = [=, this] { onFilledLove(popup, visit); };
    popup->isVisitorHere = [visit] { return rooms()->isStillHere(visit); };
    popup->onKickOut = [=, this] {
        rooms()->kickOutChara(visit);
        updateFurnitureAndVisitors();
    };
    openPopup(this, popup, Layer::Popups);
    return popup;
}

// The player has stroked the visitor enough to be loved more. At some levels of love, the visitor gives presents.
void RoomScene::onFilledLove(CSPopupRC01* popup, const VisitCharaDTO& visit) {
    rooms()->addLoveRateByStroke(visit);
    // The figure in the room has its own copy of the visit, which tells it to show hearts.
    VisitCharaDTO strokedVisit = visit;
    strokedVisit.isLoveFilled = true;
    _room->updateVisitChara(strokedVisit);
    popup->updateLoveRate();
    const std::vector<PresentEntity> presents = rooms()->getGivePresentList(visit.charaId);
    if (presents.empty())
        popup->setTapEnabled(true);
    else
        popup->showPresent(presents);  // taps stay disabled, as the popup closes after the last present
}

// At the end of its visit, a sub character takes money. The player gets a reward for sending it away before.
void RoomScene::showSubCharaPopup(const VisitCharaDTO& visit) {
    auto* popup = make<CSPopupRC02>(_roomId, visit.sub_chara_id);
    popup->isVisitorHere = [visit] { return rooms()->isStillHere(visit); };
    popup->onKickOut = [=, this] {
        const std::int64_t reward = rooms()->kickOutSubChara(visit);
        updateFurnitureAndVisitors();
        popup->showReward(reward);
    };
    openPopup(this, popup, Layer::Popups);
}

void RoomScene::showVisitCharaHistoryPopup() {
    openPopup(this, make<CSPopupRH>(_roomId), Layer::Popups);
    _hud->setDecreaseBtnVisible(rooms()->hasVisitCharaHistoryList(_roomId));
}

// ---- Films ----

// Films the room until the player taps the stop button, or for at most rec_max_sec seconds.
void RoomScene::startRecording() {
    sounds()->playEffect(Sound::recordStart);
    _isRecording = true;
    _hud->setRecordingState(true);
    Recorder::setCB(whileAlive(this, [this](Recorder::CBType event) {
        if (event == Recorder::CBType::RecordingStarted) onRecordingStarted();
        if (event == Recorder::CBType::RecordingStopped) onRecordingStopped();
    }));
    Recorder::startRecording(game()->getRoomParam().rec_max_sec);
}

// The player films the room. The film's first picture is saved as a thumbnail, and then the screen begins to count the
// seconds. At present, nothing uses the thumbnail, so the count would not have to wait for it.
void RoomScene::onRecordingStarted() {
    constexpr Size screen{640, 1136};
    auto* thumbnail = make<RenderTarget>(screen, Color{});
    thumbnail->draw(this);
    auto onSaved = [this](bool isSaved, const std::string& path) {
        if (isSaved) _thumbnailPath = path;
        const bool hasEnded = !_isRecording;  // this can happen while the picture is being saved
        if (!hasEnded) _hud->setRecordingView(game()->getRoomParam().rec_max_sec);  // counts up to this number
    };
    thumbnail->save("mov_thumbnail.jpg", whileAlive(this, onSaved));
}

void RoomScene::onRecordingStopped() {
    if (!_isRecording) return;
    _isRecording = false;
    sounds()->playEffect(Sound::recordStop);
    _hud->setRecordingState(false);
    _hud->resetRecordingView();
    Recorder::playLastRecording();
}
