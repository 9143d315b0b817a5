#pragma once
#include "Csb/SlotScene/CSSlotBody.h"
#include "Module/UI/SimpleCsb.h"

class CSBtnCamera;
class CSBtnReturn;
class CSBtnUltraFever;
class CSPopupSlotPromotion;
class CoinEffect;
class OutlineRealChara;

// What the scene of the slot machine shows: the machine, the host, who reacts to the results, a rain of coins after a
// win, the lights of a fever, and the popup that sells more games.
class CSSlotScene : public BaseCsb {
public:
    CSSlotScene() : BaseCsb("slot_scene.csb") {}
    bool init() override;
    void onExit() override;
    void show();
    void hide();

    std::function<void()> onTapReturn, onTapCamera, onTapUltraFever, onTooFewTickets, onAdIsDue;
    CSSlotBody* getSlotBody() const { return _body; }
    void startUltraFever();  // also spends a ticket for it
    void addDebugBtn();

private:
    using Result = SlotLotteryService::Result;

    void initButtons();
    void initHost();
    void updateUltraFeverBtn();
    void playCharaAnim(Result result);
    void onShowSlotResult(Result result, ReelStop end);
    void showFever(SlotLotteryService::FeverType type);
    void finishFever();
    void setFeverLights(bool on);
    void onOutOfGames();
    void showPopupSlotPromo();
    void onPromotionRefused();
    void showClosingBalloon();

    engine::Node* _stage = nullptr;
    CSSlotBody* _body = nullptr;
    SimpleCsb *_hostFrame = nullptr, *_dark = nullptr;
    OutlineRealChara* _host = nullptr;
    CoinEffect* _coins = nullptr;
    CSBtnReturn* _return = nullptr;
    CSBtnCamera* _camera = nullptr;
    CSBtnUltraFever* _ultraFever = nullptr;
    CSPopupSlotPromotion* _promotion = nullptr;  // null unless it is open
};
