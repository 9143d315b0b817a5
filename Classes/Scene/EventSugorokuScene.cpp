#include "Scene/EventSugorokuScene.h"
#include "Csb/EventScene/CSPopupLargeImage.h"
#include "Csb/EventSugorokuScene/CSEventItemReward.h"
#include "Csb/EventSugorokuScene/CSEventMapScene.h"
#include "DataModel/EventWordParamEntity.h"
#include "DataModel/Rows.h"
#include "Element/Sugoroku/EventSugorokuMap.h"
#include "Scene/DungeonSugorokuScene.h"
#include "Scene/SugorokuScene.h"
#include "SceneManager.h"
#include "Service/CommonService.h"
#include "Service/DungeonService.h"
#include "Service/EventService.h"
#include "Service/SugorokuService.h"
#include "Utils/ZutaUtils.h"
#include "engine/base/Frame.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static GameManager* game() { return GameManager::getInstance(); }
static EventService* events() { return game()->getEventSvc(); }
static SugorokuService* rules() { return game()->getSugorokuSvc(); }

EventSugorokuScene::EventSugorokuScene(int eventId) : _eventId(eventId) {
    events()->initMapParam(eventId);
    events()->initPlayerEventCharaList();
    events()->cachePlayerEventInfo(eventId);
    events()->sendCurrUserName(eventId);
    events()->setIsEventMapMode(true);
    game()->_playerEntity.is_in_event_sugoroku = true;
}

// ---- The board ----

SugorokuMap* EventSugorokuScene::makeMap() { return make<EventSugorokuMap>(_eventId); }
CSMapScene* EventSugorokuScene::makeHud() { return make<CSEventMapScene>(_eventId); }
int EventSugorokuScene::getBgEffectGroup() const { return events()->getEventInfo(_eventId).bg_effect_group; }

void EventSugorokuScene::playMusic(const char* usual) {
    ZutaUtils::Sound::playBGM(events()->getEventInfo(_eventId).bgm, usual);
}

void EventSugorokuScene::onEnter() {
    BoardScene::onEnter();
    playMusic("ae8b6efd2f2aac7ea838262d0badc065387676be.png");
}

void EventSugorokuScene::onEnterTransitionDidFinish() {
    BoardScene::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_MOVE_SCENE_FROM_EVENT_MAP",
           [this](void* type) { moveFromRest(entryOf(SceneType(static_cast<Value*>(type)->asInt()))); });
    listen("EVENT_CUSTOM_MOVE_SCENE_FROM_EVENT_MAP_REWARD", [this](void* type) {
        moveToNextSceneWithSceneStackInfo(entryOf(SceneType(static_cast<Value*>(type)->asInt())));
    });
    listen("EVENT_CUSTOM_START_EVENT_ITEM_EFFECT",
           [this](void* square) { startEventItemEffect(*static_cast<Value*>(square)); });
    listen("EVENT_CUSTOM_START_EVENT_START_POINT_EFFECT", [this](void*) { startEventStartPointEffect(); });
    listen("EVENT_CUSTOM_MOVE_TO_EVENT_MAINTENANCE_SCENE", [this](void*) {
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventMaintenance, TransitionPW::Type::Cut));
    });

    if (map()->getIsErrorPos())
        setAlertVisible(CSPopupAlert::BtnType::Ok,
                        rowById<EventWordParamEntity>(1).value_or(EventWordParamEntity()).error_caravan_pos);
}

void EventSugorokuScene::onResume() {
    BoardScene::onResume();
    if (events()->isEventMaintenance()) dispatchEvent("EVENT_CUSTOM_MOVE_TO_EVENT_MAINTENANCE_SCENE");
}

// The open event says what kind of board it has. Without one, the way leads to the land.
static Scene* buildBoard(const SceneStackInfo&) {
    int event = events()->getOpenEventId();
    if (event == 0) return BoardScene::build<SugorokuScene>();
    if (events()->isEventMaintenance() && !events()->isMiniEvent(event))
        return SceneManager::getInstance()->getScene(SceneStackInfo(SceneType::EventMaintenance));
    if (game()->getDungeonSvc()->isDungeonMapMode(event)) return BoardScene::build<DungeonSugorokuScene>(event);
    return BoardScene::build<EventSugorokuScene>(event);
}

