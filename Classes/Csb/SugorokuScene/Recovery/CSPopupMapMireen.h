#pragma once
#include "DataModel/Board/CharaAnimEntity.h"
#include "Module/UI/BasePopup.h"
#include "Service/Game/AdService.h"
#include "Service/Server/CoinAnswers.h"
#include <optional>

class BtnUseDice;
class CSBtnGacha;

// For a player without dice, or without tickets for the casino: a character offers more for watching a video, or for a
// price.
class CSPopupMapMireen : public BasePopup {
public:
    using Kind = AdService::VideoRewardType;  // dice or tickets

    CSPopupMapMireen(Kind kind, StageId stage);  // `stage`: the screen on which the popup opens
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onFailedVideo;  // there is no video; the owner may show an ad instead
    void updateCharaRecoverUI();          // call this when the player has received what the popup offers

protected:
    void addBtnEvent() override;

private:
    // What the character says. The table chara_anim has a row for each state, in this order.
    enum State {
        Offer,     // a video can be watched
        NoneLeft,  // the day's videos for dice have all been watched
        Done,      // the player has received the dice or tickets
        Later,     // the casino's next video is not available yet
    };

    bool isForDice() const { return _kind == Kind::DiceRecovery; }
    void playVideo();
    void addDiceButtons();
    void addTicketButton();
    void requestCoinCount();
    State getVideoState() const;
    void onSecondPassed();
    void showState(State state);
    void endOffer();
    void showChara(const CharaAnimEntity& row);
    void updateDiceCount();
    void updateTicketPrice();
    void openTicketPurchasePopup();

    Kind _kind;
    StageId _stage;
    std::optional<State> _state;
    engine::Node *_window = nullptr, *_chara = nullptr;
    BtnUseDice* _useDiceButtons = nullptr;    // null in the popup for tickets
    CSBtnGacha* _buyTicketsButton = nullptr;  // null in the popup for dice
    int _videoTaps = 0;
};
