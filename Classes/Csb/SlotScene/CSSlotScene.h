#pragma once
#include "Csb/SlotScene/CSSlotBody.h"
#include "Module/UI/SimpleCsb.h"

class CSBtnCamera;
class CSBtnReturn;
class CSBtnUltraFever;
class CSPopupSlotPromotion;
class CoinEffect;
class OutlineRealChara;

// The view of the slot machine: the machine itself, the host, who reacts to the results, a rain of coins after a win,
// the lights of a fever, and the popup that sells more games.
class CSSlotScene : public BaseCsb {
public:
    CSSlotScene() : BaseCsb("slot_scene.csb") {}
    bool init() override;
    void onExit() override;
    void show();  // lets the machine and then the buttons appear
    void hide();  // makes the machine and the buttons disappear

    // Called for the buttons "back", "camera" and "ultra fever".
    std::function<void()> onTapReturn, onTapCamera, onTapUltraFever;
    std::function<void()> onTooFewTickets;             // called when the player cannot pay for more games
    std::function<void()> onAdIsDue;                   // called after a game if an ad is to be shown now
    CSSlotBody* getSlotBody() const { return _body; }  // returns the slot machine
    void startUltraFever();                            // spends a ticket, and starts an ultra fever
    void addDebugBtn();                                // adds the developer's controls

private:
    using Result = SlotLotteryService::Result;

    void initMachine();                 // adds the slot machine
    void initButtons();                 // adds the buttons around the machine
    void initHost();                    // adds the character who reacts to the results
    void updateUltraFeverBtn();         // unlocks the button for an ultra fever only between games
    void playCharaAnim(Result result);  // lets the host react to a result
    void onShowSlotResult(Result result, ReelStop lastStop);  // called when all reels have stopped
    void showFever(SlotLotteryService::FeverType type);       // starts a fever's lights, title and music
    void finishFever();                                       // ends a fever's lights and music
    void setFeverLights(bool isOn);                           // true: makes the hall dark, with coloured beams
    void onOutOfGames();                                      // offers more games, or says that the casino has closed
    void showPopupSlotPromo();                                // lets the host offer more games
    void onCannotBuyGames();                                  // called if tickets are lacking or the casino has closed
    void showClosingBalloon();                                // lets the host say that the casino has closed

    engine::Node* _stage = nullptr;
    CSSlotBody* _body = nullptr;
    SimpleCsb *_hostFrame = nullptr, *_darkness = nullptr;
    OutlineRealChara* _host = nullptr;
    CoinEffect* _coins = nullptr;
    CSBtnReturn* _returnButton = nullptr;
    CSBtnCamera* _cameraButton = nullptr;
    CSBtnUltraFever* _ultraFeverButton = nullptr;
    CSPopupSlotPromotion* _promotion = nullptr;  // the popup that offers more games; null while it is closed
};
