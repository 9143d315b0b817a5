#include "Scene/SugorokuScene.h"
#include "Csb/Common/BgEffect.h"
#include "Csb/Common/CSPopupShare.h"
#include "Csb/SugorokuScene/Map/CSDiceCutin.h"
#include "SceneManager.h"
#include "Service/CommonService.h"
#include "Service/RoomService.h"
#include "Service/SugorokuMapService.h"
#include "Service/SugorokuService.h"
#include "SoundManager.h"
#include "Utils/MathUtil.h"
#include "engine/draw/View.h"

using namespace engine;

static const SceneManager::Builder board(SceneType::Sugoroku, 0,
                                         [](const SceneStackInfo&) { return make<SugorokuScene>(); });

static GameManager* game() { return GameManager::getInstance(); }
static SugorokuService* rules() { return game()->getSugorokuSvc(); }

enum Layer { Ground = 0, Board = 1, Hud = 2, Menu = 3, DiceLayer = 4, Arrows = 6, Effects = 7, Popups = 8 };

// ---- The board ----

void SugorokuScene::initUI() {
    SceneWick::initUI();
    game()->_playerEntity.is_in_event_sugoroku = false;
    game()->getSugorokuMapSvc()->initMapList();
    _background = make<Panel>();
    _background->setSize(viewSize());
    addChild(_background, Ground);
    _camera = make<BoardCamera>();
    addChild(_camera, Board);
    initSugorokuMap(game()->_playerEntity.area_id);
    initHud();
    initMenu(Menu, Popups);
}

void SugorokuScene::initSugorokuMap(int areaId) {
    constexpr int landOfSnow = 10;
    constexpr Color snow{162, 198, 255}, grass{177, 228, 149};
    auto* map = make<SugorokuMap>(areaId, rules()->getTmxFileName(areaId));
    if (!map) return;
    map->onCaravanMove = [this](auto& moves) { _camera->follow(moves); };
    map->onCaravanStop = [this] { onCaravanStop(); };
    _camera->setMap(map);
    _background->setBackground(areaId == landOfSnow ? snow : grass);
}

void SugorokuScene::initHud() {
    _hud = make<CSMapScene>();
    _hud->isCaravanStopped = [this] { return _isAtRest; };
    _hud->onTapThrowDice = [this] { onTapThrowDice(); };
    _hud->onTapHome = [this] { moveFromRest(SceneStackInfo(SceneType::Room, TransitionPW::Type::Cut, 0)); };
    _hud->onTapMapDetailed = [this] { moveFromRest(SceneStackInfo(SceneType::MapDetailed)); };
    _hud->onTapCamera = [this] {
        auto* popup = make<CSPopupShare>();
        addChild(popup, Popups);
        popup->show();
    };
    addChild(_hud, Hud);
    _camera->canZoom = [this] { return _isAtRest; };
    _camera->onMoved = [this] {
        if (_arrows) _arrows->setCaravanPos(_camera->getCaravanOnScreen());
    };
    updateDistanceToGoal();

    auto* weather = make<BgEffect>();
    weather->updateArea(map()->getAreaId());
    _hud->getBgEffectWrap()->addChild(weather);
}

void SugorokuScene::onEnter() {
    SceneWick::onEnter();
    SoundManager::getInstance()->playBackgroundMusic("ae8b6efd2f2aac7ea838262d0badc065387676be.png");
}

void SugorokuScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listenToBoard();
    game()->getCommonSvc()->setCurrScreenName("SugorokuScene");
    // The game was left in a tunnel.
    if (map()->getCurrSquareGID() == GimmickGID::Tunnel) onReachedTunnel();
}

