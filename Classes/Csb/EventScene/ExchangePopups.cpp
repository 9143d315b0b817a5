#include "Csb/EventScene/ExchangePopups.h"
#include "Csb/Common/CSPopupSelect.h"
#include "Csb/Common/SmallParts.h"
#include "DataModel/EventWordParamEntity.h"
#include "DataModel/Rows.h"
#include "Element/Room/RMGimmickSample.h"
#include "Element/Sugoroku/SGChara.h"
#include "Service/EventService.h"
#include "Service/RoomService.h"
#include "engine/ui/Text.h"

using namespace engine;

static EventService* events() { return GameManager::getInstance()->getEventSvc(); }

// The parts that both have in common: what is sold, the buttons with their prices, and the question before the sale.

static void describe(Node* window, const EventExchangeItemEntity& offer) {
    need<Text>(window, "Text_01")->setText(offer.furniture_title);
    need<Text>(window, "Text_02")->setText(offer.furniture_desc);
}

static CSBtnDescription* addButton(BasePopup* popup, const char* node, int eventId, int price) {
    auto* button = addPart<CSBtnDescription>(popup, need(popup->getCsb(), std::string("Goal_popup_BG/") + node),
                                             CSBtnDescription::Type::Exchange);
    button->setExchangeTicket(events()->getEventInfo(eventId).exchange_ticket_line_image);
    button->setNeedTicketCount(price);
    button->show();
    return button;
}

static void askBeforeSale(BasePopup* popup, std::function<void()> sell) {
    if (popup->child("exchange_question")) return;
    auto* question =
        make<CSPopupSelect>(rowById<EventWordParamEntity>(1).value_or(EventWordParamEntity()).doll_exchange_confirm);
    question->onTapYes = std::move(sell);
    popup->addChild(question, topmost, "exchange_question");
    question->show();
}

static bool canPay(const EventExchangeItemEntity& offer, int price) {
    return events()->getPlayerEventInfo(offer.event_id).doll_ticket_count >= price;
}

// ---- Clothes ----

bool CSPopupExchangeClothes::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    describe(window, _offer);
    auto* wearer = make<SGChara>(CharaType(_offer.clothes.chara_id - 1), _offer.clothes.id);
    wearer->hideShadow();
    wearer->setScale(0.7f);
    need(window, "clipping/node_chara")->addChild(wearer);
    _button = ::addButton(this, "node_btn_Description2", _offer.event_id, _offer.furniture_L_ticket);
    _button->setExchangeBtnImage(CSBtnDescription::BtnExchangeType::Large);
    _button->setVisibleCount(false);
    _button->onTap = [this] {
        askBeforeSale(this, [this] {
            events()->exchangeClothes(_offer);
            update();
        });
    };
    update();
    return true;
}

void CSPopupExchangeClothes::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}

void CSPopupExchangeClothes::update() {
    bool isOwned = GameManager::getInstance()->_playerClothesMap.has(_offer.clothes.id);
    need(getCsb(), "Goal_popup_BG/owned")->setVisible(isOwned);
    if (isOwned)
        _button->hide();
    else if (!canPay(_offer, _offer.furniture_L_ticket))
        _button->setLockBtn(CSBtnDescription::BtnExchangeType::Large);
}

// ---- Dolls ----

bool CSPopupExchangeFurniture::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    describe(window, _offer);
    addPart<CSIconRarity>(this, need(window, "node_icon_rarity"))->setRarity(_offer.rarity);
    _large = ::addButton(this, "node_btn_Description", _offer.event_id, _offer.furniture_L_ticket);
    _small = ::addButton(this, "node_btn_Description2", _offer.event_id, _offer.furniture_S_ticket);
    _large->setExchangeBtnImage(CSBtnDescription::BtnExchangeType::Large);
    _small->setExchangeBtnImage(CSBtnDescription::BtnExchangeType::Small);
    for (auto [button, size, doll, place] :
         {std::tuple{_large, EventService::DollSize::Large, &_offer.furnitureL, "clipping/gimmick_IMG"},
          {_small, EventService::DollSize::Small, &_offer.furnitureS, "clipping/gimmick_IMG2"}}) {
        Node* area = need(window, place);
        area->addChild(make<RMGimmickSample>(doll->furniture, area->size(), RMGimmickSample::Gravity::Bottom));
        button->onTap = [this, size = size] {
            askBeforeSale(this, [this, size] {
                events()->exchangeDoll(_offer, size);
                update();
            });
        };
    }
    update();
    return true;
}

void CSPopupExchangeFurniture::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
}

void CSPopupExchangeFurniture::update() {
    using enum CSBtnDescription::BtnExchangeType;
    RoomService* rooms = GameManager::getInstance()->getRoomSvc();
    _large->setExchangeCount(rooms->getTotalCount(_offer.furnitureL));
    _small->setExchangeCount(rooms->getTotalCount(_offer.furnitureS));
    if (!canPay(_offer, _offer.furniture_L_ticket)) _large->setLockBtn(Large);
    if (!canPay(_offer, _offer.furniture_S_ticket)) _small->setLockBtn(Small);
}
