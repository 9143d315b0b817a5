#include "Csb/ShopScene/CSPopupShopC.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/Common/Shop/SaleEnded.h"
#include "Csb/ShopScene/CSPopupShopCListBonus.h"
#include "Csb/ShopScene/CSPopupShopCListSale.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "GameManager.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/PurchaseService.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "Utils/WebPage.h"
#include "engine/base/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ListView.h"
#include <algorithm>
#include <regex>

using namespace engine;
using PWUtils::StringUtil::replaceWord;

template <class Pack> static std::vector<Pack> inOrder(std::vector<Pack> packs) {
    std::ranges::stable_sort(packs, {}, &Pack::item_order);
    return packs;
}

void CSPopupShopC::askPrices(std::function<void(const Prices&)> answered) {
    constexpr double patience = 10;
    auto answer = [waiting = std::make_shared<decltype(answered)>(std::move(answered))](const Prices& prices) {
        notify(std::exchange(*waiting, nullptr), prices);
    };
    postAfter(patience, [answer] { answer({}); });
    NativeExt::InAppPurchaseBridge::getProductPrice(answer);
}

void CSPopupShopC::onExit() {
    NativeExt::InAppPurchaseBridge::clearGetPricesCB();
    BasePopup::onExit();
}

// The store tells the price in the money of the player's account there. Yen are written as everywhere in the game, all
// else as it comes.
static std::string priceOf(const std::string& fromStore) {
    std::string yen = fromStore;
    for (const char* sign : {"￥", "¥", ","}) yen = replaceWord(yen, sign, "");
    return yen.find_first_not_of("0123456789") == std::string::npos ? yen + "円" : fromStore;
}

bool CSPopupShopC::init() {
    BasePopup::init();
    _openedAt = PWUtils::TimeUtil::getNow();
    for (auto& sale : inOrder(gachas()->getSaleCoinPriceList())) addRow(make<CSPopupShopCListSale>(sale));
    int place = 0;
    for (auto& pack : inOrder(gachas()->getCoinPriceList())) {
        auto* row = make<CSPopupShopCList>(pack);
        if (++place > 2) row->setHeap(place - 2);
        addRow(row);
    }
    need(getCsb(), "Goal_popup_BG/empty")->setVisible(need<ListView>(getCsb(), "Goal_popup_BG/ListView")->count() == 0);
    return true;
}

void CSPopupShopC::addRow(CSPopupShopCList* row) {
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    row->onTapPurchase = [this, row] { confirm(row->getCoinInfo()); };
    const int type = row->getCoinInfo().type;
    if (auto price = _prices.find(PurchaseService::getPurchaseItemId(type)); price != _prices.end())
        row->updatePrice(priceOf(price->second));
    list->append(row);
    auto bonus = gachas()->getCoinBonusItemList(type, _openedAt);
    if (!bonus.empty()) list->append(make<CSPopupShopCListBonus>(bonus));
    auto* separator = make<SimpleCsb>("shop_gacha_list3_6.csb");
    separator->setSize({list->size().width, separator->getSize().height});
    list->append(separator);
}

void CSPopupShopC::addBtnEvent() {
    addButton("//btn_close", [this] { hide(onClose); });
    addButton("//btn_settlement", [] { openWebPage(game()->getWordParam().payment_law_link); });
    addButton("//btn_transaction", [] { openWebPage(game()->getWordParam().commercial_law_link); });
}

void CSPopupShopC::confirm(const VirtualCoinEntity& pack) {
    if (willSell && !willSell()) return;
    const RoomParamEntity& texts = game()->getRoomParam();
    bool isSale = PurchaseService::isSaleItem(pack.type);
    std::string message = replaceWord(texts.buy_coin_comment, "{amount}", std::to_string(pack.amount));
    if (pack.bonus == 0) message = std::regex_replace(message, std::regex("（.*）"), "");  // which tells of the bonus
    message = replaceWord(message, "{bonus}", std::to_string(pack.bonus));
    if (isSale) {
        int left = PurchaseService::getPurchaseSaleCount(pack.type);
        message += replaceWord(texts.buy_coin_sale_comment, "{count}", std::to_string(left));
    }
    if (const int debt = coins()->getPCoinDebt(); debt > 0)
        message += "\n返金済みの" + std::to_string(debt) + "枚分は差し引かれます。";
    auto* popup = make<CSPopupSelect>(message, isSale ? CSPopupSelect::Type::CoinSale : CSPopupSelect::Type::Question);
    popup->setButtonImage("images/btn_text_L02.png", "images/btn_text_R02.png");
    if (isSale) {
        int limit = PurchaseService::getVirtualCoinSaleEntity(pack.type).purchase_count_limit;
        popup->setPurchaseSaleCoinLimitText(std::to_string(limit));
    }
    popup->onTapYes = whileAlive(this, [this, pack] { purchase(pack); });
    openPopup(this, popup);
}

// The screen is busy until the store and the server have answered; either way the shop then closes. The store's bridge
// keeps the callback alive, so it ends the BusyScreen explicitly.
void CSPopupShopC::purchase(const VirtualCoinEntity& pack) {
    if (!gachas()->isStillOffered(pack, _openedAt)) return tellSaleEnded(this, [this] { hide(onClose); });
    auto answered = [close = whileAlive(this, [this] { hide(onClose); }), busy = BusyScreen::cover(scene())](auto...) {
        busy->end();
        close();
    };
    coins()->earnPCoin(pack, answered, answered);
}
