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

const char* EventSugorokuScene::defaultMusic() const { return Sound::roadMusic; }

void EventSugorokuScene::onEnter() {
    BoardScene::onEnter();
    ZutaUtils::Sound::playBGM(events()->getEventInfo(_eventId).bgm, defaultMusic());
}

void EventSugorokuScene::onEnterTransitionDidFinish() {
    restoreRemainingSteps();
    BoardScene::onEnterTransitionDidFinish();  // shows news and rewards; then the party walks its remaining steps
    subscribeToScreenChanges();
    // A new version of the board lacks the party's square, so the party was moved.
    if (map()->getIsErrorPos())
        setAlertVisible(CSPopupAlert::BtnType::Ok, events()->getSharedTexts().error_caravan_pos);
}

// The start square may have stopped the party with steps left, before the player left the board for a story or closed
// the game.
void EventSugorokuScene::restoreRemainingSteps() { map()->addStepCount(events()->getProgress(_eventId).steps_left); }

void EventSugorokuScene::subscribeToScreenChanges() {
    listen(GameEvent::moveSceneFromEventMap,
           [this](SceneType type) { moveToScreenIfBetweenTurns(createSceneStackInfo(type)); });
    // A story as a reward starts at once, also during a turn. The party walks its remaining steps after it.
    listen(GameEvent::moveSceneFromEventMapReward,
           [this](SceneType type) { moveToNextSceneWithSceneStackInfo(createSceneStackInfo(type)); });
    listen(GameEvent::moveToEventMaintenanceScene, [this] { leaveForMaintenance(); });
}

void EventSugorokuScene::onResume() {
    if (events()->isEventMaintenance(_eventId)) return dispatchEvent(GameEvent::moveToEventMaintenanceScene);
    BoardScene::onResume();
}

// Call this before the board is built.
static void enterBoard(int eventId) {
    events()->initMapParam(eventId);
    events()->initPlayerEventCharaList();
    events()->cachePlayerEventInfo(eventId);
    events()->sendCurrUserName(eventId);
    sugoroku()->enterBoard(eventId);
}

// The last event is the one whose board the player visited last.
static bool isLastEventOpen() { return events()->isEventMapOpen(events()->getPlayedEventId()); }

static Scene* buildBoardOf(int eventId) {
    enterBoard(eventId);
    const bool isDungeon = events()->kindOf(eventId).hasFloors;
    if (!isDungeon) return BoardScene::build<EventSugorokuScene>(eventId);
    // After a battle, prepareFloor() moves the party: to the next floor, or back to the start of this one.
    const DiceBattleResult lastBattle = dungeon()->prepareFloor(eventId);
    const bool hasLostBattle = lastBattle == DiceBattleResult::Lose;
    return BoardScene::build<DungeonSugorokuScene>(eventId, hasLostBattle);
}

// Opens the board of the event that is open now or, if there is none, the main board.
static Scene* buildBoard(const SceneStackInfo& entry) {
    // The player may come from a story or battle of a dungeon that has closed meanwhile. Then the dungeon's page opens
    // instead. The type DungeonSugoroku is only used for dungeons.
    const bool leadsToDungeon = entry.type == SceneType::DungeonSugoroku;
    const int lastEventId = events()->getPlayedEventId();  // on whose board the player was last; 0: the main board
    const bool hasDungeonClosed = leadsToDungeon && lastEventId != 0 && !isLastEventOpen();
    if (hasDungeonClosed) return scenes()->getScene(EventInfoScene::at(lastEventId));

    const int eventId = events()->getOpenEventId();  // may be another event than the last one; 0: none is open
    if (eventId == 0) return scenes()->getScene(SceneStackInfo(SceneType::Sugoroku));
    if (events()->isEventMaintenance(eventId)) return scenes()->getScene(SceneStackInfo(SceneType::EventMaintenance));
    return buildBoardOf(eventId);
}

static constexpr SceneManager::Traits ofBoard{
    .isHome = true, .mayWait = true, .isLarge = true, .canReturn = isLastEventOpen};
static const SceneManager::Builder eventBoard(SceneType::EventSugoroku, ofBoard, buildBoard),
    dungeonBoard(SceneType::DungeonSugoroku, ofBoard, buildBoard);

