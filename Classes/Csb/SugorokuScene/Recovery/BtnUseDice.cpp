#include "Csb/SugorokuScene/Recovery/BtnUseDice.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/SugorokuScene/Recovery/CSPopupSilverDice.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/scene/Scene.h"

using namespace engine;

static void tellUsed() { dispatchEvent(GameEvent::closePopupRecoverDiceCount); }
static void goToShop() { dispatchEvent(GameEvent::moveShopScene); }

bool BtnUseDice::init() {
    using enum CSBtnGacha::BtnType;
    const PlayerDiceEntity dice = sugoroku()->getDice();
    _gold = dice.gold_dice_count > 0 ? addBtn(_goldNode, UseGoldDie, [this] { useGold(); })
                                     : addBtn(_goldNode, BuyGoldDie, goToShop);
    _silver = dice.silver_dice_count > 0 ? addBtn(_silverNode, UseSilverDie, [this] { useSilver(); })
                                         : addBtn(_silverNode, BuySilverDie, goToShop);
    if (sugoroku()->isMaxDiceCount()) _gold->disableBtn();
    return true;
}

CSBtnGacha* BtnUseDice::addBtn(Node* drawn, CSBtnGacha::BtnType type, std::function<void()> onTap) {
    auto* button = addPart<CSBtnGacha>(this, drawn);
    button->setBtnType(type);
    button->setSalePrice(1);
    button->onTap = std::move(onTap);
    return button;
}

void BtnUseDice::clearBtnEvent() {
    _gold->disableBtn();
    _silver->disableBtn();
}

void BtnUseDice::useGold() {
    auto* popup = make<CSPopupSelect>(game()->getSugorokuParam().gold_recovery_comment);
    popup->onTapYes = [] {
        if (sugoroku()->useGoldDice()) tellUsed();
    };
    openPopup(this, popup);
}

void BtnUseDice::useSilver() {
    auto* popup = make<CSPopupSilverDice>();
    popup->onUsed = tellUsed;
    openPopup(this, popup);
}
