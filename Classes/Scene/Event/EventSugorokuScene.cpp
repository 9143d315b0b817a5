#include "Scene/Event/EventSugorokuScene.h"
#include "Csb/EventScene/CSPopupLargeImage.h"
#include "Csb/EventSugorokuScene/CSEventItemReward.h"
#include "Csb/EventSugorokuScene/CSEventMapScene.h"
#include "DataModel/Event/BannerAction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Sugoroku/EventSugorokuMap.h"
#include "GameEvents.h"
#include "Scene/Board/SugorokuScene.h"
#include "Scene/Dungeon/DungeonSugorokuScene.h"
#include "Scene/Event/EventInfoScene.h"
#include "Scene/Party/CharaSelectScene.h"
#include "Scene/Room/RoomScene.h"
#include "Scene/Shop/ShopScene.h"
#include "Scene/Story/StoryListScene.h"
#include "SceneManager.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Sounds.h"
#include "Utils/ZutaUtils.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

// ---- The board ----

SugorokuMap* EventSugorokuScene::makeMap() { return make<EventSugorokuMap>(_eventId); }
CSMapScene* EventSugorokuScene::makeHud() { return make<CSEventMapScene>(_eventId); }
int EventSugorokuScene::getBgEffectGroup() const { return events()->getEventInfo(_eventId).bg_effect_group; }

const char* EventSugorokuScene::usualMusic() const { return Sound::roadMusic; }

void EventSugorokuScene::onEnter() {
    BoardScene::onEnter();
    ZutaUtils::Sound::playBGM(events()->getEventInfo(_eventId).bgm, usualMusic());
}

void EventSugorokuScene::onEnterTransitionDidFinish() {
    map()->addStepCount(events()->getProgress(_eventId).steps_left);
    BoardScene::onEnterTransitionDidFinish();
    listen(GameEvent::moveSceneFromEventMap, [this](SceneType type) { moveIfAtRest(entryOf(type)); });
    listen(GameEvent::moveSceneFromEventMapReward,
           [this](SceneType type) { moveToNextSceneWithSceneStackInfo(entryOf(type)); });
    listen(GameEvent::moveToEventMaintenanceScene, [this] { leaveForMaintenance(); });

    if (map()->getIsErrorPos()) setAlertVisible(CSPopupAlert::BtnType::Ok, events()->getWords().error_caravan_pos);
}

void EventSugorokuScene::onExitTransitionDidStart() {
    BoardScene::onExitTransitionDidStart();
    events()->clearCacheData();
}

void EventSugorokuScene::onResume() {
    if (events()->isEventMaintenance(_eventId)) return dispatchEvent(GameEvent::moveToEventMaintenanceScene);
    BoardScene::onResume();
}

static void enterBoard(int eventId) {
    events()->initMapParam(eventId);
    events()->initPlayerEventCharaList();
    events()->cachePlayerEventInfo(eventId);
    events()->sendCurrUserName(eventId);
    sugoroku()->enterBoard(eventId);
}

// "Back" leads to an event's board only while the same event is open; otherwise it leads to the land's board.
static bool canReturn() { return events()->isEventMapOpen(events()->getPlayedEventId()); }

// Builds the board of the open event, or the land's board when no event is open.
static Scene* buildBoard(const SceneStackInfo& entry) {
    // After a story or a battle of a dungeon that has closed meanwhile, the dungeon's page follows.
    const int lastEventId = events()->getPlayedEventId();
    const bool isFloorClosed = entry.type == SceneType::DungeonSugoroku && lastEventId != 0 && !canReturn();
    if (isFloorClosed) return scenes()->getScene(EventInfoScene::at(lastEventId));

    const int eventId = events()->getOpenEventId();
    if (eventId == 0) return scenes()->getScene(SceneStackInfo(SceneType::Sugoroku));
    if (events()->isEventMaintenance(eventId)) return scenes()->getScene(SceneStackInfo(SceneType::EventMaintenance));
    enterBoard(eventId);
    const bool isDungeon = events()->kindOf(eventId).hasFloors;
    if (!isDungeon) return BoardScene::build<EventSugorokuScene>(eventId);
    const bool hasLostBattle = dungeon()->enterFloor(eventId) == DiceBattleResult::Lose;
    return BoardScene::build<DungeonSugorokuScene>(eventId, hasLostBattle);
}

static constexpr SceneManager::Traits ofBoard{.isHome = true, .mayWait = true, .isLarge = true, .canReturn = canReturn};
static const SceneManager::Builder eventBoard(SceneType::EventSugoroku, ofBoard, buildBoard),
    dungeonBoard(SceneType::DungeonSugoroku, ofBoard, buildBoard);

SceneStackInfo EventSugorokuScene::entryOf(SceneType type) const {
    using enum TransitionPW::Type;
    switch (type) {
    case SceneType::Sugoroku: return SceneStackInfo(type, Cut);
    case SceneType::Room: return SceneStackInfo(type, Cut, RoomScene::StartType::Ordinary);
    case SceneType::Quize: return SceneStackInfo(type, Question);
    case SceneType::CharaSelect: return SceneStackInfo(type, White, CharaSelectScene::Trigger::EventMenu);
    case SceneType::EventInfo: return SceneStackInfo(type, White, _eventId);
    case SceneType::Shop: return SceneStackInfo(type, White, ShopScene::ListType::Gacha);
    case SceneType::StoryList: return SceneStackInfo(type, White, StoryListScene::ListType::Goal);
    default: return SceneStackInfo(type, White);
    }
}

