#include "Scene/BoardScene.h"
#include "Csb/Common/BgEffect.h"
#include "Csb/Common/CSPopupInterstitialAd.h"
#include "Csb/Common/CSPopupShare.h"
#include "Service/AdService.h"
#include "Service/AnnounceService.h"
#include "engine/draw/View.h"

using namespace engine;

static GameManager* game() { return GameManager::getInstance(); }

void BoardScene::initUI() {
    SceneWick::initUI();
    _background = make<Panel>();
    _background->setSize(viewSize());
    addChild(_background, Ground);
    _camera = make<BoardCamera>();
    _camera->canZoom = [this] { return _isAtRest; };
    _camera->onMoved = [this] {
        if (map()) map()->sendNativeAdIvwIfNeeded();
        if (_arrows) _arrows->setCaravanPos(_camera->getCaravanOnScreen());
    };
    addChild(_camera, Board);
    showMap();
    initHud();
    initMenu(Menu, Popups);
    updateDistanceToGoal();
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
    _hud->onTapCamera = [this] { showPopup(make<CSPopupShare>()); };
    addChild(_hud, Hud);

    auto* weather = make<BgEffect>();
    weather->updateArea(getBgEffectGroup());
    _hud->getBgEffectWrap()->addChild(weather);
}

void BoardScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listenToBoard();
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
}

// ---- What pops up by itself ----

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

void BoardScene::showPopupInterstitialIfNeed() {
    auto* ads = game()->getAdSvc();
    if (ads->canShowInterstitial() || ads->canShowInterstitialDiceCount())
        showPopup(make<CSPopupInterstitialAd>(), Ads);
}

// ---- Moving on ----

void BoardScene::moveFromRest(const SceneStackInfo& entry) {
    if (_isAtRest)
        moveToNextSceneWithSceneStackInfo(entry);
    else
        cancelMoveScene();
}

void BoardScene::onTapMenu(MenuBtn button) {
    if (_isAtRest) SceneWick::onTapMenu(button);
}

void BoardScene::onTapEventBanner(const Value& banner) {
    if (_isAtRest) SceneWick::onTapEventBanner(banner);
}

void BoardScene::leaveFor(SceneType type, TransitionPW::Type transition) {
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(type, transition));
}
