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

// Gold and silver dice bring back ordinary dice that the player has used. If the player has none of a kind, its button
// leads to the shop instead.
bool BtnUseDice::init() {
    using enum CSBtnGacha::BtnType;
    const PlayerDiceEntity dice = sugoroku()->getDice();
    const bool hasGold = dice.gold_dice_count > 0, hasSilver = dice.silver_dice_count > 0;
    if (hasGold)
        _goldButton = addDiceButton(_goldNode, UseGoldDie, [this] { askToUseGoldDie(); });
    else
        _goldButton = addDiceButton(_goldNode, BuyGoldDie, openShop);
    if (hasSilver)
        _silverButton = addDiceButton(_silverNode, UseSilverDie, [this] { openSilverDicePopup(); });
    else
        _silverButton = addDiceButton(_silverNode, BuySilverDie, openShop);
    // A gold die recovers all ordinary dice, and so is of no use while none is missing.
    if (sugoroku()->isMaxDiceCount()) _goldButton->disableBtn();
    return true;
}

// Makes a button that uses a gold or silver die or, if the player has none, leads to the shop.
CSBtnGacha* BtnUseDice::addDiceButton(Node* layoutNode, CSBtnGacha::BtnType type, std::function<void()> onTap) {
    constexpr int oneDie = 1;
    auto* button = addPart<CSBtnGacha>(this, layoutNode);  // for all that has a price, not only for gachas
    button->setBtnType(type);
    button->setSalePrice(oneDie);
    button->onTap = std::move(onTap);
    return button;
}

void BtnUseDice::clearBtnEvent() {
    _goldButton->disableBtn();
    _silverButton->disableBtn();
}

void BtnUseDice::askToUseGoldDie() {
    auto* popup = make<CSPopupSelect>(game()->getSugorokuParam().gold_recovery_comment);
    popup->onTapYes = [] {
        const bool isUsed = sugoroku()->useGoldDice();
        if (isUsed) onDiceUsed();
    };
    openPopup(this, popup);
}

void BtnUseDice::openSilverDicePopup() {
    auto* popup = make<CSPopupSilverDice>();
    popup->onUsed = onDiceUsed;
    openPopup(this, popup);
}
