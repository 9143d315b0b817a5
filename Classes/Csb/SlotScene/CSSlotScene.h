#pragma once
#include "Csb/SlotScene/CSSlotBody.h"
#include "Csb/SlotScene/SlotPopups.h"

class CoinEffect;
class OutlineRealChara;

// The slot machine with all around it: the host, who takes part in the game, the rain of coins, the lights of a fever,
// and what the player is offered when the games run out.
class CSSlotScene : public BaseCsb {
public:
    CSSlotScene() : BaseCsb("slot_scene.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

    std::function<void()> onTapReturn, onTapCamera, onTapUltraFever, onTooFewTickets;
    CSSlotBody* getSlotBody() const { return _body; }
    void updateCurrTicketCount();
    void startUltraFever();

private:
    using Result = SlotLotteryService::Result;

    void addBtnEvent();
    void initHost();
    void playCharaAnim(Result result);
    void onShowSlotResult(Result result);
    void startFever(SlotLotteryService::FeverType type);
    void finishFever();
    void setFeverLights(bool on);
    void showSlotInterstitialAdIfPossible();
    void showPopupSlotPromo();
    void updateUltraFeverBtn();

    CSSlotBody* _body = nullptr;
    OutlineRealChara* _host = nullptr;
    CoinEffect* _coins = nullptr;
    CSSlotCoinText* _won = nullptr;
    CSPopupSlotPromotion* _promotion = nullptr;  // while it is open
};
