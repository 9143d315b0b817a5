#include "Scene/BoardScene.h"
#include "Csb/Common/BgEffect.h"
#include "Csb/Common/CSPopupInterstitialAd.h"
#include "Csb/Common/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/Common/CSPopupShare.h"
#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "Service/AdService.h"
#include "Service/AnnounceService.h"
#include "Service/EventService.h"
#include "Service/RoomService.h"
#include "engine/draw/View.h"

using namespace engine;

static constexpr const char* interstitialName = "CSPopupInterstitialAd";

static GameManager* game() { return GameManager::getInstance(); }
static bool isEventBoard() { return game()->getEventSvc()->getIsEventMapMode(); }

bool BoardScene::init() { return SceneWick::init() && map(); }

void BoardScene::initUI() {
    SceneWick::initUI();
    _background = make<Panel>();
    _background->setSize(viewSize());
    addChild(_background, Ground);
    _camera = make<BoardCamera>();
    _camera->canZoom = [this] { return _isAtRest; };
    _camera->onMoved = [this] {
        if (_arrows) _arrows->setCaravanPos(_camera->getCaravanOnScreen());
    };
    addChild(_camera, Board);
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
    _camera->setMap(map);
    _background->setBackground(map->getBackground());
}

void BoardScene::initHud() {
    _hud = makeHud();
    _hud->isCaravanStopped = [this] { return _isAtRest; };
    _hud->onTapThrowDice = [this] { onTapThrowDice(); };
    _hud->onTapHome = [this] { moveFromRest(SceneStackInfo(SceneType::Room, TransitionPW::Type::Cut, 0)); };
    _hud->onTapMapDetailed = [this] { moveFromRest(getMapDetailedScene()); };
    _hud->onTapCamera = [this] { openPopup(this, make<CSPopupShare>(), Popups); };
    addChild(_hud, Hud);

    auto* weather = make<BgEffect>();
    weather->updateArea(getBgEffectGroup());
    _hud->getBgEffectWrap()->addChild(weather);
}

void BoardScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listenToBoard();
    game()->getRoomSvc()->startMonitoringVisitChara();
    // The game was left in a tunnel.
    if (map()->getCurrSquareGID() == GimmickGID::Tunnel) return onReachedTunnel();
    showDollNotice([this] { showInformation(); });
}

void BoardScene::onExitTransitionDidStart() {
    SceneWick::onExitTransitionDidStart();
    game()->getRoomSvc()->stopMonitoringVisitChara();
}

void BoardScene::onExit() {
    SceneWick::onExit();
    hidePopupInterstitial();
}

void BoardScene::listenToBoard() {
    listen("EVENT_CUSTOM_UPDATE_DISTANCE_TO_GOAL", [this](void*) { updateDistanceToGoal(); });
    listen("EVENT_CUSTOM_SHOW_POPUP_RECOVER_DICE_COUNT", [this](void*) { showPopupRecoverDiceCount(); });
    listen("EVENT_CUSTOM_UPDATE_DICE_RECOVERY_UI", [this](void*) { hud()->updateDiceCount(); });
    listen("EVENT_CUSTOM_ON_DICE_STOP", [this](void* faces) {
        int steps = 0;
        for (int face : *static_cast<std::vector<int>*>(faces)) steps += face;
        onDecideDiceSteps(steps);
    });
    listen("EVENT_CUSTOM_START_LUCKY_EFFECT", [this](void* square) { startLuckyEffect(*static_cast<Value*>(square)); });
    listen("EVENT_CUSTOM_START_DICE_EFFECT", [this](void*) { startDiceEffect(); });
    listen("EVENT_CUSTOM_START_QUIZE_EFFECT",
           [this](void*) { leaveFor(SceneType::Quize, TransitionPW::Type::Question); });
    listen("EVENT_CUSTOM_START_VIDEO_EFFECT", [this](void* square) { startVideoEffect(*static_cast<Value*>(square)); });
    listen("EVENT_CUSTOM_START_MYSTERY_EFFECT", [this](void* square) {
        const Value& values = *static_cast<Value*>(square);
        startMysteryEffect(GimmickGID(values["gid"].asInt()), values["probList"].asMap());
    });
    listen("EVENT_CUSTOM_CHANGE_MAP", [this](void*) { onReachedTunnel(); });
    listen("EVENT_CUSTOM_START_GOAL_EFFECT",
           [this](void* square) { startGoalEffect((*static_cast<Value*>(square))["dest_id"].asInt()); });
    listen("EVENT_CUSTOM_MOVE_STORY_SCENE", [this](void*) { leaveFor(SceneType::Story, TransitionPW::Type::Cut); });
    listen("EVENT_CUSTOM_MOVE_ROULETTE_SCENE",
           [this](void*) { leaveFor(SceneType::Roulette, TransitionPW::Type::Cut); });
    listen("RELOAD_SUGOROKU_SCENE", [this](void*) {
        leaveFor(isEventBoard() ? SceneType::EventSugoroku : SceneType::Sugoroku, TransitionPW::Type::Cut);
    });
    listen("EVENT_CUSTOM_CHARA_CAME_TO_ROOM", [this](void*) {
        game()->getRoomSvc()->stopMonitoringVisitChara();
        hud()->playCharaCameToRoom();
    });
}

