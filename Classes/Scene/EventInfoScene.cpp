#include "Scene/EventInfoScene.h"
#include "Csb/DungeonSugorokuScene/CSPopupDungeonRule.h"
#include "Csb/EventScene/CSPopupEventRanking.h"
#include "Csb/EventScene/CSPopupLargeImage.h"
#include "Csb/EventScene/CSPopupRename.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Scene/EventMaintenanceScene.h"
#include "SceneManager.h"
#include "Service/DungeonService.h"
#include "Service/EventService.h"
#include "Service/StoryInvokeService.h"
#include "SoundManager.h"

using namespace engine;

static EventService* events() { return GameManager::getInstance()->getEventSvc(); }

static const SceneManager::Builder info(SceneType::EventInfo, 1, [](const SceneStackInfo& entry) -> Scene* {
    int eventId = entry.get(0);
    if (events()->isEventMaintenance() && !events()->isMiniEvent(eventId)) return make<EventMaintenanceScene>();
    return make<EventInfoScene>(eventId);
});

EventInfoScene::EventInfoScene(int eventId) : _eventId(eventId) { events()->cachePlayerEventInfo(eventId); }

void EventInfoScene::initUI() {
    SceneWick::initUI();
    if (events()->isMiniEvent(_eventId)) return initPage(make<CSEventMiniInfoScene>(_eventId));
    _page = make<CSEventInfoScene>(_eventId);
    initPage(_page);
}

void EventInfoScene::initPage(EventPage* page) {
    page->onTapBackBtn = [this] { back(); };
    page->onTapRuleBtn = [this] { showRule(); };
    page->onEventStory = [this](int story) { playStory(story); };
    addChild(page);
}

void EventInfoScene::onEnter() {
    SceneWick::onEnter();
    NativeExt::AdNativeBridge::stopAdstirInterstitial();
    SoundManager::getInstance()->playBackgroundMusic("ae8b6efd2f2aac7ea838262d0badc065387676be.png");
}

void EventInfoScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_SHOW_POPUP_RENAME", [this](void*) { showRename(); });
    listen("EVENT_CUSTOM_SHOW_POPUP_RANKING_LIST", [this](void*) { showRankingList(); });
    // Once for each event, here or on its board.
    if (std::exchange(events()->getPlayerEventInfo(_eventId).is_show_event_rule_popup, true)) return;
    events()->savePlayerEventInfo();
    showRule();
}

void EventInfoScene::onResume() {
    SceneWick::onResume();
    if (_page) isInMaintenance();
}

bool EventInfoScene::isInMaintenance() {
    if (!events()->isEventMaintenance()) return false;
    moveScene(SceneStackInfo(SceneType::EventMaintenance));
    return true;
}

// An event that has ended meanwhile has no board to go back to. A small one always leads to a board, or to the
// exchange.
void EventInfoScene::back() {
    moveBack([this](const SceneStackInfo& previous) {
        bool isBoard = previous.type == SceneType::EventSugoroku || previous.type == SceneType::DungeonSugoroku;
        bool leadsToLand =
            isBoard ? !events()->isEventMapOpen(_eventId) : !_page && previous.type != SceneType::Exchange;
        return leadsToLand ? SceneStackInfo(SceneType::Sugoroku) : previous;
    });
}

void EventInfoScene::playStory(int story) {
    using enum StorySceneOrigin::ParamType;
    GameManager::getInstance()->getStoryInvokeSvc()->setStorySceneOriginInfo(
        StorySceneOrigin::StoryType::Event, {{StoryId, story}, {EventId, _eventId}}, SceneType::EventInfo);
    moveScene(SceneStackInfo(SceneType::Story, TransitionPW::Type::White));
}

void EventInfoScene::showRule() {
    BasePopup* rule = nullptr;
    if (GameManager::getInstance()->getDungeonSvc()->isDungeonMapMode(_eventId))
        rule = make<CSPopupDungeonRule>(_eventId);
    else
        rule = make<CSPopupLargeImage>(_eventId);
    addChild(rule);
    rule->show();
}

void EventInfoScene::showRename() {
    if (!_page || isInMaintenance()) return;
    auto* rename = make<CSPopupRename>(events()->getPlayerEventInfo(_eventId).user_name);
    rename->onTapModify = [this](const std::string& name) {
        _page->updateUserName(name);
        events()->getPlayerEventInfo(_eventId).user_name = name;
        events()->savePlayerEventInfo();
        events()->sendCurrUserName(_eventId);
    };
    addChild(rename);
    rename->show();
}

void EventInfoScene::showRankingList() {
    if (isInMaintenance()) return;
    auto* ranking = make<CSPopupEventRanking>(_eventId);
    addChild(ranking);
    ranking->show();
}
