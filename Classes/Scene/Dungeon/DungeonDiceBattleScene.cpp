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

static Battle lastBattle() { return dungeon()->getLastPlayerDiceBattleInfo().value_or(Battle()); }
static Battle::State lastState() { return lastBattle().state; }

// The battle keeps its own event, though another one may have opened meanwhile. When none is open any more, this entry
// leads to the ordinary board.
static Scene* buildBattle(const SceneStackInfo&) {
    if (!events()->isLatestEventMapOpen()) return scenes()->getScene(SceneStackInfo(SceneType::Sugoroku));
    const int event = lastBattle().event_id;
    dungeon()->setDiceBattleStartInfo(event);  // a detour may have changed the party's clothes, or its level
    return make<DungeonDiceBattleScene>(event);
}

static bool canReturn() { return events()->isEventMapOpen(lastBattle().event_id); }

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
    if (lastState() == Battle::Active) _battle->showStartCutIn([this] { resume(); });
}

void DungeonDiceBattleScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    if (lastState() == Battle::Active) return;
    if (lastState() == Battle::Decided) return showResult(lastBattle().result);
    // There is nothing to fight.
    dungeon()->updateLastDiceBattleToClose();
    post(whileAlive(this, [this] { returnToFloor(); }));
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

void DungeonDiceBattleScene::resume() {
    if (dungeon()->resumeTurn())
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
    // What follows would cover the counts before they have been read.
    constexpr float pause = 0.5f, pauseWithoutLevel = 0.6f;
    if (_result.prevPartyParamInfo.level >= _result.currPartyParamInfo.level)
        return scheduleOnce(this, "delay_show_rewards", pauseWithoutLevel, [this] { showBossRewards(); });
    auto show = [this] {
        auto* levelUp = make<CSPopupLevelUp>(_result.prevPartyParamInfo, _result.currPartyParamInfo);
        levelUp->onHidden = [this] { showBossRewards(); };
        openPopup(this, levelUp);
    };
    scheduleOnce(this, "delay_show_level_up", pause, show);
}

void DungeonDiceBattleScene::showBossRewards() {
    auto* rewards = make<CSPopupBonus>("ボス討伐特別報酬", _result.bossRewardList);
    rewards->onClose = [this] { _win->showNextButton(); };
    addChild(rewards, 2);
    rewards->show();
}

void DungeonDiceBattleScene::onTapNext() {
    int story = dungeon()->getCurrDiceBattleAfterStoryId(_eventId);
    if (story < 1) return finish();
    dungeon()->updateLastDiceBattleToAfterStory();
    using enum StorySceneOrigin::ParamType;
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Event, {{StoryId, story}, {EventId, _eventId}},
                                       SceneType::DungeonSugoroku, [] { dungeon()->updateLastDiceBattleToFinish(); });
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
