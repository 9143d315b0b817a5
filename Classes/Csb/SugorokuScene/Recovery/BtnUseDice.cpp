#include "Csb/SugorokuScene/Recovery/BtnUseDice.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/SugorokuScene/Recovery/CSPopupSilverDice.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/scene/Scene.h"

using namespace engine;

static void onDiceUsed() { dispatchEvent(GameEvent::closePopupRecoverDiceCount); }
static void openShop() { dispatchEvent(GameEvent::moveShopScene); }

bool BtnUseDice::init() {
    using enum CSBtnGacha::BtnType;
    const PlayerDiceEntity dice = sugoroku()->getDice();
    if (dice.gold_dice_count > 0)
        _gold = addBtn(_goldNode, UseGoldDie, [this] { useGold(); });
    else
        _gold = addBtn(_goldNode, BuyGoldDie, openShop);
    if (dice.silver_dice_count > 0)
        _silver = addBtn(_silverNode, UseSilverDie, [this] { useSilver(); });
    else
        _silver = addBtn(_silverNode, BuySilverDie, openShop);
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
        const bool isUsed = sugoroku()->useGoldDice();
        if (isUsed) onDiceUsed();
    };
    openPopup(this, popup);
}

void BtnUseDice::useSilver() {
    auto* popup = make<CSPopupSilverDice>();
    popup->onUsed = onDiceUsed;
    openPopup(this, popup);
}
