#include "Csb/EventScene/CSPopupExchangeClothes.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"

using namespace engine;

static constexpr const char *forSale = "01", *owned = "10";

// Offers clothes for doll tickets, and shows them on the character who can wear them.
bool CSPopupExchangeClothes::init() {
    ExchangePopup::init();
    auto* wearer = make<SGChara>(charaOf(_offer.clothes.chara_id), _offer.clothes.id);
    wearer->hideShadow();
    wearer->setScale(0.7f);
    need(window(), "clipping/node_chara")->addChild(wearer);
    const int price = _offer.furniture_L_ticket;  // this column holds the price of clothes, too
    _buyButton = addExchangeButton("node_btn_Description2", price, [this] { events()->dolls.buyClothes(_offer); });
    _buyButton->gotoStartFrameAndPause(forSale);
    _buyButton->setExchangeBtnImage(CSBtnDescription::BtnExchangeType::Buy);
    _buyButton->setVisibleCount(false);  // hides how many the player owns, as clothes are sold only once
    updateButtons();                     // locks the button if the player owns the clothes or cannot pay
    return true;
}

void CSPopupExchangeClothes::updateButtons() {
    const bool isOwned = game()->_playerClothesMap.has(_offer.clothes.id);
    const bool canBuy = !isOwned && canPay(_offer.furniture_L_ticket);
    if (isOwned) _buyButton->gotoStartFrameAndPause(owned);
    if (!canBuy) _buyButton->setLockBtn(CSBtnDescription::BtnExchangeType::Buy);
}
