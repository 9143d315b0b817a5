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

template <class Pack> static std::vector<Pack> sortedForShop(std::vector<Pack> packs) {
    std::ranges::stable_sort(packs, {}, &Pack::item_order);
    return packs;
}

// Called before the shop opens. If the store does not answer in time, the shop opens without the store's prices.
void CSPopupShopC::requestPrices(std::function<void(const Prices&)> answered) {
    constexpr double timeout = 10;  // seconds
    // Both the store and the timeout call answerOnce(), but only the first of these calls may open the shop.
    auto pending = std::make_shared<std::function<void(const Prices&)>>(std::move(answered));
    auto answerOnce = [pending](const Prices& prices) {
        const auto callback = *pending;
        if (!callback) return;  // this is the second call
        *pending = nullptr;
        callback(prices);
    };
    postAfter(timeout, [answerOnce] { answerOnce(Prices{}); });
    NativeExt::InAppPurchaseBridge::getProductPrice(answerOnce);
}

void CSPopupShopC::onExit() {
    NativeExt::InAppPurchaseBridge::clearGetPricesCB();
    BasePopup::onExit();
}

// The store formats its prices for the country of the player's account. A price in yen, "￥1,200", is written as
// everywhere in the game: "1200円". Prices in other currencies stay as they are.
static std::string formatPrice(const std::string& storePrice) {
    std::string amount = storePrice;
    for (const char* sign : {"￥", "¥", ","}) amount = replaceWord(amount, sign, "");
    const bool isInYen = amount.find_first_not_of("0123456789") == std::string::npos;
    return isInYen ? amount + "円" : storePrice;
}

// Lists the packs at a special price, then the ordinary ones. The larger an ordinary pack, the more coins its picture
// shows.
bool CSPopupShopC::init() {
    BasePopup::init();
    _openedAt = PWUtils::TimeUtil::getNow();
    for (auto& sale : sortedForShop(gachas()->getSaleCoinPriceList())) addPackRow(make<CSPopupShopCListSale>(sale));
    constexpr int smallPacks = 2;  // the first two keep the layout's picture of a few coins
    int packNumber = 0;
    for (auto& pack : sortedForShop(gachas()->getCoinPriceList())) {
        ++packNumber;
        auto* row = make<CSPopupShopCList>(pack);
        if (packNumber > smallPacks) row->setCoinPileSize(packNumber - smallPacks);
        addPackRow(row);
    }
    const bool isEmpty = need<ListView>(getCsb(), "Goal_popup_BG/ListView")->count() == 0;
    need(getCsb(), "Goal_popup_BG/empty")->setVisible(isEmpty);
    return true;
}

// Adds a pack to the list, with the store's price if that is known, and below it what a campaign adds to the pack.
void CSPopupShopC::addPackRow(CSPopupShopCList* row) {
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    row->onTapPurchase = [this, row] { askToBuy(row->getCoinInfo()); };
    const int type = row->getCoinInfo().type;
    const auto storePrice = _prices.find(PurchaseService::getPurchaseItemId(type));  // by the pack's id in the store
    if (storePrice != _prices.end()) row->updatePrice(formatPrice(storePrice->second));
    list->append(row);

    const std::vector<BonusItemDTO> bonuses = gachas()->getCoinBonusItemList(type, _openedAt);
    if (!bonuses.empty()) list->append(make<CSPopupShopCListBonus>(bonuses));

    auto* separator = make<SimpleCsb>("shop_gacha_list3_6.csb");
    separator->setSize({list->size().width, separator->getSize().height});
    list->append(separator);
}

void CSPopupShopC::addBtnEvent() {
    addButton("//btn_close", [this] { hide(onClose); });
    addButton("//btn_settlement", [] { openWebPage(game()->getWordParam().payment_law_link); });
    addButton("//btn_transaction", [] { openWebPage(game()->getWordParam().commercial_law_link); });
}

// Returns the question whether to buy the pack. It names the pack's bonus, how often the player can still buy at a
// special price, and a debt: coins that the store has refunded although they were already spent are deducted.
static std::string getQuestion(const VirtualCoinEntity& pack) {
    const RoomParamEntity& texts = game()->getRoomParam();
    std::string question = replaceWord(texts.buy_coin_comment, "{amount}", std::to_string(pack.amount));
    const std::regex bonusInBrackets("（.*）");  // the text mentions the bonus in brackets, which go if there is none
    if (pack.bonus == 0) question = std::regex_replace(question, bonusInBrackets, "");
    question = replaceWord(question, "{bonus}", std::to_string(pack.bonus));

    if (PurchaseService::isSaleItem(pack.type)) {
        const int remaining = PurchaseService::getPurchaseSaleCount(pack.type);
        question += replaceWord(texts.buy_coin_sale_comment, "{count}", std::to_string(remaining));
    }
    const int debt = coins()->getPCoinDebt();
    if (debt > 0) question += "\n返金済みの" + std::to_string(debt) + "枚分は差し引かれます。";
    return question;
}

// Called for a tap on a pack. Asks the player to confirm the purchase, unless the screen that opened the shop does not
// allow a sale now.
void CSPopupShopC::askToBuy(const VirtualCoinEntity& pack) {
    const bool isRefused = willSell && !willSell();
    if (isRefused) return;
    const bool isSale = PurchaseService::isSaleItem(pack.type);
    const auto type = isSale ? CSPopupSelect::Type::CoinSale : CSPopupSelect::Type::Question;
    auto* popup = make<CSPopupSelect>(getQuestion(pack), type);
    constexpr const char *cancel = "images/btn_text_L02.png", *buy = "images/btn_text_R02.png";
    popup->setButtonImage(cancel, buy);
    if (isSale) {  // the player can buy such a pack only so many times
        int limit = PurchaseService::getVirtualCoinSaleEntity(pack.type).purchase_count_limit;
        popup->setPurchaseSaleCoinLimitText(std::to_string(limit));
    }
    popup->onTapYes = whileAlive(this, [this, pack] { purchase(pack); });
    openPopup(this, popup);
}

// Called when the player has confirmed. `busy` blocks all touches until the store and the server have answered. Then
// the shop closes. It stays open only when the server has failed: the player can tap the pack again, and gets the coins
// without paying twice.
void CSPopupShopC::purchase(const VirtualCoinEntity& pack) {
    if (!gachas()->isStillOffered(pack, _openedAt)) {
        showSaleEnded(this, [this] { hide(onClose); });
        return;
    }
    auto answered = [this, busy = BusyScreen::cover(scene())](Outcome outcome) {
        if (outcome != Outcome::Failed) hide(onClose);
    };
    coins()->earnPCoin(pack, whileAlive(this, answered));  // buys the pack in the platform's store
}