static const SceneManager::Builder eventBoard(SceneType::EventSugoroku, 0, buildBoard),
    dungeonBoard(SceneType::DungeonSugoroku, 0, buildBoard);

SceneStackInfo EventSugorokuScene::entryOf(SceneType type) const {
    using enum TransitionPW::Type;
    switch (type) {
    case SceneType::Sugoroku:
    case SceneType::Room: return SceneStackInfo(type, Cut, 0);
    case SceneType::Quize: return SceneStackInfo(type, Question);
    case SceneType::CharaSelect: return SceneStackInfo(type, White, 1);
    case SceneType::EventInfo: return SceneStackInfo(type, White, _eventId);
    default: return SceneStackInfo(type, White, 0);
    }
}

// The way to the event leads to what it is about: its board is here already.
void EventSugorokuScene::onTapEventBanner(const Value& banner) {
    constexpr int toEvent = 2;
    if (banner["tap_action"].asInt() == toEvent)
        moveFromRest(SceneStackInfo(SceneType::EventInfo, TransitionPW::Type::White, banner["event_id"].asInt()));
    else
        BoardScene::onTapEventBanner(banner);
}

void EventSugorokuScene::onTapThrowDice() {
    if (events()->isEventMaintenance())
        dispatchEvent("EVENT_CUSTOM_MOVE_TO_EVENT_MAINTENANCE_SCENE");
    else
        BoardScene::onTapThrowDice();
}

void EventSugorokuScene::showInformation() {
    showNews([this] {
        startEventItemRewardEffect([this] {
            PlayerEventEntity& progress = events()->getPlayerEventInfo(_eventId);
            if (std::exchange(progress.is_show_event_rule_popup, true))
                showPopupInterstitialIfNeed();
            else
                showPopupEventRule();
        });
    });
}

void EventSugorokuScene::showPopupEventRule() { showPopup(make<CSPopupLargeImage>(_eventId)); }

// ---- What the squares bring ----

void EventSugorokuScene::startEventItemEffect(const Value& square) {
    using Category = SugorokuService::EventItemSquareType;
    if (Category(square["category"].asInt()) == Category::Drawn)
        showCutin(SquareType::EventItemDrawn, rules()->earnEventFind(_eventId), _eventId);
    else
        showCutin(SquareType::Event, rules()->earnEventItems(_eventId, square["earnings"].asInt()), _eventId);
}

void EventSugorokuScene::startEventStartPointEffect() {
    int& rounds = events()->getPlayerEventInfo(_eventId).round_count;
    ++rounds;
    CommonService::sendEvent("eventRountCount-" + std::to_string(_eventId), std::to_string(rounds));
    showCutin(SquareType::Event, rules()->earnRoundReward(_eventId), _eventId);
    events()->sendCurrUserName(_eventId);
}

void EventSugorokuScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();
    startEventItemRewardEffect([this] { goOnOrLeave(); });
}

// The start stops a party that has still steps to go.
void EventSugorokuScene::goOnOrLeave() {
    if (map()->getStepCountLeft() > 0) return resumeWalking();
    onFinishMove();
    if (events()->isEventMapOpen(_eventId)) return;
    moveToNextSceneWithSceneStackInfo(
        entryOf(events()->isMiniEvent(_eventId) ? SceneType::Sugoroku : SceneType::EventInfo));
}

// ---- Rewards ----

void EventSugorokuScene::startEventItemRewardEffect(std::function<void()> then) {
    events()->earnEventItemRewardIfNeeded(_eventId);
    showItemRewards(events()->getUnshownEarnedEventItemRewardList(_eventId), std::move(then));
}

void EventSugorokuScene::showItemRewards(std::vector<EventItemRewardDTO> rewards, std::function<void()> then) {
    if (rewards.empty()) return then();
    events()->updateLastShowneEarnedEventItemRewardId(_eventId, rewards.front().reward.id);
    auto* popup = make<CSEventItemReward>(rewards.front());
    popup->onHide = [this, rest = std::vector(rewards.begin() + 1, rewards.end()), then = std::move(then)] {
        showItemRewards(rest, then);
    };
    showPopup(popup, Popups);
}