// On the event's own board, its banner leads to the event's page.
void EventSugorokuScene::onTapEventBanner(const Value& banner) {
    const bool isOfEvent = BannerAction(banner["tap_action"].asInt()) == BannerAction::Event;
    if (!isOfEvent) return BoardScene::onTapEventBanner(banner);
    const int eventId = banner["event_id"].asInt();  // 0 when the event has just closed
    if (eventId != 0) moveIfAtRest(EventInfoScene::at(eventId));
}

bool EventSugorokuScene::leaveIfClosed() {
    const bool isInMaintenance = events()->isEventMaintenance(_eventId), isOpen = events()->isEventMapOpen(_eventId);
    const bool canPlayOn = !isInMaintenance && isOpen && events()->isPlaying(_eventId);
    if (canPlayOn) return false;

    if (isInMaintenance)
        dispatchEvent(GameEvent::moveToEventMaintenanceScene);
    else if (isOpen)  // it has opened again, and everybody starts anew
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventSugoroku, TransitionPW::Type::Cut));
    else if (!showCollaboPopup())
        leaveEndedEvent();
    return true;
}

void EventSugorokuScene::leaveEndedEvent() {
    const SceneType next = events()->kindOf(_eventId).hasRanking ? SceneType::EventInfo : SceneType::Sugoroku;
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(next, TransitionPW::Type::Cut, _eventId));
}

void EventSugorokuScene::leaveForMaintenance() {
    sugoroku()->undoTurn(_eventId);
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventMaintenance, TransitionPW::Type::Cut));
}

void EventSugorokuScene::showInformation() {
    auto afterRewards = [this](bool wasRewardShown) {
        const bool isWalking = walkRemainingSteps();
        if (isWalking || wasRewardShown || !isInterstitialEnabled) return;
        const bool isFirstVisit = events()->markRulesSeen(_eventId);
        isFirstVisit ? showPopupEventRule() : showPopupInterstitialIfNeed();
    };
    showNews([this, afterRewards] { startEventItemRewardEffect(afterRewards); });
}

void EventSugorokuScene::showPopupEventRule() { showPopup(make<CSPopupLargeImage>(_eventId)); }

// ---- What the squares bring ----

void EventSugorokuScene::startEffect(GimmickGID gid, const Value& square) {
    switch (gid) {
    case GimmickGID::EventItem: return startEventItemEffect(square);
    case GimmickGID::EventStart:
        events()->getProgress(_eventId).steps_left =
            map()->getStepCountLeft();  // stored together with the lap's reward
        return startEventStartPointEffect();
    default: BoardScene::startEffect(gid, square);
    }
}

void EventSugorokuScene::startEventItemEffect(const Value& square) {
    using Category = SugorokuService::EventItemSquareType;
    const Category category = Category(square["category"].asInt());
    if (category == Category::Given) {
        showCutin(SquareType::Event, sugoroku()->earnEventItems(_eventId, square["earnings"].asInt()), _eventId);
    } else if (category == Category::Drawn) {
        showCutin(SquareType::EventItemDrawn, sugoroku()->earnEventFind(_eventId), _eventId);
    } else {
        logError("An event's square has the unknown category %d", static_cast<int>(category));
        endEventEffect();
    }
}

void EventSugorokuScene::startEventStartPointEffect() {
    events()->countRound(_eventId);
    showCutin(SquareType::Event, sugoroku()->earnRoundReward(_eventId), _eventId);
    events()->sendCurrUserName(_eventId);
    game()->storeTurn();
}

void EventSugorokuScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();
    startEventItemRewardEffect([this](bool wasRewardShown) { walkOnOrEndTurn(wasRewardShown ? Ad::None : Ad::IfDue); });
}

// The start square stops the party even with steps left. It walks them when the square's effect is over, which may be
// after a story or a restart. Returns false when there are none.
bool EventSugorokuScene::walkRemainingSteps() {
    events()->getProgress(_eventId).steps_left = 0;
    if (map()->getStepCountLeft() == 0) return false;
    resumeWalking();
    return true;
}

void EventSugorokuScene::walkOnOrEndTurn(Ad ad) {
    if (walkRemainingSteps()) return;
    const bool isOpen = events()->isEventMapOpen(_eventId);
    if (isOpen && ad == Ad::IfDue) return onFinishMove();
    endTurn();
    if (!isOpen) leaveEndedEvent();
}

// ---- Rewards ----

void EventSugorokuScene::startEventItemRewardEffect(std::function<void(bool wasShown)> then) {
    events()->earnEventItemRewardIfNeeded(_eventId);
    const std::vector<EventItemRewardDTO> rewards = events()->getUnshownEarnedEventItemRewardList(_eventId);
    const bool wasShown = !rewards.empty();
    showItemRewards(rewards, [then = std::move(then), wasShown] { then(wasShown); });
}

void EventSugorokuScene::showItemRewards(std::vector<EventItemRewardDTO> rewards, std::function<void()> then) {
    if (rewards.empty()) return then();
    const EventItemRewardDTO next = rewards.front();
    rewards.erase(rewards.begin());
    events()->updateLastShowneEarnedEventItemRewardId(_eventId, next.reward.id);
    auto* popup = make<CSEventItemReward>(next);
    popup->onHide = [this, rewards, then = std::move(then)] { showItemRewards(rewards, then); };
    constexpr int aboveOtherPopups = Popups + 1;
    showPopup(popup, aboveOtherPopups);
}