void SugorokuScene::listenToBoard() {
    listen("EVENT_CUSTOM_UPDATE_DISTANCE_TO_GOAL", [this](void*) { updateDistanceToGoal(); });
    listen("EVENT_CUSTOM_ON_DICE_STOP", [this](void* faces) {
        int steps = 0;
        for (int face : *static_cast<std::vector<int>*>(faces)) steps += face;
        onDecideDiceSteps(steps);
    });
    listen("EVENT_CUSTOM_CHANGE_MAP", [this](void*) { onReachedTunnel(); });
    listen("EVENT_CUSTOM_START_LUCKY_EFFECT", [this](void* square) { startLuckyEffect(*static_cast<Value*>(square)); });
    listen("EVENT_CUSTOM_START_DICE_EFFECT", [this](void*) { startDiceEffect(); });
    listen("EVENT_CUSTOM_START_QUIZE_EFFECT",
           [this](void*) { leaveFor(SceneType::Quize, TransitionPW::Type::Question); });
    listen("EVENT_CUSTOM_START_GOAL_EFFECT",
           [this](void* square) { startGoalEffect((*static_cast<Value*>(square))["dest_id"].asInt()); });
    listen("EVENT_CUSTOM_START_MYSTERY_EFFECT", [this](void* square) {
        const Value& values = *static_cast<Value*>(square);
        startMysteryEffect(GimmickGID(values["gid"].asInt()), values["probList"].asMap());
    });
    listen("EVENT_CUSTOM_START_VIDEO_EFFECT", [this](void*) { onFinishMove(); });
    listen("EVENT_CUSTOM_MOVE_STORY_SCENE", [this](void*) { leaveFor(SceneType::Story); });
    listen("EVENT_CUSTOM_MOVE_ROULETTE_SCENE", [this](void*) { leaveFor(SceneType::Roulette); });
    listen("EVENT_CUSTOM_CHARA_CAME_TO_ROOM", [this](void*) {
        game()->getRoomSvc()->stopMonitoringVisitChara();
        _hud->playCharaCameToRoom();
    });
    game()->getRoomSvc()->startMonitoringVisitChara();
}

void SugorokuScene::onExitTransitionDidStart() {
    SceneWick::onExitTransitionDidStart();
    game()->getRoomSvc()->stopMonitoringVisitChara();
}

void SugorokuScene::moveFromRest(const SceneStackInfo& entry) {
    if (_isAtRest && SceneManager::getInstance()->canBuild(entry.type))
        moveToNextSceneWithSceneStackInfo(entry);
    else
        cancelMoveScene();
}

void SugorokuScene::onTapMenu(MenuBtn button) {
    if (_isAtRest) SceneWick::onTapMenu(button);
}

void SugorokuScene::onTapEventBanner(const Value& banner) {
    if (_isAtRest) SceneWick::onTapEventBanner(banner);
}

// A square leads there, which ends the turn.
void SugorokuScene::leaveFor(SceneType type, TransitionPW::Type transition) {
    if (SceneManager::getInstance()->canBuild(type))
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(type, transition));
    else
        onFinishMove();
}

void SugorokuScene::updateDistanceToGoal() { _hud->updateDistanceToGoal(map()->getDistanceToGoal()); }

// ---- The turn: the throw ----

void SugorokuScene::setAtRest(bool isAtRest) {
    _isAtRest = isAtRest;
    _camera->setGestureEnabled(isAtRest);
    getMenu()->getBtnOpen()->setTouchEnabled(isAtRest);
}

void SugorokuScene::onTapThrowDice() {
    if (!_isAtRest || _dice || showCollaboPopup()) return;
    if (!rules()->canThrowDice()) return _hud->updateRequestDiceRecoveryUI();
    showDiceLayer(game()->_playerEntity.is_auto_dice_mode);
}

void SugorokuScene::showDiceLayer(bool automatic) {
    _dice = make<CSBgDice>();
    addChild(_dice, DiceLayer);
    _dice->onTapAutoSwitch = [this](bool isOn) {
        game()->_playerEntity.is_auto_dice_mode = isOn;
        if (isOn && !_isThrowing) throwAutomatically();
    };
    _dice->onTapCancel = [this] { _dice = nullptr; };
    _dice->onThrowDice = [this] {
        _isThrowing = true;
        setAtRest(false);
        spendDice();
    };
    if (!automatic) _dice->setDiceField(make<DiceField>());
    _dice->setAutoModeSwitchVisible(true);
    _dice->setAutoMode(automatic);
    _dice->show();
    if (automatic) throwAutomatically();
}

