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
    using Kind = AdService::VideoRewardType;  // what the popup offers: dice or tickets

    CSPopupMapMireen(Kind kind, StageId stage);  // `stage`: the screen on which the popup opens
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onFailedVideo;  // called when no video is available; the owner may then show an ad
    void updateCharaRecoverUI();          // makes the character say that the player has received the dice or tickets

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
    void playVideo();             // plays a video, which brings dice or tickets
    void addDiceButtons();        // adds the buttons that use gold and silver dice
    void addTicketButton();       // adds the button that sells tickets
    void requestCoinCount();      // asks the server how many coins the player has
    State getVideoState() const;  // returns Offer if a video can be watched now
    void onSecondPassed();        // updates the offer, or closes the popup when no dice are missing
    void showState(State state);  // updates the character, what the character says, and the button for a video
    void endOffer();              // says that the player has received the dice or tickets, and locks the buttons
    void showChara(const CharaAnimEntity& row);  // shows the character who makes the offer
    void updateDiceCount();                      // shows how many gold and silver dice are left
    void updateTicketPrice();                    // shows how many coins the tickets cost
    void openTicketPurchasePopup();              // lets the player buy tickets for coins

    Kind _kind;
    StageId _stage;
    std::optional<State> _state;
    engine::Node *_window = nullptr, *_chara = nullptr;
    BtnUseDice* _useDiceButtons = nullptr;    // null in the popup for tickets
    CSBtnGacha* _buyTicketsButton = nullptr;  // null in the popup for dice
    int _videoTaps = 0;                       // how often the player has tapped the button for a video
};
