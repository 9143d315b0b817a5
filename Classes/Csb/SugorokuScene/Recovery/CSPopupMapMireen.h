#pragma once
#include "DataModel/Board/CharaAnimEntity.h"
#include "Module/UI/BasePopup.h"
#include "Service/Game/AdService.h"
#include "Service/Server/CoinAnswers.h"
#include <optional>

class BtnUseDice;
class CSBtnGacha;

// The popup in which a character offers new dice, or tickets for the casino, when they have run out: for watching a
// video, or for a price. After the player has received them, the popup says so, and can only be closed.
class CSPopupMapMireen : public BasePopup {
public:
    using Kind = AdService::VideoRewardType;  // dice or tickets

    CSPopupMapMireen(Kind kind, StageId stage);
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onFailedVideo;  // no video is available; the owner may show an ad instead
    void updateCharaRecoverUI();          // call after the player has got the reward

protected:
    void addBtnEvent() override;

private:
    // Whether a video is offered. The table chara_anim has a row for each state, in this order.
    enum State { Offer, NoneLeft, Done, Later };

    bool isForDice() const { return _kind == Kind::DiceRecovery; }
    State getVideoState() const;
    void updateEverySecond();
    void showState(State state);
    void showChara(const CharaAnimEntity& row);
    void updateDiceCount();
    void updateTicketPrice();
    void buyTickets();

    Kind _kind;
    StageId _stage;
    std::optional<State> _state;
    engine::Node *_window = nullptr, *_chara = nullptr;
    BtnUseDice* _dice = nullptr;
    CSBtnGacha* _tickets = nullptr;
    int _videoTries = 0;
};
