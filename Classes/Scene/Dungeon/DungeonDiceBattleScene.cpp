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
    const int eventId = currentBattle().event_id;  // not of the open event, which may be a newer one
    dungeon()->setDiceBattleStartInfo(eventId);  // on other screens, the party may have changed clothes or levelled up
    return make<DungeonDiceBattleScene>(eventId);
}

static bool canReturn() { return events()->isEventMapOpen(currentBattle().event_id); }

static const SceneManager::Builder battle(SceneType::DungeonDiceBattle,
                                          {.returnsFromMenu = true, .canReturn = canReturn}, buildBattle);

// ---- Entering ----

void DungeonDiceBattleScene::initUI() {
    SceneWick::initUI();
    _battle = make<DiceBattleUI>();
    _battle->willDecideDice = [this] { return ensureOpen(); };
    _battle->onDecideDice = [](const std::vector<int>& faces) { return dungeon()->decideTurn(faces); };
    _battle->onTurnEnd = [this] { showResult(dungeon()->endTurn()); };
    addChild(_battle);
}

void DungeonDiceBattleScene::onEnter() {
    SceneWick::onEnter();
    if (currentBattle().state == Battle::Active) _battle->showStartCutIn([this] { resume(); });
}

void DungeonDiceBattleScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    switch (currentBattle().state) {
    case Battle::Active: return;  // goes on after the cut-in that onEnter() has started
    case Battle::Decided: return showResult(currentBattle().result);
    default:  // there is nothing to fight
        dungeon()->updateLastDiceBattleToClose();
        post(whileAlive(this, [this] { returnToFloor(); }));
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

bool DungeonDiceBattleScene::ensureOpen() {
    if (leaveIfInMaintenance()) return false;
    if (events()->isEventMapOpen(_eventId)) return true;
    moveScene(EventInfoScene::at(_eventId, Cut));
    return false;
}

// If the game was closed while a turn was played, that turn is played again.
void DungeonDiceBattleScene::resume() {
    const bool hasUnfinishedTurn = dungeon()->resumeTurn();
    if (hasUnfinishedTurn)
        _battle->resumeTurn(game()->getDiceBattleSvc()->turnInfo);
    else
        _battle->showWait();
}

void DungeonDiceBattleScene::showResult(DiceBattleResult result) {
    if (result == DiceBattleResult::Undecided)
        _battle->showWait();
    else if (result == DiceBattleResult::Win)
        win();
    else
        lose();
}

void DungeonDiceBattleScene::finish() {
    dungeon()->updateLastDiceBattleToFinish();
    returnToFloor();
}

void DungeonDiceBattleScene::returnToFloor() {
    if (ensureOpen()) moveScene(SceneStackInfo(SceneType::DungeonSugoroku, Cut));
}

// ---- A win ----

void DungeonDiceBattleScene::win() {
    _result = dungeon()->updateLastDiceBattleToWin();
    _battle->showWin();
    _win = make<CSDiceBattleWin>(_eventId, _result);
    _win->onTapNext = [this] { onTapNext(); };
    addChild(_win, 1);
    _win->show([this] { _win->playEarnItemAndExpAnimaton([this] { showLevelUp(); }); });
}

void DungeonDiceBattleScene::showLevelUp() {
    // The player needs time to read the counts before the next popup covers them.
    constexpr float pauseBeforeLevelUp = 0.5f, pauseBeforeRewards = 0.6f;
    const bool hasLevelledUp = _result.currPartyParamInfo.level > _result.prevPartyParamInfo.level;
    if (!hasLevelledUp)
        return scheduleOnce(this, "delay_show_rewards", pauseBeforeRewards, [this] { showBossRewards(); });

    auto show = [this] {
        auto* levelUp = make<CSPopupLevelUp>(_result.prevPartyParamInfo, _result.currPartyParamInfo);
        levelUp->onHidden = [this] { showBossRewards(); };
        openPopup(this, levelUp);
    };
    scheduleOnce(this, "delay_show_level_up", pauseBeforeLevelUp, show);
}

void DungeonDiceBattleScene::showBossRewards() {
    auto* rewards = make<CSPopupBonus>("ボス討伐特別報酬", _result.bossRewardList);
    rewards->onClose = [this] { _win->showNextButton(); };
    addChild(rewards, 2);
    rewards->show();
}

void DungeonDiceBattleScene::onTapNext() {
    const int storyId = dungeon()->getCurrDiceBattleAfterStoryId(_eventId);
    const bool hasStory = storyId > 0;
    if (!hasStory) return finish();

    dungeon()->updateLastDiceBattleToAfterStory();
    using enum StorySceneOrigin::ParamType;
    auto onStoryEnd = [] { dungeon()->updateLastDiceBattleToFinish(); };
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event, {{StoryId, storyId}, {EventId, _eventId}},
                                       SceneType::DungeonSugoroku, onStoryEnd);
    moveScene(SceneStackInfo(SceneType::Story, White));
}

// ---- A loss ----

void DungeonDiceBattleScene::lose() {
    dungeon()->updateLastDiceBattleToLose();
    _battle->showLose();
    _lose = make<CSDiceBattleLose>();
    _lose->willTapRetry = [this] { return ensureOpen(); };
    _lose->onTapGiveUp = [this] {
        _battle->showGiveUp();
        finish();
    };
    _lose->onRetry = [this] { retry(); };
    addChild(_lose, 1);
    _lose->show();
}

void DungeonDiceBattleScene::retry() {
    _battle->showRetry();
    _lose->playRetryAnimation([this] {
        _lose = nullptr;
        _battle->resetPatyHp();
        _battle->showWait();
    });
}
