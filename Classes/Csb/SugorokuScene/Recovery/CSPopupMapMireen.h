#pragma once
#include "DataModel/Board/CharaAnimEntity.h"
#include "Module/UI/BasePopup.h"
#include "Service/Game/AdService.h"
#include "Service/Server/CoinAnswers.h"
#include <optional>

class BtnUseDice;
class CSBtnGacha;

// The popup that opens when the player has run out of dice, or of tickets for the casino. A character offers more for
// watching a video or for a price. When the player has received the dice or tickets, the popup says so, and can only be
// closed.
class CSPopupMapMireen : public BasePopup {
public:
    using Kind = AdService::VideoRewardType;  // dice or tickets

    CSPopupMapMireen(Kind kind, StageId stage);  // `stage`: the screen on which the popup opens
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onFailedVideo;  // no video is available; the owner may then show an ad
    void updateCharaRecoverUI();          // call this when the player has received the dice or tickets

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
    int _videoTaps = 0;                       // taps on the button for a video
};
