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
#include "Service/Story/StoryInvokeService.h"
#include "Sounds.h"

using namespace engine;
using Battle = PlayerDungeonDiceBattleEntity;

SugorokuMap* DungeonSugorokuScene::makeMap() { return make<DungeonSugorokuMap>(eventId()); }
CSMapScene* DungeonSugorokuScene::makeHud() { return make<CSDungeonMapScene>(eventId()); }
SceneStackInfo DungeonSugorokuScene::getMapDetailedScene() const {
    return SceneStackInfo(SceneType::DungeonMapDetailed, TransitionPW::Type::White, eventId());
}

const char* DungeonSugorokuScene::defaultMusic() const { return Sound::eventMusic; }

void DungeonSugorokuScene::onEnterTransitionDidFinish() {
    EventSugorokuScene::onEnterTransitionDidFinish();
    listen(GameEvent::moveToDiceBattleScene, [this] { moveToDiceBattle(); });
}

void DungeonSugorokuScene::reloadMap(TransitionPW::Type transition) {
    leaveBoardFor(SceneType::DungeonSugoroku, transition);
}

// ---- On arrival ----

void DungeonSugorokuScene::initUI() {
    EventSugorokuScene::initUI();
    const bool isNewFloor = dungeon()->markAreaNameShown(eventId());  // true only once after each move to a floor
    if (!isNewFloor) return;
    // Added before the board appears, so that the player first sees the name. showInformation() plays the animation.
    _areaCutin = make<CSDungeonAreaCutin>(dungeon()->getCurrAreaName(eventId()));
    addChild(_areaCutin, Effects);
}

void DungeonSugorokuScene::showInformation() {
    CSDungeonAreaCutin* floorName = std::exchange(_areaCutin, nullptr);
    if (floorName)
        floorName->show([this] { showNewsAndResumeBattle(); });
    else
        showNewsAndResumeBattle();
}

// When the board has opened, the player first sees the news. Then the game offers a party that has lost a battle the
// way back to the previous floor, or goes on with a battle that was interrupted.
void DungeonSugorokuScene::showNewsAndResumeBattle() {
    const bool canGoBack = _hasLost && dungeon()->canGoBackFloor(eventId());
    _hasLost = false;
    const bool wasBattleInterrupted = dungeon()->hasSuspendDiceBattleInfo(eventId());
    if (canGoBack) {
        // The lost battle has put the party on the start square, which leads back to the previous floor.
        showNews([this] { startDungeonStartPointEffect(); });
    } else if (wasBattleInterrupted) {
        showPublicNews([this] { showResumeAlert(); });  // news for this player alone can wait until after the battle
    } else {
        EventSugorokuScene::showInformation();  // all news, and then rewards and ads, as on other boards
    }
}

// Tells the player how an interrupted battle goes on: with a story, or with the fight.
static std::string resumeText(int eventId) {
    const DungeonParamEntity& words = game()->getDungeonParam();
    const Battle::State state = dungeon()->getLastPlayerDiceBattleInfo()->state;
    if (state == Battle::BossReached && dungeon()->getCurrDiceBattlePreStoryId(eventId) != 0)
        return words.resume_battle_pre_story_text;
    if (state == Battle::AfterStory && dungeon()->getCurrDiceBattleAfterStoryId(eventId) != 0)
        return words.resume_battle_after_story_text;
    return words.resume_battle_text;
}

void DungeonSugorokuScene::showResumeAlert() {
    isInterstitialEnabled = false;  // no ad may appear between this alert and the battle
    auto* alert = queueAlert(CSPopupAlert::BtnType::Ok, resumeText(eventId()));
    alert->onTapOkBtn = [this] { moveToDiceBattle(); };
}

void DungeonSugorokuScene::showPopupEventRule() { showPopup(make<CSPopupDungeonRule>(eventId())); }

// The party collects event items, which bring rewards and, in a dungeon, also raise its level. If there is a new level,
// the player sees it first, and then the rewards. `then` learns whether the player has seen anything, as no ad may
// follow then.
void DungeonSugorokuScene::startEventItemRewardEffect(std::function<void(bool wasShown)> then) {
    const bool hasUnseenLevel = dungeon()->canBringPartyLevelUp(eventId());  // the level has risen, but was not shown
    if (!hasUnseenLevel) return EventSugorokuScene::startEventItemRewardEffect(std::move(then));
    showLevelUpPopup(eventId(), /*hidden=*/[this, then = std::move(then)] {
        // The player has seen the new level. So it does not matter any more whether there are rewards, too.
        auto onRewardsShown = [then](bool /*wasRewardShown*/) { then(/*wasShown=*/true); };
        EventSugorokuScene::startEventItemRewardEffect(onRewardsShown);
    });
}

