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
        _page = make<CSEventMiniInfoScene>(_eventId);
    _page->onTapBackBtn = [this] { back(); };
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

void EventInfoScene::onResume() {
    if (leaveIfInMaintenance()) return;
    const bool wasOpen = _isOpen;
    _isOpen = events()->isEventMapOpen(_eventId);
    if (_isOpen != wasOpen) return moveScene(at(_eventId, TransitionPW::Type::Cut));  // builds this screen anew
    SceneWick::onResume();
    _page->updateRank();  // in case the ranking did not answer before
}

bool EventInfoScene::leaveIfInMaintenance() {
    if (!events()->isEventMaintenance(_eventId)) return false;
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::EventMaintenance, TransitionPW::Type::Cut));
    return true;
}

// Leads to the screen from which the player came. A story or a battle is over, though: the event's board takes its
// place while the event is open. From an event without a ranking, only the exchange, a board or the room can follow.
void EventInfoScene::back() {
    using enum SceneType;
    const SceneType previous = scenes()->getPrevSceneType();
    if (previous == Exchange) return moveToBackScene();
    events()->clearCacheData();

    const bool wasOnBoard = previous == Sugoroku || previous == EventSugoroku;
    const auto transition = wasOnBoard ? TransitionPW::Type::Cut : TransitionPW::Type::White;
    const bool wasInStoryOrBattle = previous == Story || previous == DungeonDiceBattle;
    const bool leadsToEventBoard = previous == EventSugoroku || (wasInStoryOrBattle && hasRanking());
    if (leadsToEventBoard && events()->isEventMapOpen(_eventId))
        return moveToNextSceneWithSceneStackInfo(SceneStackInfo(EventSugoroku, transition));
    if (hasRanking()) return moveToBackScene();

    // The back stack skips the event's opening story, which may have come between the room and this page.
    moveBack([transition](const SceneStackInfo& earlier) {
        return earlier.type == Room ? earlier : SceneStackInfo(Sugoroku, transition);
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

void EventInfoScene::showRename() {
    if (leaveIfInMaintenance()) return;
    auto* rename = make<CSPopupRename>(events()->getProgress(_eventId).user_name);
    rename->onTapModify = [this](const std::string& name) {
        _page->updateUserName(name);
        events()->ranking.rename(_eventId, name);
    };
    openPopup(this, rename);
}

void EventInfoScene::showRankingList() {
    if (!leaveIfInMaintenance()) openPopup(this, make<CSPopupEventRanking>(_eventId));
}
