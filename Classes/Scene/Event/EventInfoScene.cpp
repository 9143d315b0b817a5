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

void EventInfoScene::initUI() {
    SceneWick::initUI();
    _isOpen = events()->isEventMapOpen(_eventId);
    if (hasRanking())
        _page = make<CSEventInfoScene>(_eventId);
    else
        _page = make<CSEventMiniInfoScene>(_eventId);  // only lists the rewards for event items
    _page->onTapBackBtn = [this] { leave(); };
    _page->onTapRuleBtn = [this] { showRule(); };
    _page->onReplayStory = [this](int storyId) { playStory(storyId); };
    addChild(_page);
}

bool EventInfoScene::hasRanking() const { return events()->kindOf(_eventId).hasRanking; }

void EventInfoScene::onEnter() {
    SceneWick::onEnter();
    NativeExt::AdNativeBridge::stopAdstirInterstitial();
}

void EventInfoScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen(GameEvent::showPopupRename, [this] { openRenamePopup(); });
    listen(GameEvent::showPopupRankingList, [this] { showRankingList(); });
    const bool isFirstVisit = events()->markRulesSeen(_eventId);
    if (isFirstVisit) showRule();
}

// The event may have opened or closed during the pause.
void EventInfoScene::onResume() {
    const bool isLeaving = leaveIfInMaintenance();
    if (isLeaving) return;
    const bool wasOpen = _isOpen;
    _isOpen = events()->isEventMapOpen(_eventId);
    const bool isOutdated = _isOpen != wasOpen;
    if (isOutdated) return moveScene(EventInfoScene::at(_eventId, TransitionPW::Type::Cut));  // builds this screen anew
    SceneWick::onResume();
    _page->updateRank();  // the ranking may not have answered the last time
}

bool EventInfoScene::leaveIfInMaintenance() {
    if (!events()->isEventMaintenance(_eventId)) return false;
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventMaintenance, TransitionPW::Type::Cut));
    return true;
}

// Whether "back" leads to the event's board.
bool EventInfoScene::leadsToBoard() const {
    using enum SceneType;
    const SceneType previous = scenes()->getPrevSceneType();
    const bool cameFromStoryOrBattle = previous == Story || previous == DungeonDiceBattle;
    const bool cameFromEvent = previous == EventSugoroku || (cameFromStoryOrBattle && hasRanking());
    return cameFromEvent && events()->isEventMapOpen(_eventId);
}

// The button "back" leads to the event's board if the event is open, and the player has come from there, perhaps by a
// story or a battle. Otherwise, it leads to the previous screen or to the main board.
void EventInfoScene::leave() {
    using enum SceneType;
    const SceneType previous = scenes()->getPrevSceneType();
    const bool cameFromBoard = previous == EventSugoroku || previous == Sugoroku;
    const auto transition = cameFromBoard ? TransitionPW::Type::Cut : TransitionPW::Type::White;
    if (leadsToBoard()) return moveToNextSceneWithSceneStackInfo(SceneStackInfo(EventSugoroku, transition));

    const bool cameFromPrizes = previous == Exchange;  // by a link in the list of prizes
    if (hasRanking() || cameFromPrizes) return moveToBackScene();

    // The page of an event without a ranking leads back to the player's room or, from anywhere else, to the main board.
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

// For the name that other players see in the ranking.
void EventInfoScene::openRenamePopup() {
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
