#include "Scene/Board/BoardScene.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Board/BgEffect.h"
#include "Csb/Common/Game/CSPopupInterstitialAd.h"
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/Common/Game/DebugStrip.h"
#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "GameEvents.h"
#include "Native/NotificationNativeBridge.h"
#include "Scene/Room/RoomScene.h"
#include "SceneManager.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/AdService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DebugService.h"
#include "Service/News/AnnounceService.h"
#include "Service/Room/RoomService.h"
#include "engine/base/Frame.h"
#include "engine/draw/View.h"

using namespace engine;

static constexpr const char* interstitialName = "CSPopupInterstitialAd";

static bool isEventBoard() { return events()->getIsEventMapMode(); }

// Hidden during the tutorial: one of the strip's buttons moves the party, which the guide would not expect.
static bool shouldShowDebugStrip() {
    return debugAllowed() && DebugService::isEnabled(DebugService::Switch::SugorokuMenu) &&
           common()->isMainTutorialFinished();
}

bool BoardScene::init() { return SceneWick::init() && map(); }

void BoardScene::initUI() {
    SceneWick::initUI();
    _background = make<Panel>();
    _background->setSize(viewSize());
    addChild(_background, Ground);
    initCamera();
    _weather = make<BgEffect>();  // first, as showMap() chooses rain or snow for it, and initHud() adds it
    showMap();
    initHud();  // the buttons and texts in front of the board
    initMenu(Menu, Popups);
    if (map()) updateDistanceToGoal();  // without a map, init() fails
}

// The player scrolls and zooms the board by the camera, which is also the board's parent node: showMap() adds it there.
void BoardScene::initCamera() {
    _camera = make<BoardCamera>();
    _camera->canZoom = [this] { return isBetweenTurns(); };
    _camera->onMoved = [this] {
        if (_arrows) _arrows->setCaravanPos(_camera->getCaravanOnScreen());  // the arrows stay around the party
    };
    addChild(_camera, Board);
}

// Shows the board with the party: when the screen opens, and after each tunnel, which may lead to another board.
void BoardScene::showMap() {
    auto* map = makeMap();
    if (!map) return;  // its file cannot be loaded
    map->onCaravanMove = [this](const std::vector<CameraMoveInfo>& moves) { _camera->followParty(moves); };
    map->onCaravanStop = [this] { onCaravanStop(); };
    map->setIgnoringTouches(!isBetweenTurns());  // else the player could tap the board's ads during a turn
    _camera->setMap(map);
    _background->setBackground(map->getBackground());
    _weather->showWeather(getBgEffectGroup());
}

// Each kind of board can have its own buttons in front. Here, they get the actions that all boards share.
void BoardScene::initHud() {
    _hud = makeHud();
    _hud->isCaravanStopped = [this] { return isBetweenTurns(); };
    _hud->onTapThrowDice = [this] { onTapThrowDice(); };
    _hud->onTapHome = [this] {
        moveToScreenIfBetweenTurns(
            SceneStackInfo(SceneType::Room, TransitionPW::Type::Cut, RoomScene::StartType::Ordinary));
    };
    _hud->onTapMapDetailed = [this] { moveToScreenIfBetweenTurns(getMapDetailedScene()); };
    _hud->onTapCamera = [this] { openPopup(this, make<CSPopupShare>(), Popups); };
    _hud->getBgEffectWrap()->addChild(_weather);
    addChild(_hud, Hud);
}

// Continues an interrupted turn, or else shows the news.
void BoardScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listenToBoard();
    rooms()->startMonitoringVisitChara();  // reports unseen visitors by charaCameToRoom
    if (shouldShowDebugStrip()) addDebugBtn();

    // The party usually leaves these squares within the same turn. It only stands there if the game was closed during
    // that turn, or if a new version of the board has changed the square.
    const bool isInTunnel = map()->getCurrSquareGID() == GimmickGID::Tunnel;
    const bool isAtGoal = map()->grid().isGoal(map()->getCaravanPos());
    if (isInTunnel)
        onReachedTunnel();
    else if (isAtGoal)
        repeatArrival();
    else
        showTicketCorrectionAndNews();
}

void BoardScene::repeatArrival() { startMoveCaravan(/*steps=*/0, Start::AtOnce); }

void BoardScene::onExitTransitionDidStart() {
    SceneWick::onExitTransitionDidStart();
    rooms()->stopMonitoringVisitChara();
}

void BoardScene::onExit() {
    SceneWick::onExit();
    hidePopupInterstitial();
}

void BoardScene::listenToBoard() {
    listen(GameEvent::updateDistanceToGoal, [this] { updateDistanceToGoal(); });
    listen(GameEvent::showPopupRecoverDiceCount, [this] { showPopupRecoverDiceCount(); });
    listen(GameEvent::onDiceStop, [this](const std::vector<int>& faces) {
        int steps = 0;
        for (int face : faces) steps += face;
        onDecideDiceSteps(steps);
    });
    listenToSquares();
    listen(GameEvent::changeMap, [this] { onReachedTunnel(); });
    listen(GameEvent::moveStoryScene, [this] { leaveBoardFor(SceneType::Story, TransitionPW::Type::Cut); });
    listen(GameEvent::moveRouletteScene, [this] { leaveBoardFor(SceneType::Roulette, TransitionPW::Type::Cut); });
    listen(GameEvent::charaCameToRoom, [this](bool isWaiting) { hud()->setVisitorWaiting(isWaiting); });
}

