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

// On a new floor its name covers the board from the start.
void DungeonSugorokuScene::initUI() {
    EventSugorokuScene::initUI();
    if (!dungeon()->takeFirstSightOfArea(eventId())) return;
    _areaCutin = make<CSDungeonAreaCutin>(dungeon()->getCurrAreaName(eventId()));
    addChild(_areaCutin, Effects);
}

void DungeonSugorokuScene::showInformation() {
    if (_areaCutin) return std::exchange(_areaCutin, nullptr)->show([this] { showInformation(); });
    // The way back is asked for in place of the arrival's ad, which would cover the question.
    if (std::exchange(_hasLost, false) && dungeon()->canGoBackFloor(eventId()))
        return showNews([this] { startDungeonStartPointEffect(); });
    if (!dungeon()->hasSuspendDiceBattleInfo(eventId())) return EventSugorokuScene::showInformation();
    showAnnouncePopup(game()->getAnnounceSvc()->getPopupAnnounceInfoQueue(), &AnnounceService::setPopupWatched,
                      [this] { showResumeAlert(); });
}

// The player quit the game in the middle of a battle.
void DungeonSugorokuScene::showResumeAlert() {
    isInterstitialEnabled = false;
    const DungeonParamEntity& words = game()->getDungeonParam();
    const Battle::State state = dungeon()->getLastPlayerDiceBattleInfo()->state;
    bool isBefore = state == Battle::Started && dungeon()->getCurrDiceBattlePreStoryId(eventId());
    bool isAfter = state == Battle::AfterStory && dungeon()->getCurrDiceBattleAfterStoryId(eventId());
    auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, isBefore  ? words.resume_battle_pre_story_text
                                                        : isAfter ? words.resume_battle_after_story_text
                                                                  : words.resume_battle_text);
    alert->onTapOkBtn = [this] { moveToDiceBattle(); };
}

void DungeonSugorokuScene::showPopupEventRule() { showPopup(make<CSPopupDungeonRule>(eventId())); }

void DungeonSugorokuScene::startEventItemRewardEffect(std::function<void(bool wasShown)> then) {
    if (!dungeon()->canBringPartyLevelUp(eventId()))
        return EventSugorokuScene::startEventItemRewardEffect(std::move(then));
    // A level counts as a reward, so no ad follows it.
    showLevelUpPopup(eventId(), [this, then = std::move(then)] {
        EventSugorokuScene::startEventItemRewardEffect([then](bool) { then(true); });
    });
}

// ---- The way back ----

void DungeonSugorokuScene::startEventStartPointEffect() {
    startDungeonStartPointEffect();
    events()->sendCurrUserName(eventId());
}

void DungeonSugorokuScene::startDungeonStartPointEffect() {
    if (dungeon()->isInBonusArea(eventId())) {
        dungeon()->setReturnMapInfo(eventId());
        return reloadMap();
    }
    if (!dungeon()->canGoBackFloor(eventId())) return goOnOrLeave();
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

// The whale's effect: moves the party to a bonus area.
void DungeonSugorokuScene::warpCaravanToAnotherArea() {
    if (!dungeon()->selectBonusMapInfo(eventId())) return onFinishMove();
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
        RefPtr<Node> alive = cutin;
        cutin->removeFromParent();
        map()->showGimmickActionAfterEvent();
    });
}

void DungeonSugorokuScene::moveToDiceBattle() {
    dungeon()->setDiceBattleStartInfo(eventId());
    switch (dungeon()->getLastPlayerDiceBattleInfo()->state) {
    case Battle::Started:
        if (int story = dungeon()->getCurrDiceBattlePreStoryId(eventId()))
            return tellStory(story, SceneType::DungeonDiceBattle, [] { dungeon()->updateLastDiceBattleToActive(); });
        dungeon()->updateLastDiceBattleToActive();
        return leaveFor(SceneType::DungeonDiceBattle);
    case Battle::Active:
    case Battle::Decided: return leaveFor(SceneType::DungeonDiceBattle);
    case Battle::AfterStory:
        if (int story = dungeon()->getCurrDiceBattleAfterStoryId(eventId()))
            return tellStory(story, SceneType::DungeonSugoroku, [] { dungeon()->updateLastDiceBattleToFinish(); });
        dungeon()->updateLastDiceBattleToFinish();
        return reloadMap();
    default: onFinishMove();
    }
}

void DungeonSugorokuScene::tellStory(int storyId, SceneType returnTo, std::function<void()> told) {
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event, {{StoryId, storyId}, {EventId, eventId()}},
                                       returnTo, std::move(told));
    leaveFor(SceneType::Story);
}
