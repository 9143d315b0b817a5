#include "Scene/Dungeon/DungeonSugorokuScene.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/DungeonSugorokuScene/CSDungeonAreaCutin.h"
#include "Csb/DungeonSugorokuScene/CSDungeonMapScene.h"
#include "Csb/DungeonSugorokuScene/CSPopupDungeonRule.h"
#include "Csb/SugorokuScene/Map/CSBossCutin.h"
#include "Csb/SugorokuScene/Map/CSCutinBlomp.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "Element/Sugoroku/DungeonSugorokuMap.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/News/AnnounceService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Sounds.h"

using namespace engine;
using Battle = PlayerDungeonDiceBattleEntity;

SugorokuMap* DungeonSugorokuScene::makeMap() { return make<DungeonSugorokuMap>(eventId()); }
CSMapScene* DungeonSugorokuScene::makeHud() { return make<CSDungeonMapScene>(eventId()); }
SceneStackInfo DungeonSugorokuScene::getMapDetailedScene() const {
    return SceneStackInfo(SceneType::DungeonMapDetailed, TransitionPW::Type::White, eventId());
}

const char* DungeonSugorokuScene::usualMusic() const { return Sound::eventMusic; }

void DungeonSugorokuScene::onEnterTransitionDidFinish() {
    EventSugorokuScene::onEnterTransitionDidFinish();
    listen(GameEvent::moveToDiceBattleScene, [this] { moveToDiceBattle(); });
}

void DungeonSugorokuScene::reloadMap(TransitionPW::Type transition) {
    leaveFor(SceneType::DungeonSugoroku, transition);
}

// ---- On arrival ----

void DungeonSugorokuScene::initUI() {
    EventSugorokuScene::initUI();
    const bool isNewFloor = dungeon()->markAreaSeen(eventId());
    if (!isNewFloor) return;
    // The cut-in with the floor's name covers the board from the start. showInformation() plays it.
    _areaCutin = make<CSDungeonAreaCutin>(dungeon()->getCurrAreaName(eventId()));
    addChild(_areaCutin, Effects);
}

void DungeonSugorokuScene::showInformation() {
    if (_areaCutin) {
        CSDungeonAreaCutin* cutin = std::exchange(_areaCutin, nullptr);
        return cutin->show([this] { showInformation(); });
    }
    const bool mayGoBack = _hasLost && dungeon()->canGoBackFloor(eventId());
    _hasLost = false;
    if (mayGoBack)  // without the usual ad, which would cover the question
        showNews([this] { startDungeonStartPointEffect(); });
    else if (dungeon()->hasSuspendDiceBattleInfo(eventId()))
        showAnnouncePopup(game()->getAnnounceSvc()->getPopupAnnounceInfoQueue(), &AnnounceService::setPopupWatched,
                          [this] { showResumeAlert(); });
    else
        EventSugorokuScene::showInformation();
}

// The game was closed during a battle. The alert says what comes next: a story or the battle itself.
void DungeonSugorokuScene::showResumeAlert() {
    isInterstitialEnabled = false;
    const DungeonParamEntity& words = game()->getDungeonParam();
    std::string message = words.resume_battle_text;
    const Battle::State state = dungeon()->getLastPlayerDiceBattleInfo()->state;
    if (state == Battle::Started && dungeon()->getCurrDiceBattlePreStoryId(eventId()))
        message = words.resume_battle_pre_story_text;
    if (state == Battle::AfterStory && dungeon()->getCurrDiceBattleAfterStoryId(eventId()))
        message = words.resume_battle_after_story_text;
    auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, message);
    alert->onTapOkBtn = [this] { moveToDiceBattle(); };
}

void DungeonSugorokuScene::showPopupEventRule() { showPopup(make<CSPopupDungeonRule>(eventId())); }

void DungeonSugorokuScene::startEventItemRewardEffect(std::function<void(bool wasShown)> then) {
    if (!dungeon()->canBringPartyLevelUp(eventId()))
        return EventSugorokuScene::startEventItemRewardEffect(std::move(then));
    // A level-up counts as a shown reward, so no ad follows it.
    auto endWithReward = [then = std::move(then)](bool) { then(/*wasShown=*/true); };
    showLevelUpPopup(eventId(),
                     [this, endWithReward] { EventSugorokuScene::startEventItemRewardEffect(endWithReward); });
}