// ---- What pops up by itself ----

void BoardScene::showDollNotice(std::function<void()> then) {
    auto tell = [&](const std::string& text) {
        auto* alert = make<CSPopupAlert>();
        alert->setBtnType(CSPopupAlert::BtnType::Ok);
        alert->setMessage(text);
        alert->onTapOkBtn = then;
        showPopup(alert);
    };
    EventService* events = game()->getEventSvc();
    if (!std::exchange(events->validateDollCountResult, true))
        return tell(game()->getWordParam().doll_count_reset_text);
    if (!std::exchange(events->validateDollTicketShortage, true))
        return tell(game()->getWordParam().doll_ticket_count_recovery_text);
    then();
}

void BoardScene::showNews(std::function<void()> then) {
    auto* news = game()->getAnnounceSvc();
    showAnnouncePopup(
        news->getPopupAnnounceInfoQueue(), &AnnounceService::setPopupWatched,
        [this, news, then = std::move(then)] { showPersonalAnnouncePopup(news->getPersonalAnnounceInfo(), then); });
}

void BoardScene::showPersonalAnnouncePopup(std::vector<PersonalAnnounceEntity> news, std::function<void()> then) {
    if (news.empty()) return then();
    auto* alert = make<CSPopupAlert>();
    alert->setBtnType(CSPopupAlert::BtnType::Ok);
    alert->setMessage(news.front().description);
    alert->onTapOkBtn = [this, news, then = std::move(then)] {
        game()->getAnnounceSvc()->saveDisplayedPersonalAnnounce(news.front().id);
        showPersonalAnnouncePopup({news.begin() + 1, news.end()}, then);
    };
    showPopup(alert);
}

// ---- Ads that fill the screen ----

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

// ---- When the dice have run out, the leader offers help: videos, and gold and silver dice ----

void BoardScene::showPopupRecoverDiceCount() {
    constexpr const char* name = "popupMapMireen";
    if (child(name)) return;
    auto* popup = make<CSPopupMapMireen>(CSPopupMapMireen::Kind::DiceRecovery, ServerService::StageId::DiceRecovery);
    popup->setName(name);
    popup->onFailedVideo = [this] {
        auto* ad = make<CSPopupInterstitialVideoFailedAd>();
        ad->onHidden = [this] { recoverDiceCount(); };
        showPopup(ad, Ads);
    };
    showPopup(popup);
}

// ---- Moving on ----

void BoardScene::moveFromRest(const SceneStackInfo& entry) {
    if (canLeave())
        moveToNextSceneWithSceneStackInfo(entry);
    else
        cancelMoveScene();
}

void BoardScene::onTapMenu(MenuBtn button) {
    if (!canLeave()) return;
    if (button != MenuBtn::Map) return SceneWick::onTapMenu(button);
    if (isEventBoard()) moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku), true);
}

void BoardScene::onTapEventBanner(const Value& banner) {
    if (canLeave()) SceneWick::onTapEventBanner(banner);
}

void BoardScene::leaveFor(SceneType type, TransitionPW::Type transition) {
    setAtRest(true);
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(type, transition));
}