void BoardScene::listenToSquares() {
    for (const SquareKind& kind : squareKinds) {
        // Mystery squares that need a certain leader share the event of those for any leader.
        const bool hasOwnEvent = kind.hasEffect() && kind.leader == 0;
        if (hasOwnEvent) listen(kind.effect, [this, gid = kind.gid](const Value& square) { startEffect(gid, square); });
    }
}

// ---- Automatic popups ----

void BoardScene::showTicketCorrectionAndNews() {
    const std::string notice = events()->dolls.popRecountNotice();
    if (notice.empty()) return showInformation();
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, notice);
    alert->onTapOkBtn = [this] { showInformation(); };
    showPopup(alert);
}

void BoardScene::showNews(std::function<void()> done) {
    auto showPersonalNews = [this, done = std::move(done)] {
        showPersonalAnnouncePopup(game()->getAnnounceSvc()->getPersonalAnnounceInfo(), done);
    };
    showPublicNews(std::move(showPersonalNews));
}

void BoardScene::showPublicNews(std::function<void()> done) {
    AnnounceService* news = game()->getAnnounceSvc();
    showAnnouncePopup(
        news->getPopupAnnounceInfoQueue(), [news](int id) { news->setPopupWatched(id); }, std::move(done));
}

// Shows the news that is only for this player, one after the other. Each comes again until the player has tapped OK.
void BoardScene::showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> queue, std::function<void()> done) {
    if (queue.empty()) return done();
    const PersonalAnnounceEntity announcement = queue.front();
    queue.erase(queue.begin());
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, announcement.description);
    alert->onTapOkBtn = [this, id = announcement.id, queue, done = std::move(done)] {
        game()->getAnnounceSvc()->saveDisplayedPersonalAnnounce(id);
        showPersonalAnnouncePopup(queue, done);
    };
    showPopup(alert);
}

// ---- Interstitial ads ----

void BoardScene::showPopupInterstitialIfNeed() {
    if (isInterstitialEnabled && game()->getAdSvc()->canShowInterstitial())
        showPopupInterstitial();
    else
        showPopupInterstitialIfDiceCountLeft();
}

void BoardScene::showPopupInterstitialIfDiceCountLeft() {
    if (isInterstitialEnabled && game()->getAdSvc()->canShowInterstitialDiceCount()) showPopupInterstitial();
}

void BoardScene::showPopupInterstitial() {
    if (!child(interstitialName)) showPopup(make<CSPopupInterstitialAd>(), Ads)->setName(interstitialName);
}

void BoardScene::hidePopupInterstitial() {
    if (auto* ad = dynamic_cast<CSPopupInterstitialAd*>(child(interstitialName))) ad->hide();
}

// ---- No dice left ----

// The player has no dice left. A character offers new ones: for watching a video, or for gold or silver dice.
void BoardScene::showPopupRecoverDiceCount() {
    constexpr const char* name = "popupMapMireen";
    if (child(name)) return;
    NativeExt::NotificationNativeBridge::initNotification();  // asks for permission to notify when dice are back
    auto* popup = make<CSPopupMapMireen>(CSPopupMapMireen::Kind::DiceRecovery, StageId::DiceRecovery);
    popup->setName(name);
    popup->onFailedVideo = [this] { CSPopupInterstitialVideoFailedAd::open(this, Ads); };
    showPopup(popup);
}

// ---- Moving to other screens ----

void BoardScene::moveToScreenIfBetweenTurns(const SceneStackInfo& entry) {
    if (isBetweenTurns()) moveToNextSceneWithSceneStackInfo(entry);
}

void BoardScene::onTapMenu(MenuBtn button) {
    if (!isBetweenTurns()) return;
    const bool leadsToMainBoard = button == MenuBtn::Map && isEventBoard();
    // From an event's board to the main one, the transition is White, the default. SceneWick::onTapMenu() would use
    // Cut.
    if (leadsToMainBoard)
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku), /*menuOpen=*/true);
    else
        SceneWick::onTapMenu(button);
}

void BoardScene::onTapEventBanner(const Value& banner) {
    if (isBetweenTurns()) SceneWick::onTapEventBanner(banner);
}

void BoardScene::leaveBoardFor(SceneType type, TransitionPW::Type transition) {
    const bool isPopupOpen = isCovered();  // a notice may have opened on the return to the app
    if (isPopupOpen) {
        auto tryAgain = [=, this] { leaveBoardFor(type, transition); };
        post(whileAlive(this, tryAgain));  // in the next frame
        return;
    }
    enterPhase(TurnPhase::BetweenTurns);
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(type, transition));
}

// Stores the turn, but the quiz and the fortune slip do so later: when the player has seen the question or drawn the
// slip.
void BoardScene::onExecSceneTransition() {
    const SceneType next = scenes()->getCurrentSceneStackInfo().type;
    const bool isStoredLater = next == SceneType::Quize || next == SceneType::Omikuji;
    if (!isStoredLater) SceneWick::onExecSceneTransition();
}

// ---- For developers ----

// This button lets the party walk without a throw of the die.
DebugStrip* BoardScene::addDebugBtn() {
    constexpr float height = 130, lowerRow = 30;
    constexpr int abovePopups = Popups + 1;
    auto* strip = make<DebugStrip>(height);
    addChild(strip, abovePopups);
    const int steps = DebugService::getSugorokuDebugSteps();
    strip->addEntry(std::to_string(steps) + "マス動かす", DebugStrip::Right, lowerRow, [this, steps] {
        if (!isBetweenTurns() || steps < 1) return;
        sugoroku()->saveStepCount(steps);  // the party gets experience for the steps, as after a throw
        startMoveCaravan(steps);
    });
    return strip;
}
