#pragma once
#include "Csb/DiceBattle/CSDiceBattle.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Element/DiceBattle/DiceBattleDice.h"

// The player's side of a battle: the attack button, the dice, and the turn that results from them.
class DiceBattleUI : public engine::Node {
public:
    bool init() override;  // needs the battle that DiceBattleService has prepared
    void onEnterTransitionDidFinish() override;

    // leaveIfEventClosed() and decideTurn() must be set. The first is called before each throw, and returns true if it
    // leaves the battle.
    std::function<bool()> leaveIfEventClosed;
    std::function<DiceBattleTurnInfoDTO(const std::vector<int>& faces)> decideTurn;
    std::function<void()> onTurnEnd;

    void showStartCutIn(std::function<void()> shown);
    void showWait();                                     // until the player attacks
    void resumeTurn(const DiceBattleTurnInfoDTO& turn);  // a turn from before a restart of the game
    void showWin();
    void showLose();
    void showRetry();
    void resetPatyHp() { _stage->resetPartyHp(); }
    void showGiveUp() { _stage->playPartyVoice(PartyVoiceType::GiveUp); }

private:
    void onTapAttack();
    void onTapDoubleDice();
    void askForDoubleDice();
    void openDoubleDiceSale(const ShopItemDTO& offer);
    void enableButtons();
    void playTurnAfterThrow();
    void createDice(int count);
    void removeDice();
    void playSteps(std::vector<DiceBattleTurnSeqDTO> steps);
    void onStepEnded(const std::vector<DiceBattleTurnSeqDTO>& remainingSteps);
    void updateDoubleDiceCount();
    void showResult(const char* sound, RealCharaActionType bossAction, PartyVoiceType voice);

    CSDiceBattle* _stage = nullptr;
    DiceBattleDice* _dice = nullptr;  // null between throws
    DiceBattleTurnInfoDTO _turn;
    bool _usesDoubleDice = false;  // for the next throw; uses up an item
};