// ---- The start square: it leads out of a bonus area, and back to the previous floor ----

void DungeonSugorokuScene::startEventStartPointEffect() {
    startDungeonStartPointEffect();
    events()->sendCurrUserName(eventId());
}

void DungeonSugorokuScene::startDungeonStartPointEffect() {
    if (dungeon()->isInBonusArea(eventId())) {
        dungeon()->setReturnMapInfo(eventId());
        return reloadMap();
    }
    if (!dungeon()->canGoBackFloor(eventId())) return walkOnOrEndTurn();
    auto* question = make<CSPopupSelect>(game()->getDungeonParam().return_back_text);
    question->onTapYes = [this] { moveToBackFloor(); };
    question->onTapNo = question->onTapClose = [this] { endEventEffect(); };
    showPopup(question, Effects);
}

void DungeonSugorokuScene::moveToBackFloor() {
    dungeon()->decreaseFloorCount(eventId());
    dungeon()->setNextMapInfo(eventId());
    reloadMap();
}

// A mystery square's effect: a whale carries the party off to a bonus area.
void DungeonSugorokuScene::warpCaravanToAnotherArea() {
    const bool hasBonusArea = dungeon()->selectBonusMapInfo(eventId());
    if (!hasBonusArea) return onFinishMove();
    auto* cutin = make<CSCutinBlomp>();
    addChild(cutin, Effects);
    cutin->carryOff([this] { reloadMap(TransitionPW::Type::White); });
}

// ---- The boss ----

void DungeonSugorokuScene::startEffect(GimmickGID gid, const Value& square) {
    const bool isBoss = gid == GimmickGID::DungeonMiddleBoss || gid == GimmickGID::DungeonLargeBoss;
    if (isBoss) return showBossCutin();
    EventSugorokuScene::startEffect(gid, square);
}

void DungeonSugorokuScene::showBossCutin() {
    isInterstitialEnabled = false;
    hidePopupInterstitial();
    dungeon()->setDiceBattleStartInfo(eventId());
    dungeon()->resetCurrSteps(eventId());
    map()->clearStepCountLeft();
    auto* cutin = make<CSBossCutin>(dungeon()->getCurrMapInfo(eventId()).hasLargeBoss());
    addChild(cutin, Effects);
    cutin->showCutin([this, cutin] {
        cutin->removeFromParent();
        map()->showGimmickActionAfterEvent();  // sends moveToDiceBattleScene
    });
}

// Opens the screen with which the current battle goes on.
void DungeonSugorokuScene::moveToDiceBattle() {
    dungeon()->setDiceBattleStartInfo(eventId());
    switch (dungeon()->getLastPlayerDiceBattleInfo()->state) {
    case Battle::Started: {
        auto begin = [] { dungeon()->updateLastDiceBattleToActive(); };
        const int storyId = dungeon()->getCurrDiceBattlePreStoryId(eventId());
        if (storyId != 0) return playStory(storyId, SceneType::DungeonDiceBattle, begin);
        begin();
        return leaveFor(SceneType::DungeonDiceBattle);
    }
    case Battle::Active:
    case Battle::Decided: return leaveFor(SceneType::DungeonDiceBattle);
    case Battle::AfterStory: {
        auto finish = [] { dungeon()->updateLastDiceBattleToFinish(); };
        const int storyId = dungeon()->getCurrDiceBattleAfterStoryId(eventId());
        if (storyId != 0) return playStory(storyId, SceneType::DungeonSugoroku, finish);
        finish();
        return reloadMap();
    }
    default: onFinishMove();
    }
}

void DungeonSugorokuScene::playStory(int storyId, SceneType returnTo, std::function<void()> ended) {
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event, {{StoryId, storyId}, {EventId, eventId()}},
                                       returnTo, std::move(ended));
    leaveFor(SceneType::Story);
}
