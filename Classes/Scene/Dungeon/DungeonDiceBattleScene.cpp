#include "Scene/Dungeon/DungeonDiceBattleScene.h"
#include "Csb/Common/Dungeon/CSPopupLevelUp.h"
#include "Csb/Common/Shop/CSPopupBonus.h"
#include "Csb/DiceBattle/CSDiceBattleLose.h"
#include "Csb/DiceBattle/CSDiceBattleWin.h"
#include "GameManager.h"
#include "Scene/Event/EventInfoScene.h"
#include "SceneManager.h"
#include "Service/Dungeon/DiceBattleService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Story/StoryInvokeService.h"
#include "SoundManager.h"
#include "engine/base/Frame.h"

using namespace engine;
using enum TransitionPW::Type;
using Battle = PlayerDungeonDiceBattleEntity;

static Battle currentBattle() { return dungeon()->getLastPlayerDiceBattleInfo().value_or(Battle()); }

static Scene* buildBattle(const SceneStackInfo&) {
    if (!events()->isLatestEventMapOpen()) return scenes()->getScene(SceneStackInfo(SceneType::Sugoroku));
    const int eventId = currentBattle().event_id;  // not getOpenEventId(): a newer event may have opened meanwhile
    dungeon()->setDiceBattleStartInfo(eventId);    // other clothes may have changed the party's HP
    return make<DungeonDiceBattleScene>(eventId);
}

static bool canReturn() { return events()->isEventMapOpen(currentBattle().event_id); }

static const SceneManager::Builder battle(SceneType::DungeonDiceBattle,
                                          {.returnsFromMenu = true, .canReturn = canReturn}, buildBattle);

// ---- Entering ----

// `_battle` only shows the turns: dungeon() decides and stores what happens in them.
void DungeonDiceBattleScene::initUI() {
    SceneWick::initUI();
    _battle = make<DiceBattleUI>();
    _battle->leaveIfEventClosed = [this] { return leaveIfEventClosed(); };
    _battle->decideTurn = [](const std::vector<int>& faces) { return dungeon()->decideTurn(faces); };
    _battle->onTurnEnd = [this] { goOnAfterTurn(dungeon()->endTurn()); };
    addChild(_battle);
}

void DungeonDiceBattleScene::onEnter() {
    SceneWick::onEnter();
    const bool isUndecided = currentBattle().state == Battle::Fighting;
    if (isUndecided) _battle->showStartCutIn([this] { startNextTurn(); });
}

// The game may have been closed during the battle. If it was decided by then, goes on from there.
void DungeonDiceBattleScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    switch (currentBattle().state) {
    case Battle::Fighting: return;                                       // onEnter() has begun the fight
    case Battle::Decided: return goOnAfterTurn(currentBattle().result);  // shows who has won
    default:  // the player has seen the result, and returns to the floor
        dungeon()->updateLastDiceBattleToClose();
        post(whileAlive(this, [this] { returnToFloor(); }));  // when the change to this screen is over
    }
}

void DungeonDiceBattleScene::onExit() {
    SceneWick::onExit();
    sounds()->limitBackgroundMusicVolume(1);
}

void DungeonDiceBattleScene::onResume() {
    if (leaveIfInMaintenance()) return;
    SceneWick::onResume();
    if (_lose) _lose->updateCoinAmount();
}

bool DungeonDiceBattleScene::leaveIfInMaintenance() {
    if (!events()->isEventMaintenance(_eventId)) return false;
    moveScene(SceneStackInfo(SceneType::EventMaintenance, Cut));
    return true;
}

bool DungeonDiceBattleScene::leaveIfEventClosed() {
    const bool isLeaving = leaveIfInMaintenance();
    if (isLeaving) return true;
    if (events()->isEventMapOpen(_eventId)) return false;
    moveScene(EventInfoScene::at(_eventId, Cut));
    return true;
}

void DungeonDiceBattleScene::startNextTurn() {
    const bool hasUnfinishedTurn = dungeon()->resumeTurn();
    if (hasUnfinishedTurn)
        _battle->resumeTurn(game()->getDiceBattleSvc()->turnInfo);
    else
        _battle->showWait();
}