// ---- The start square ----

void DungeonSugorokuScene::startEventStartPointEffect() {
    startDungeonStartPointEffect();
    events()->sendCurrUserName(eventId());
}

// The start square of a bonus area leads back to the floor, and that of a floor to the previous floor.
void DungeonSugorokuScene::startDungeonStartPointEffect() {
    if (dungeon()->isInBonusArea(eventId())) {
        dungeon()->setReturnMapInfo(eventId());  // back to where the party left its floor
        return reloadMap();
    }
    const bool isFirstFloor = !dungeon()->canGoBackFloor(eventId());
    if (isFirstFloor) return walkRemainingStepsOrEndTurn();  // here, the square has no effect
    auto* question = make<CSPopupSelect>(game()->getDungeonParam().return_back_text);
    question->onTapYes = [this] { moveToBackFloor(); };
    question->onTapNo = question->onTapClose = [this] { endEventEffect(); };  // the party stays on this floor
    showPopup(question, Effects);
}

void DungeonSugorokuScene::moveToBackFloor() {
    dungeon()->decreaseFloorCount(eventId());
    dungeon()->setNextMapInfo(eventId());
    reloadMap();
}

// A mystery square's effect: a whale carries the party to a bonus area.
void DungeonSugorokuScene::warpCaravanToAnotherArea() {
    const bool hasBonusArea = dungeon()->selectBonusMapInfo(eventId());
    if (!hasBonusArea) return onFinishMove();
    auto* cutin = make<CSCutinBlomp>();
    addChild(cutin, Effects);
    cutin->coverUntilSceneChanges([this] { reloadMap(TransitionPW::Type::White); });
}

// ---- The boss ----

void DungeonSugorokuScene::startEffect(GimmickGID gid, const Value& square) {
    const bool isBoss = gid == GimmickGID::DungeonMiddleBoss || gid == GimmickGID::DungeonLargeBoss;
    if (isBoss) return showBossCutin();
    EventSugorokuScene::startEffect(gid, square);
}

// The party has reached the boss. A cut-in introduces it, and then the battle begins.
void DungeonSugorokuScene::showBossCutin() {
    isInterstitialEnabled = false;  // no ad may appear between this cut-in and the battle
    hidePopupInterstitial();
    dungeon()->setDiceBattleStartInfo(eventId());  // stored first, so that a restart goes on with the battle
    dungeon()->resetCurrSteps(eventId());          // those that the party has walked on this floor
    map()->clearStepCountLeft();                   // the rest of the last throw
    auto* cutin = make<CSBossCutin>(dungeon()->getCurrMapInfo(eventId()).hasLargeBoss());
    addChild(cutin, Effects);
    cutin->showCutin([this, cutin] {
        cutin->removeFromParent();
        // The boss on the square sends an event, on which this scene calls moveToDiceBattle().
        map()->showGimmickActionAfterEvent();
    });
}

// Called when the party has reached the boss, and after a restart that has interrupted the battle or its stories.
void DungeonSugorokuScene::moveToDiceBattle() {
    // Loads the HP and strength of both sides, which showBossCutin() has done already, but not after a restart.
    dungeon()->setDiceBattleStartInfo(eventId());
    switch (dungeon()->getLastPlayerDiceBattleInfo()->state) {
    case Battle::BossReached: return startBattle();  // the boss's first story, or the battle
    case Battle::Fighting:
    case Battle::Decided: return leaveBoardFor(SceneType::DungeonDiceBattle);
    case Battle::AfterStory: return goOnAfterBattle();  // the boss's last story, or the party's next floor
    default: onFinishMove();                            // the battle is over, and so is the turn
    }
}

void DungeonSugorokuScene::startBattle() {
    auto setActive = [] { dungeon()->updateLastDiceBattleToActive(); };
    const int storyId = dungeon()->getCurrDiceBattlePreStoryId(eventId());
    if (storyId != 0) return playStory(storyId, SceneType::DungeonDiceBattle, setActive);
    setActive();
    leaveBoardFor(SceneType::DungeonDiceBattle);
}

void DungeonSugorokuScene::goOnAfterBattle() {
    auto setFinished = [] { dungeon()->updateLastDiceBattleToFinish(); };
    const int storyId = dungeon()->getCurrDiceBattleAfterStoryId(eventId());
    if (storyId != 0) return playStory(storyId, SceneType::DungeonSugoroku, setFinished);
    setFinished();
    reloadMap();
}

void DungeonSugorokuScene::playStory(int storyId, SceneType returnTo, std::function<void()> ended) {
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event, {{StoryId, storyId}, {EventId, eventId()}},
                                       returnTo, std::move(ended));
    leaveBoardFor(SceneType::Story);
}
