#include "Csb/SugorokuScene/Recovery/BtnUseDice.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/SugorokuScene/Recovery/CSPopupSilverDice.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/scene/Scene.h"

using namespace engine;

static void tellUsed() { dispatchEvent(GameEvent::closePopupRecoverDiceCount); }

bool BtnUseDice::init() {
    using enum CSBtnGacha::BtnType;
    auto add = [this](Node* drawn, bool hasDice, auto use, auto buy, auto used) {
        auto* button = addPart<CSBtnGacha>(this, drawn);
        button->setBtnType(hasDice ? use : buy);
        button->setSalePrice(1);
        button->onTap = [=, this] {
            if (hasDice) return (this->*used)();
            dispatchEvent(GameEvent::moveShopScene);
        };
        return button;
    };
    PlayerDiceEntity dice = sugoroku()->getDice();
    _gold = add(_goldNode, dice.gold_dice_count > 0, UseGoldDie, BuyGoldDie, &BtnUseDice::useGold);
    _silver = add(_silverNode, dice.silver_dice_count > 0, UseSilverDie, BuySilverDie, &BtnUseDice::useSilver);
    if (sugoroku()->isMaxDiceCount()) _gold->disableBtn();
    return true;
}

void BtnUseDice::clearBtnEvent() {
    _gold->disableBtn();
    _silver->disableBtn();
}

void BtnUseDice::useGold() {
    auto* popup = make<CSPopupSelect>(game()->getSugorokuParam().gold_recovery_comment);
    popup->onTapYes = [] {
        sugoroku()->useGoldDice();
        tellUsed();
    };
    openPopup(this, popup);
}

void BtnUseDice::useSilver() {
    auto* popup = make<CSPopupSilverDice>();
    popup->onUsed = tellUsed;
    openPopup(this, popup);
}
