#include "Csb/SugorokuScene/Recovery/CSPopupDiceRecoveryByItem.h"
#include "Csb/SugorokuScene/Recovery/BtnUseDice.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

// Offers a player without dice to use gold or silver ones, which bring back ordinary dice. Shows how many of them there
// are: gold dice in the first line, silver ones in the second.
bool CSPopupDiceRecoveryByItem::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    _buttons = make<BtnUseDice>(need(window, "node_btn_gacha_1"), need(window, "node_btn_gacha_2"));
    addChild(_buttons);
    // In the layout, the first line has the picture of a gold die already.
    need<Sprite>(window, "line_2/img")->setPicture("item_Dice_Ss.png");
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
