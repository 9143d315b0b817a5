#include "Scene/EventSugorokuScene.h"
#include "Csb/EventScene/CSPopupLargeImage.h"
#include "Csb/EventSugorokuScene/CSEventItemReward.h"
#include "Csb/EventSugorokuScene/CSEventMapScene.h"
#include "DataModel/BannerAction.h"
#include "Element/Sugoroku/EventSugorokuMap.h"
#include "Scene/DungeonSugorokuScene.h"
#include "Scene/SugorokuScene.h"
#include "SceneManager.h"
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

    if (map()->getIsErrorPos()) setAlertVisible(CSPopupAlert::BtnType::Ok, events()->getWords().error_caravan_pos);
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
    if (BannerAction(banner["tap_action"].asInt()) == BannerAction::Event)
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
        startEventItemRewardEffect([this](bool wasShown) {
            if (wasShown || !isInterstitialEnabled) return;
            if (events()->takeFirstSightOfRules(_eventId))
                showPopupEventRule();
            else
                showPopupInterstitialIfNeed();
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
    events()->countRound(_eventId);
    showCutin(SquareType::Event, rules()->earnRoundReward(_eventId), _eventId);
    events()->sendCurrUserName(_eventId);
}

void EventSugorokuScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();
    startEventItemRewardEffect([this](bool wasShown) { goOnOrLeave(wasShown ? Ad::None : Ad::IfDue); });
}

// The start stops a party that has still steps to go.
void EventSugorokuScene::goOnOrLeave(Ad ad) {
    if (map()->getStepCountLeft() > 0) return resumeWalking();
    bool isOpen = events()->isEventMapOpen(_eventId);
    if (isOpen && ad == Ad::IfDue) return onFinishMove();
    comeToRest();
    if (isOpen) return;
    SceneType next = events()->isMiniEvent(_eventId) ? SceneType::Sugoroku : SceneType::EventInfo;
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(next, TransitionPW::Type::Cut, _eventId));
}

// ---- Rewards ----

void EventSugorokuScene::startEventItemRewardEffect(std::function<void(bool wasShown)> then) {
    events()->earnEventItemRewardIfNeeded(_eventId);
    auto rewards = events()->getUnshownEarnedEventItemRewardList(_eventId);
    showItemRewards(rewards, [then = std::move(then), isAny = !rewards.empty()] { then(isAny); });
}

void EventSugorokuScene::showItemRewards(std::vector<EventItemRewardDTO> rewards, std::function<void()> then) {
    if (rewards.empty()) return then();
    events()->updateLastShowneEarnedEventItemRewardId(_eventId, rewards.front().reward.id);
    auto* popup = make<CSEventItemReward>(rewards.front());
    popup->onHide = [this, rest = std::vector(rewards.begin() + 1, rewards.end()), then = std::move(then)] {
        showItemRewards(rest, then);
    };
    constexpr int aboveOtherPopups = Popups + 1;
    showPopup(popup, aboveOtherPopups);
}
