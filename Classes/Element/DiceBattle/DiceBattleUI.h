#pragma once
#include "Csb/DiceBattle/CSDiceBattle.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Element/DiceBattle/DiceBattleDice.h"

// Leads the player through a battle: waits for a tap, has the dice thrown, and plays the turn that follows from them.
class DiceBattleUI : public engine::Node {
public:
    bool init() override;  // uses the battle that DiceBattleService holds
    void onEnterTransitionDidFinish() override;

    std::function<bool()> willDecideDice;  // returning false cancels the throw
    std::function<DiceBattleTurnInfoDTO(const std::vector<int>& faces)> onDecideDice;  // decides the turn
    std::function<void()> onTurnEnd;

    void showStartCutIn(std::function<void()> shown);
    void showWait();
    void resumeTurn(const DiceBattleTurnInfoDTO& turn);  // plays a turn that was decided before a restart
    void showWin();
    void showLose();
    void showRetry();
    void resetPatyHp() { _stage->resetPartyHp(); }
    void showGiveUp() { _stage->playPartyVoice(PartyVoiceType::GiveUp); }

private:
    void onTapAttack();
    void onTapDoubleDice();
    void askForDoubleDice();
    void sellDoubleDice(const ShopItemDTO& offer);
    void updateButtons();  // and lets the player tap them again
    DiceBattleDice* makeDice(int count);
    void removeDice();
    void playSteps(std::vector<DiceBattleTurnSeqDTO> steps);
    void updateDoubleDice();
    void showResult(const char* sound, RealCharaActionType boss, PartyVoiceType voice);

    CSDiceBattle* _stage = nullptr;
    DiceBattleDice* _dice = nullptr;  // during a throw
    DiceBattleTurnInfoDTO _turn;      // that follows from the last throw
    bool _usesDoubleDice = false;
};