void SugorokuScene::throwAutomatically() {
    _isThrowing = true;
    _dice->setAutoMode(true);
    setAtRest(false);
    spendDice();
    onDecideDiceSteps(PWUtils::MathUtil::getRandomInteger(1, 6));
}

// Nothing is stored before the party has arrived: a throw and its outcome belong together.
void SugorokuScene::spendDice() {
    game()->setIsPreventingSave(true);
    rules()->decreaseDiceCount();
    _hud->updateDiceCount();
}

void SugorokuScene::onDecideDiceSteps(int steps) {
    if (!_dice) return;
    rules()->saveStepCount(steps);
    _dice->hideDice();
    auto* cutin = make<CSDiceCutin>(steps);
    _dice->addChild(cutin, 2);
    cutin->show([this, cutin, steps] {
        _dice->hide([this, cutin, steps] {
            cutin->removeFromParent();
            _dice = nullptr;
            _isThrowing = false;
            startMoveCaravan(steps);
        });
    });
}

// ---- The turn: the walk ----

void SugorokuScene::startMoveCaravan(int steps, bool atOnce) {
    setAtRest(false);
    auto start = [this, steps, atOnce] { map()->startWalk(steps, atOnce); };
    if (_camera->isCaravanOutOfScreen())
        _camera->doZoomOutToCenter(0.3f, start);
    else
        start();
}

void SugorokuScene::resumeWalking(Indication choice) {
    setAtRest(false);
    map()->walkOn(choice);
}

void SugorokuScene::onCaravanStop() {
    updateDistanceToGoal();
    bool isStepLeft = map()->getStepCountLeft() > 0;
    GimmickGID square = map()->getCurrSquareGID();
    if (isStepLeft && map()->isFirstMoveAfterRoulette()) return showArrows();
    if (isStepLeft && isCharaMystery(square) && rules()->canFireCharaMysteryEffect(square))
        return startMysteryEffect(square, map()->grid().square(map()->getCaravanPos())->properties);
    if (isStepLeft && map()->isAtJunction()) return showArrows();
    onReachedDestination();
}

void SugorokuScene::showArrows() {
    auto* ways = game()->getSugorokuMapSvc();
    auto direction = static_cast<CaravanDirection>(game()->_playerEntity.caravan_direction);
    auto toGoal = ways->getShortestPathDirection(map()->getAreaId(), map()->getCaravanPos(), direction);
    std::optional<int> stepsLeft;
    if (map()->isAtJunction()) stepsLeft = map()->getStepCountLeft();
    _arrows = make<CSBgArrow>(map()->getArrows(), toGoal, stepsLeft);
    addChild(_arrows, Arrows);
    _arrows->onChoose = [this](Indication choice) {
        auto* arrows = std::exchange(_arrows, nullptr);
        if (!arrows) return;
        _camera->setGestureEnabled(false);
        arrows->hide([this, arrows, choice] {
            arrows->removeFromParent();
            resumeWalking(choice);
        });
    };
    auto show = [this] {
        _camera->setGestureEnabled(true);  // the player may look where the ways lead
        _arrows->setCaravanPos(_camera->getCaravanOnScreen());
        _arrows->show();
    };
    if (_camera->isAtRest())
        show();
    else
        _camera->doZoomOutToCenter(0.3f, show);
}

void SugorokuScene::onReachedDestination() {
    // At the goal all is stored with the change of scene that follows.
    if (!map()->grid().isGoal(map()->getCaravanPos())) save();
    if (!rules()->canFireSquareEffect(map()->getCurrSquareGID()) || !map()->showGimmickActionIfNeeded()) onFinishMove();
}

void SugorokuScene::onFinishMove() {
    save();
    setAtRest(true);
}

void SugorokuScene::save() {
    game()->setIsPreventingSave(false);
    game()->savePlayerData();
}
