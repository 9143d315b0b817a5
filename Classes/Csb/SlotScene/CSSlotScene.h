#pragma once
#include "Csb/SlotScene/CSSlotBody.h"
#include "Module/UI/SimpleCsb.h"

class CSBtnCamera;
class CSBtnReturn;
class CSBtnUltraFever;
class CSPopupSlotPromotion;
class CoinEffect;
class OutlineRealChara;

// The slot machine, the host, who reacts to the results, a rain of coins after a win, the lights of a fever, and the
// popup that sells more games.
class CSSlotScene : public BaseCsb {
public:
    CSSlotScene() : BaseCsb("slot_scene.csb") {}
    bool init() override;
    void onExit() override;
    void show();
    void hide();

    std::function<void()> onTapReturn, onTapCamera, onTapUltraFever;
    std::function<void()> onTooFewTickets;  // for more games
    std::function<void()> onAdIsDue;
    CSSlotBody* getSlotBody() const { return _body; }
    void startUltraFever();  // spends a ticket
    void addDebugBtn();

private:
    using Result = SlotLotteryService::Result;

    void initMachine();
    void initButtons();
    void initHost();
    void updateUltraFeverBtn();
    void playCharaAnim(Result result);
    void onShowSlotResult(Result result, ReelStop lastStop);
    void showFever(SlotLotteryService::FeverType type);
    void finishFever();
    void setFeverLights(bool isOn);
    void onOutOfGames();
    void showPopupSlotPromo();
    void onCannotBuyGames();
    void showClosingBalloon();

    engine::Node* _stage = nullptr;
    CSSlotBody* _body = nullptr;
    SimpleCsb *_hostFrame = nullptr, *_darkness = nullptr;
    OutlineRealChara* _host = nullptr;
    CoinEffect* _coins = nullptr;
    CSBtnReturn* _returnButton = nullptr;
    CSBtnCamera* _cameraButton = nullptr;
    CSBtnUltraFever* _ultraFeverButton = nullptr;
    CSPopupSlotPromotion* _promotion = nullptr;  // null while it is closed
};
