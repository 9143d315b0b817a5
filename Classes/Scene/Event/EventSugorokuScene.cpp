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
    listen(GameEvent::moveSceneFromEventMap, [this](SceneType type) { moveFromRest(entryOf(type)); });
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

static void enterBoard(int event) {
    events()->initMapParam(event);
    events()->initPlayerEventCharaList();
    events()->cachePlayerEventInfo(event);
    events()->sendCurrUserName(event);
    sugoroku()->enterBoard(event);
}

// Whether the event whose board the player has left is still open. If not, the way back leads to the land.
static bool canReturn() { return events()->isEventMapOpen(events()->getPlayedEventId()); }

// Builds the kind of board that the open event has, or the ordinary board when no event is open. From the stories and
// battles of a dungeon that has closed meanwhile, the way leads to its page.
static Scene* buildBoard(const SceneStackInfo& entry) {
    const int event = events()->getOpenEventId(), last = events()->getPlayedEventId();
    const bool isFloorClosed = entry.type == SceneType::DungeonSugoroku && last != 0 && !canReturn();
    if (isFloorClosed) return scenes()->getScene(EventInfoScene::at(last));
    if (event == 0) return scenes()->getScene(SceneStackInfo(SceneType::Sugoroku));
    if (events()->isEventMaintenance(event)) return scenes()->getScene(SceneStackInfo(SceneType::EventMaintenance));
    enterBoard(event);
    if (!events()->kindOf(event).hasFloors) return BoardScene::build<EventSugorokuScene>(event);
    bool hasLost = dungeon()->enterFloor(event) == DiceBattleResult::Lose;
    return BoardScene::build<DungeonSugorokuScene>(event, hasLost);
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
    if (BannerAction(banner["tap_action"].asInt()) != BannerAction::Event) return BoardScene::onTapEventBanner(banner);
    const int event = banner["event_id"].asInt();  // 0 when it has just closed
    if (event != 0) moveFromRest(EventInfoScene::at(event));
}

bool EventSugorokuScene::leaveIfClosed() {
    const bool isMaintained = events()->isEventMaintenance(_eventId), isOpen = events()->isEventMapOpen(_eventId);
    if (!isMaintained && isOpen && events()->isPlaying(_eventId)) return false;
    if (isMaintained)
        dispatchEvent(GameEvent::moveToEventMaintenanceScene);
    else if (isOpen)  // it has restarted
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventSugoroku, TransitionPW::Type::Cut));
    else if (!showCollaboPopup())
        leaveEndedEvent();
    return true;
}

void EventSugorokuScene::leaveEndedEvent() {
    SceneType next = events()->kindOf(_eventId).hasRanking ? SceneType::EventInfo : SceneType::Sugoroku;
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(next, TransitionPW::Type::Cut, _eventId));
}

void EventSugorokuScene::leaveForMaintenance() {
    sugoroku()->undoTurn(_eventId);
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventMaintenance, TransitionPW::Type::Cut));
}

void EventSugorokuScene::showInformation() {
    showNews([this] {
        startEventItemRewardEffect([this](bool wasShown) {
            if (walkRemainingSteps() || wasShown || !isInterstitialEnabled) return;
            if (events()->takeFirstSightOfRules(_eventId))
                showPopupEventRule();
            else
                showPopupInterstitialIfNeed();
        });
    });
}

void EventSugorokuScene::showPopupEventRule() { showPopup(make<CSPopupLargeImage>(_eventId)); }

// ---- What the squares bring ----

void EventSugorokuScene::startEffect(GimmickGID gid, const Value& square) {
    switch (gid) {
    case GimmickGID::EventItem: return startEventItemEffect(square);
    case GimmickGID::EventStart:
        events()->getProgress(_eventId).steps_left = map()->getStepCountLeft();  // stored with what the lap brings
        return startEventStartPointEffect();
    default: BoardScene::startEffect(gid, square);
    }
}

void EventSugorokuScene::startEventItemEffect(const Value& square) {
    using Category = SugorokuService::EventItemSquareType;
    auto category = Category(square["category"].asInt());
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
    startEventItemRewardEffect([this](bool wasShown) { goOnOrLeave(wasShown ? Ad::None : Ad::IfDue); });
}

// The start square halts the party even with steps left; these are walked now, perhaps after a story or a restart.
bool EventSugorokuScene::walkRemainingSteps() {
    events()->getProgress(_eventId).steps_left = 0;
    if (map()->getStepCountLeft() == 0) return false;
    resumeWalking();
    return true;
}

void EventSugorokuScene::goOnOrLeave(Ad ad) {
    if (walkRemainingSteps()) return;
    bool isOpen = events()->isEventMapOpen(_eventId);
    if (isOpen && ad == Ad::IfDue) return onFinishMove();
    comeToRest();
    if (!isOpen) leaveEndedEvent();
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
