#include "Csb/SugorokuScene/Recovery/CSPopupDiceRecoveryByItem.h"
#include "Csb/SugorokuScene/Recovery/BtnUseDice.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupDiceRecoveryByItem::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    _buttons = make<BtnUseDice>(need(window, "node_btn_gacha_1"), need(window, "node_btn_gacha_2"));
    addChild(_buttons);
    need<Sprite>(window, "line_2/img")->setPicture("item_Dice_Ss.png");  // a silver die
    const PlayerDiceEntity dice = sugoroku()->getDice();
    auto* goldCount = need<Text>(window, "line_1/Text_02");
    auto* silverCount = need<Text>(window, "line_2/Text_02");
    goldCount->setText("×" + std::to_string(dice.gold_dice_count));
    silverCount->setText("×" + std::to_string(dice.silver_dice_count));
    return true;
}

void CSPopupDiceRecoveryByItem::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::closePopupRecoverDiceCount, [this] {
        _buttons->clearBtnEvent();
        hide();
    });
}

void CSPopupDiceRecoveryByItem::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
