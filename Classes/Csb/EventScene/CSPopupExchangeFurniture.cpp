#include "Csb/EventScene/CSPopupExchangeFurniture.h"
#include "Csb/Common/Game/CSIconRarity.h"
#include "Element/Room/RMGimmick.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Room/RoomService.h"

using namespace engine;

// Offers a doll in two sizes, each with its own price in doll tickets.
bool CSPopupExchangeFurniture::init() {
    ExchangePopup::init();
    addPart<CSIconRarity>(this, need(window(), "node_icon_rarity"))->setRarity(_offer.rarity);
    showDoll("clipping/gimmick_IMG", _offer.furnitureL);
    showDoll("clipping/gimmick_IMG2", _offer.furnitureS);
    _buyLargeButton = addExchangeButton("node_btn_Description", _offer.furniture_L_ticket,
                                        [this] { events()->dolls.buyDoll(_offer, DollExchange::DollSize::Large); });
    _buySmallButton = addExchangeButton("node_btn_Description2", _offer.furniture_S_ticket,
                                        [this] { events()->dolls.buyDoll(_offer, DollExchange::DollSize::Small); });
    _buyLargeButton->setExchangeBtnImage(CSBtnDescription::BtnExchangeType::Large);
    _buySmallButton->setExchangeBtnImage(CSBtnDescription::BtnExchangeType::Small);
    updateButtons();
    return true;
}

void CSPopupExchangeFurniture::showDoll(const std::string& nodeName, const MakeOverItemDTO& doll) {
    auto* preview = make<RMGimmick>(doll.furniture.csb_name, /*isSample=*/true);
    preview->setAnchor({0.5f, 0});
    need(window(), nodeName)->addChild(preview);
}

void CSPopupExchangeFurniture::updateButtons() {
    using enum CSBtnDescription::BtnExchangeType;
    _buyLargeButton->setExchangeCount(rooms()->getTotalCount(_offer.furnitureL));
    _buySmallButton->setExchangeCount(rooms()->getTotalCount(_offer.furnitureS));
    if (!canPay(_offer.furniture_L_ticket)) _buyLargeButton->setLockBtn(Large);
    if (!canPay(_offer.furniture_S_ticket)) _buySmallButton->setLockBtn(Small);
}