void DungeonDiceBattleScene::goOnAfterTurn(DiceBattleResult result) {
    if (result == DiceBattleResult::Undecided)
        _battle->showWait();
    else if (result == DiceBattleResult::Win)
        showWin();
    else
        showLoss();
}

void DungeonDiceBattleScene::finishBattle() {
    dungeon()->updateLastDiceBattleToFinish();
    returnToFloor();
}

void DungeonDiceBattleScene::returnToFloor() {
    const bool isLeaving = leaveIfEventClosed();
    if (!isLeaving) moveScene(SceneStackInfo(SceneType::DungeonSugoroku, Cut));
}

// ---- A win ----

static constexpr int resultZ = 1, rewardsZ = 2;

void DungeonDiceBattleScene::showWin() {
    _earnings = dungeon()->updateLastDiceBattleToWin();  // also gives the player the rewards
    _battle->showWin();
    _win = make<CSDiceBattleWin>(_eventId, _earnings);
    _win->onTapNext = [this] { onTapNext(); };
    addChild(_win, resultZ);
    _win->show([this] { showItemsAndExperience(); });
}

void DungeonDiceBattleScene::showItemsAndExperience() {
    _win->playEarnItemAndExpAnimaton([this] { onItemsAndExperienceShown(); });
}

// The pauses let the player read the items and the experience before a popup covers them.
void DungeonDiceBattleScene::onItemsAndExperienceShown() {
    constexpr float pauseBeforeLevelUp = 0.5f, pauseBeforeRewards = 0.6f;
    const bool hasLevelledUp = _earnings.currPartyParamInfo.level > _earnings.prevPartyParamInfo.level;
    if (hasLevelledUp)
        scheduleOnce(this, "delay_show_level_up", pauseBeforeLevelUp, [this] { showLevelUp(); });
    else
        scheduleOnce(this, "delay_show_rewards", pauseBeforeRewards, [this] { showBossRewards(); });
}

void DungeonDiceBattleScene::showLevelUp() {
    auto* levelUp = make<CSPopupLevelUp>(_earnings.prevPartyParamInfo, _earnings.currPartyParamInfo);
    levelUp->onHidden = [this] { showBossRewards(); };
    openPopup(this, levelUp);
}

void DungeonDiceBattleScene::showBossRewards() {
    auto* rewards = make<CSPopupBonus>("ボス討伐特別報酬", _earnings.bossRewardList);
    rewards->onClose = [this] { _win->showNextButton(); };
    addChild(rewards, rewardsZ);
    rewards->show();
}

// After a win's rewards, some bosses have a last story.
void DungeonDiceBattleScene::onTapNext() {
    const int storyId = dungeon()->getCurrDiceBattleAfterStoryId(_eventId);
    const bool hasStory = storyId > 0;
    if (!hasStory) return finishBattle();

    // First, so that a restart of the game goes on with the story.
    dungeon()->updateLastDiceBattleToAfterStory();
    using enum StorySceneOrigin::ParamType;
    const StorySceneOrigin::Params story{{StoryId, storyId}, {EventId, _eventId}};
    stories()->setStorySceneOriginInfo(
        StorySceneOrigin::StoryType::Event, story, SceneType::DungeonSugoroku,
        /*callback=*/[] { dungeon()->updateLastDiceBattleToFinish(); });  // at the story's end
    moveScene(SceneStackInfo(SceneType::Story, White));
}

// ---- A loss ----

// The player can pay for another try, or give up.
void DungeonDiceBattleScene::showLoss() {
    dungeon()->updateLastDiceBattleToLose();
    _battle->showLose();
    _lose = make<CSDiceBattleLose>();
    _lose->leaveIfEventClosed = [this] { return leaveIfEventClosed(); };
    _lose->onTapGiveUp = [this] {
        _battle->showGiveUp();
        finishBattle();
    };
    _lose->onRetry = [this] { fightAgain(); };
    addChild(_lose, resultZ);
    _lose->show();
}

// Called when the player has paid for another try. The party has its full HP again, while the boss keeps its wounds.
void DungeonDiceBattleScene::fightAgain() {
    _battle->showRetry();
    _lose->playRetryAnimation([this] {
        _lose = nullptr;
        _battle->resetPatyHp();
        _battle->showWait();
    });
}
