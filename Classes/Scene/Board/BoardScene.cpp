#include "Scene/Board/BoardScene.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Board/BgEffect.h"
#include "Csb/Common/Game/CSPopupInterstitialAd.h"
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/Common/Game/DebugStrip.h"
#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "GameEvents.h"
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

// Not during the tutorial: it moves the party itself.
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
    _camera = make<BoardCamera>();
    _camera->canZoom = [this] { return isAtRest(); };
    _camera->onMoved = [this] {
        if (_arrows) _arrows->setCaravanPos(_camera->getCaravanOnScreen());
    };
    addChild(_camera, Board);
    _weather = make<BgEffect>();
    showMap();
    initHud();
    initMenu(Menu, Popups);
    if (map()) updateDistanceToGoal();
}

void BoardScene::showMap() {
    auto* map = makeMap();
    if (!map) return;
    map->onCaravanMove = [this](auto& moves) { _camera->follow(moves); };
    map->onCaravanStop = [this] { onCaravanStop(); };
    map->setIgnoringTouches(!isAtRest());  // a tap on an ad building would leave the board during a turn
    _camera->setMap(map);
    _background->setBackground(map->getBackground());
    _weather->showWeather(getBgEffectGroup());
}

void BoardScene::initHud() {
    _hud = makeHud();
    _hud->isCaravanStopped = [this] { return isAtRest(); };
    _hud->onTapThrowDice = [this] { onTapThrowDice(); };
    _hud->onTapHome = [this] {
        moveIfAtRest(SceneStackInfo(SceneType::Room, TransitionPW::Type::Cut, RoomScene::StartType::Ordinary));
    };
    _hud->onTapMapDetailed = [this] { moveIfAtRest(getMapDetailedScene()); };
    _hud->onTapCamera = [this] { openPopup(this, make<CSPopupShare>(), Popups); };
    _hud->getBgEffectWrap()->addChild(_weather);
    addChild(_hud, Hud);
}

void BoardScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listenToBoard();
    rooms()->startMonitoringVisitChara();
    if (shouldShowDebugStrip()) addDebugBtn();

    // The game was closed while the party was in a tunnel or at its destination. A new version of the board may also
    // have put either where the party rests.
    const bool isInTunnel = map()->getCurrSquareGID() == GimmickGID::Tunnel;
    const bool isAtGoal = map()->grid().isGoal(map()->getCaravanPos());
    if (isInTunnel)
        onReachedTunnel();
    else if (isAtGoal)
        startMoveCaravan(0, Start::AtOnce);
    else
        showDollNotice([this] { showInformation(); });
}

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
    for (const SquareKind& kind : squareKinds) {
        const bool isCharaMystery = kind.leader != 0;  // it sends the event of the ordinary mystery square
        if (!kind.hasEffect() || isCharaMystery) continue;
        listen(kind.effect, [this, gid = kind.gid](const Value& square) { startEffect(gid, square); });
    }
    listen(GameEvent::changeMap, [this] { onReachedTunnel(); });
    listen(GameEvent::moveStoryScene, [this] { leaveFor(SceneType::Story, TransitionPW::Type::Cut); });
    listen(GameEvent::moveRouletteScene, [this] { leaveFor(SceneType::Roulette, TransitionPW::Type::Cut); });
    listen(GameEvent::charaCameToRoom, [this](bool isWaiting) { hud()->setVisitorWaiting(isWaiting); });
}

// ---- Automatic popups ----

void BoardScene::showDollNotice(std::function<void()> then) {
    const std::string notice = events()->dolls.popRecountNotice();
    if (notice.empty()) return then();
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, notice);
    alert->onTapOkBtn = std::move(then);
    showPopup(alert);
}

// First the announcements to all players, then those to this one.
void BoardScene::showNews(std::function<void()> then) {
    auto showPersonalNews = [this, then = std::move(then)] {
        showPersonalAnnouncePopup(game()->getAnnounceSvc()->getPersonalAnnounceInfo(), then);
    };
    showAnnouncePopup(game()->getAnnounceSvc()->getPopupAnnounceInfoQueue(), &AnnounceService::setPopupWatched,
                      std::move(showPersonalNews));
}

void BoardScene::showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> queue, std::function<void()> then) {
    if (queue.empty()) return then();
    const PersonalAnnounceEntity announcement = queue.front();
    queue.erase(queue.begin());
    auto* alert = make<CSPopupAlert>(CSPopupAlert::BtnType::Ok, announcement.description);
    alert->onTapOkBtn = [this, id = announcement.id, queue, then = std::move(then)] {
        game()->getAnnounceSvc()->saveDisplayedPersonalAnnounce(id);
        showPersonalAnnouncePopup(queue, then);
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

// The party's leader offers new dice for a video, or for gold and silver dice.
void BoardScene::showPopupRecoverDiceCount() {
    constexpr const char* name = "popupMapMireen";
    if (child(name)) return;
    auto* popup = make<CSPopupMapMireen>(CSPopupMapMireen::Kind::DiceRecovery, StageId::DiceRecovery);
    popup->setName(name);
    popup->onFailedVideo = [this] { CSPopupInterstitialVideoFailedAd::open(this, Ads); };
    showPopup(popup);
}

// ---- Moving to other screens ----

void BoardScene::moveIfAtRest(const SceneStackInfo& entry) {
    if (isAtRest()) moveToNextSceneWithSceneStackInfo(entry);
}

void BoardScene::onTapMenu(MenuBtn button) {
    if (!isAtRest()) return;
    const bool leadsToLand = button == MenuBtn::Map && isEventBoard();
    if (leadsToLand)
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku), /*menuOpen=*/true);
    else
        SceneWick::onTapMenu(button);
}

void BoardScene::onTapEventBanner(const Value& banner) {
    if (isAtRest()) SceneWick::onTapEventBanner(banner);
}

void BoardScene::leaveFor(SceneType type, TransitionPW::Type transition) {
    if (isCovered()) {  // by a popup, such as a notice that came up when the app was resumed: look again next frame
        post(whileAlive(this, [=, this] { leaveFor(type, transition); }));
        return;
    }
    enterPhase(TurnPhase::Resting);
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(type, transition));
}

// The base class stores the turn. A quiz and a fortune slip store it themselves, when the player has seen the question
// or drawn the slip.
void BoardScene::onExecSceneTransition() {
    const SceneType next = scenes()->getCurrentSceneStackInfo().type;
    const bool isStoredLater = next == SceneType::Quize || next == SceneType::Omikuji;
    if (!isStoredLater) SceneWick::onExecSceneTransition();
}

// ---- For developers ----

DebugStrip* BoardScene::addDebugBtn() {
    constexpr float height = 130, lower = 30;
    auto* strip = make<DebugStrip>(height);
    addChild(strip, Popups + 1);
    const int steps = DebugService::getSugorokuDebugSteps();
    strip->addEntry(std::to_string(steps) + "マス動かす", DebugStrip::Right, lower, [this, steps] {
        if (!isAtRest() || steps < 1) return;
        sugoroku()->saveStepCount(steps);
        startMoveCaravan(steps);
    });
    return strip;
}