// Some buttons on the board only name the type of screen to which they lead. This adds the transition, and the
// parameters that the screen needs.
SceneStackInfo EventSugorokuScene::createSceneStackInfo(SceneType type) const {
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

void EventSugorokuScene::onTapEventBanner(const Value& banner) {
    const bool isEventBanner = BannerAction(banner["tap_action"].asInt()) == BannerAction::Event;
    if (!isEventBanner) return BoardScene::onTapEventBanner(banner);
    const int eventId = banner["event_id"].asInt();  // 0 if the event has just closed
    if (eventId != 0) moveToScreenIfBetweenTurns(EventInfoScene::at(eventId));
}

// Called before each throw of the die. true: another screen opens, and the player cannot throw.
bool EventSugorokuScene::leaveIfEventClosed() {
    if (events()->isEventMaintenance(_eventId)) {
        dispatchEvent(GameEvent::moveToEventMaintenanceScene);
        return true;
    }
    if (!events()->isEventMapOpen(_eventId)) {
        // A collaboration may have ended together with the event: then an alert says so, and restarts the game.
        const bool isRestarting = showCollaboPopup();
        if (!isRestarting) leaveEndedEvent();
        return true;
    }
    if (events()->isPlaying(_eventId)) return false;
    // The event has closed and opened again. The player's progress begins anew, on a new board.
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventSugoroku, TransitionPW::Type::Cut));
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
    auto showRewards = [this] { startEventItemRewardEffect([this](bool hadRewards) { onRewardsClosed(hadRewards); }); };
    showNews(showRewards);
}

// Called when the board has opened, and the player has seen the news and any new rewards. An interrupted walk goes on
// now. Without one, the player sees the event's rules on the first visit, and sometimes an ad on later ones.
void EventSugorokuScene::onRewardsClosed(bool hadRewards) {
    const bool isWalking = walkRemainingSteps();
    if (isWalking || hadRewards) return;  // no more popups during a walk, or right after the rewards
    // Ads are switched off only when a battle in a dungeon is about to begin. The rules must not delay it, either.
    const bool isBattleNext = !isInterstitialEnabled;
    if (isBattleNext) return;
    const bool isFirstVisit = events()->markRulesSeen(_eventId);
    if (isFirstVisit)
        showPopupEventRule();
    else
        showPopupInterstitialIfNeed();
}

void EventSugorokuScene::showPopupEventRule() { showPopup(make<CSPopupLargeImage>(_eventId)); }

// ---- What the squares bring ----

// The party has stopped on a square. Here are those that only events have; BoardScene handles all others.
void EventSugorokuScene::startEffect(GimmickGID gid, const Value& square) {
    switch (gid) {
    case GimmickGID::EventItem: return startEventItemEffect(square);
    case GimmickGID::EventStart:
        // The remaining steps are stored together with the reward for the lap, as the game may be closed before the
        // party has walked them.
        events()->getProgress(_eventId).steps_left = map()->getStepCountLeft();
        return startEventStartPointEffect();
    default: BoardScene::startEffect(gid, square);
    }
}

// The party finds event items, which count towards rewards: as many as the board's map says, or a random number.
void EventSugorokuScene::startEventItemEffect(const Value& square) {
    using Category = SugorokuService::EventItemSquareType;
    const Category category = Category(square["category"].asInt());
    if (category == Category::Given) {
        const SquareReport items = sugoroku()->grantEventItems(_eventId, square["earnings"].asInt());
        showCutin(SquareType::Event, items, _eventId);
    } else if (category == Category::Drawn) {
        const SquareReport items = sugoroku()->grantRandomEventItems(_eventId);
        showCutin(SquareType::EventItemDrawn, items, _eventId);
    } else {
        logError("An event's square has the unknown category %d", static_cast<int>(category));
        endEventEffect();
    }
}

// The reward for the lap is stored at once, even if the party has steps left.
void EventSugorokuScene::startEventStartPointEffect() {
    events()->addRound(_eventId);
    showCutin(SquareType::Event, sugoroku()->grantRoundReward(_eventId), _eventId);
    events()->sendCurrUserName(_eventId);
    game()->storeTurn();
}

void EventSugorokuScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();
    startEventItemRewardEffect(
        [this](bool wasRewardShown) { walkRemainingStepsOrEndTurn(wasRewardShown ? Ad::None : Ad::IfDue); });
}

bool EventSugorokuScene::walkRemainingSteps() {
    events()->getProgress(_eventId).steps_left = 0;
    if (map()->getStepCountLeft() == 0) return false;
    resumeWalking();
    return true;
}

// Called after a square's effect. The turn still counts if the event has closed meanwhile.
void EventSugorokuScene::walkRemainingStepsOrEndTurn(Ad ad) {
    const bool isWalking = walkRemainingSteps();
    if (isWalking) return;
    const bool isOpen = events()->isEventMapOpen(_eventId);
    if (!isOpen) {
        endTurn();
        leaveEndedEvent();
    } else if (ad == Ad::IfDue) {
        onFinishMove();  // ends the turn, and may show an ad
    } else {
        endTurn();  // without an ad, as the player has just seen a reward
    }
}

// ---- Rewards ----

void EventSugorokuScene::startEventItemRewardEffect(std::function<void(bool wasShown)> then) {
    events()->earnEventItemRewardIfNeeded(_eventId);
    const std::vector<EventItemRewardDTO> rewards = events()->getUnshownEarnedEventItemRewardList(_eventId);
    const bool wasShown = !rewards.empty();
    showItemRewards(rewards, [then = std::move(then), wasShown] { then(wasShown); });
}

// The player has collected enough event items for these rewards, and sees one after the other.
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
