#include "Csb/EventScene/CSPopupExchangeClothes.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "Element/Sugoroku/SGChara.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"

using namespace engine;

bool CSPopupExchangeClothes::init() {
    ExchangePopup::init();
    auto* wearer = make<SGChara>(charaOf(_offer.clothes.chara_id), _offer.clothes.id);
    wearer->hideShadow();
    wearer->setScale(0.7f);
    need(window(), "clipping/node_chara")->addChild(wearer);
    _button = addExchangeButton("node_btn_Description2", _offer.furniture_L_ticket,
                                [this] { events()->dolls.exchangeClothes(_offer); });
    _button->gotoStartFrameAndPause("01");
    _button->setExchangeBtnImage(CSBtnDescription::BtnExchangeType::Buy);
    _button->setVisibleCount(false);
    updateButtons();
    return true;
}

void CSPopupExchangeClothes::updateButtons() {
    bool isOwned = game()->_playerClothesMap.has(_offer.clothes.id);
    if (isOwned) _button->gotoStartFrameAndPause("10");
    if (isOwned || !canPay(_offer.furniture_L_ticket)) _button->setLockBtn(CSBtnDescription::BtnExchangeType::Buy);
}
