#include "Scene/Event/EventInfoScene.h"
#include "Csb/DungeonSugorokuScene/CSPopupDungeonRule.h"
#include "Csb/EventScene/CSEventInfoScene.h"
#include "Csb/EventScene/CSEventMiniInfoScene.h"
#include "Csb/EventScene/CSPopupEventRanking.h"
#include "Csb/EventScene/CSPopupLargeImage.h"
#include "Csb/EventScene/CSPopupRename.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Scene/Event/EventMaintenanceScene.h"
#include "SceneManager.h"
#include "Service/Event/EventService.h"
#include "Service/Story/StoryInvokeService.h"

using namespace engine;

static Scene* build(const SceneStackInfo& entry) {
    int eventId = entry.get(0);
    if (events()->isEventMaintenance(eventId)) return make<EventMaintenanceScene>();
    events()->cachePlayerEventInfo(eventId);
    return make<EventInfoScene>(eventId);
}

static const SceneManager::Builder info(SceneType::EventInfo, {.parameters = 1, .mayWait = true, .isLarge = true},
                                        build);

// An event with a ranking has a page with the player's rank and the rewards for it. The others have a simpler page,
// which only lists the rewards for event items.
void EventInfoScene::initUI() {
    SceneWick::initUI();
    _isOpen = events()->isEventMapOpen(_eventId);
    if (hasRanking())
        _page = make<CSEventInfoScene>(_eventId);
    else
        _page = make<CSEventMiniInfoScene>(_eventId);
    _page->onTapBackBtn = [this] { leave(); };
    _page->onTapRuleBtn = [this] { showRule(); };
    _page->onEventStory = [this](int storyId) { playStory(storyId); };
    addChild(_page);
}

bool EventInfoScene::hasRanking() const { return events()->kindOf(_eventId).hasRanking; }

void EventInfoScene::onEnter() {
    SceneWick::onEnter();
    NativeExt::AdNativeBridge::stopAdstirInterstitial();
}

void EventInfoScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen(GameEvent::showPopupRename, [this] { showRename(); });
    listen(GameEvent::showPopupRankingList, [this] { showRankingList(); });
    const bool isFirstVisit = events()->markRulesSeen(_eventId);
    if (isFirstVisit) showRule();
}

// Called when the player returns to the app. The event may have opened or closed in the meantime.
void EventInfoScene::onResume() {
    const bool isLeaving = leaveIfInMaintenance();
    if (isLeaving) return;
    const bool wasOpen = _isOpen;
    _isOpen = events()->isEventMapOpen(_eventId);
    if (_isOpen != wasOpen) return moveScene(at(_eventId, TransitionPW::Type::Cut));  // builds this screen anew
    SceneWick::onResume();
    _page->updateRank();  // the ranking may not have answered the last time
}

bool EventInfoScene::leaveIfInMaintenance() {
    if (!events()->isEventMaintenance(_eventId)) return false;
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventMaintenance, TransitionPW::Type::Cut));
    return true;
}

// Called for the button "back". In general, that leads to the screen from which the player came.
void EventInfoScene::leave() {
    using enum SceneType;
    const SceneType previous = scenes()->getPrevSceneType();
    if (previous == Exchange) return moveToBackScene();
    events()->clearCacheData();

    // From the event's board, the player returns there, as long as the event is open. A story or a battle is over when
    // the player leaves this page, so they get to the board, too.
    const bool wasOnEventBoard = previous == EventSugoroku;
    const bool wasOnBoard = wasOnEventBoard || previous == Sugoroku;
    const bool wasInStoryOrBattle = previous == Story || previous == DungeonDiceBattle;
    const bool leadsToEventBoard = wasOnEventBoard || (wasInStoryOrBattle && hasRanking());
    const auto transition = wasOnBoard ? TransitionPW::Type::Cut : TransitionPW::Type::White;
    if (leadsToEventBoard && events()->isEventMapOpen(_eventId))
        return moveToNextSceneWithSceneStackInfo(SceneStackInfo(EventSugoroku, transition));
    if (hasRanking()) return moveToBackScene();

    // From an event without a ranking, the player returns to the room or to the land's board, wherever they were last.
    moveBack([transition](const SceneStackInfo& previousScreen) {
        return previousScreen.type == Room ? previousScreen : SceneStackInfo(Sugoroku, transition);
    });
}

void EventInfoScene::playStory(int storyId) {
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event, {{StoryId, storyId}, {EventId, _eventId}},
                                       SceneType::EventInfo);
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Story));
}

void EventInfoScene::showRule() {
    if (events()->kindOf(_eventId).hasFloors)
        openPopup(this, make<CSPopupDungeonRule>(_eventId));
    else
        openPopup(this, make<CSPopupLargeImage>(_eventId));
}

// Lets the player choose the name that other players see in the ranking.
void EventInfoScene::showRename() {
    const bool isLeaving = leaveIfInMaintenance();
    if (isLeaving) return;
    auto* rename = make<CSPopupRename>(events()->getProgress(_eventId).user_name);
    rename->onTapModify = [this](const std::string& name) {
        _page->updateUserName(name);
        events()->ranking.rename(_eventId, name);
    };
    openPopup(this, rename);
}

void EventInfoScene::showRankingList() {
    const bool isLeaving = leaveIfInMaintenance();
    if (!isLeaving) openPopup(this, make<CSPopupEventRanking>(_eventId));
}
