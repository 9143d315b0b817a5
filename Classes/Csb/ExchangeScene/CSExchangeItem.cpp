#include "Csb/ExchangeScene/CSExchangeItem.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Csb/ExchangeScene/CSExchangeItemDate.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Shop/Goods.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// One of the things that the player can buy in the exchange, for medals from the casino.
bool CSExchangeItem::init() {
    BaseCsb::init();
    const CasinoExchangeItemEntity& item = _offer.exchangeItem;
    addPicture();
    auto* name = need<Text>(getCsb(), "Text_01");
    auto* price = need<Text>(getCsb(), "ClearingHouse_BGtext/Text_03");
    name->setText(_offer.itemName);
    price->setText(PWUtils::StringUtil::commaFormat(item.price));
    const bool hasEnd = !item.unlock_e_date.empty() && !item.unlock_e_time.empty();
    if (hasEnd) addEndDate();
    addButton("//btn_ClearingHouse_01", [this] { dispatchEvent(GameEvent::showPopupExchange, _offer); });
    updateUI();  // locks the button if the player cannot buy the item now
    return true;
}

// Shows what the player can buy here: a story, something for the rooms, clothes, or a number of tickets or the like.
void CSExchangeItem::addPicture() {
    const CasinoExchangeItemEntity& goods = _offer.exchangeItem;
    _panel = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    if (goods.item_type == GoodsCode::story)
        _panel->initUIOfStoryPanel(goods.story_image);
    else
        // Of the last three arguments, only the one that fits the type is used. `_offer` can be passed as the room
        // item, as its class is derived from MakeOverItemDTO.
        _panel->initUIByType(goods.item_type, /*count=*/goods.param, /*item=*/_offer, _offer.clothes);
    const bool isRoomItem = Goods::of(goods.item_type).roomItem.has_value();
    if (isRoomItem)  // a tap on the picture shows the item in detail
        _panel->onSelect = [](const MakeOverItemDTO& tapped) { dispatchEvent(GameEvent::showPopupItem, tapped); };
}

void CSExchangeItem::addEndDate() {
    using enum CSExchangeItemDate::Type;
    const CasinoExchangeItemEntity& item = _offer.exchangeItem;
    // If the player can buy the item several times, the label says that the offer begins anew on this date.
    const bool isSoldOnce = item.available_count == 1;
    const auto type = isSoldOnce ? Deadline : Reset;
    const std::string end = PWUtils::MasterUtil::formatDate(item.unlock_e_date) + " " + item.unlock_e_time;
    auto* label = make<CSExchangeItemDate>(type, end);
    constexpr int behindOffer = -1;
    addChild(label, behindOffer);
    const float labelHeight = label->getSize().height;
    getCsb()->setY(labelHeight);  // moves the offer up, to make room for the label below
    setSize({size().width, size().height + labelHeight});
}

void CSExchangeItem::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::updateExchangeItem, [this](const CasinoExchangeItemDTO& bought) {
        const bool isThisOffer = bought.exchangeItem.id == _offer.exchangeItem.id;
        if (isThisOffer) _offer = bought;  // updates how often the player can still buy the item
        updateUI();                        // also after other purchases, which may leave too few medals for this offer
    });
    // The player may have more medals now, or own the offered clothes.
    listen(GameEvent::ownedChanged, [this] { updateUI(); });
}

void CSExchangeItem::updateUI() {
    const int remaining = _offer.playerExchangeItem.available_count_left;
    need<Text>(getCsb(), "Text_02")->setText("あと" + std::to_string(remaining) + "回交換可能");
    _panel->setCompleteUI(_offer.playerExchangeItem.has_expired || casino()->isOwned(_offer));
    getButtonWick("//btn_ClearingHouse_01")->setUnlocked(casino()->canExchange(_offer));
}
