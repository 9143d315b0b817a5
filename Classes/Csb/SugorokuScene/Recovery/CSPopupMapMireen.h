#pragma once
#include "DataModel/Board/CharaAnimEntity.h"
#include "Module/UI/BasePopup.h"
#include "Service/Game/AdService.h"
#include "Service/Server/ServerService.h"

class BtnUseDice;
class CSBtnGacha;

// A traveller offers help when the dice have run out, or the tickets in the casino: a video, or what the player can pay
// with. Afterwards she says so, and all that is left to do is to close the popup.
class CSPopupMapMireen : public BasePopup {
public:
    using Kind = AdService::VideoRewardType;  // dice or tickets

    CSPopupMapMireen(Kind kind, ServerService::StageId stage);
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onFailedVideo;  // no video can be had; something else may take its place
    void updateCharaRecoverUI();          // the player has got what was offered

protected:
    void addBtnEvent() override;

private:
    enum State { Offer, NoneLeft, Done, Later };  // as the rows of chara_anim follow each other

    bool isForDice() const { return _kind == Kind::DiceRecovery; }
    void showState(State state);
    void updateDiceCount();
    void updateTicketPrice();
    void buyTickets();

    Kind _kind;
    ServerService::StageId _stage;
    engine::Node *_window = nullptr, *_chara = nullptr;
    BtnUseDice* _dice = nullptr;
    CSBtnGacha* _tickets = nullptr;
    int _videoTries = 0;
};
