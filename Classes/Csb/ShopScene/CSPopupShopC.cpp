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

// Called before the popup opens: only the app store knows the prices in the player's own currency.
void CSPopupShopC::requestPrices(std::function<void(const Prices&)> answered) {
    constexpr double timeoutInSeconds = 10;
    // Called by the store's answer and by the timeout, whichever comes first.
    auto onPrices = [isAnswered = std::make_shared<bool>(false), answered = std::move(answered)](const Prices& prices) {
        if (*isAnswered) return;
        *isAnswered = true;
        answered(prices);
    };
    postAfter(timeoutInSeconds, [onPrices] { onPrices(/*prices=*/{}); });
    NativeExt::InAppPurchaseBridge::getProductPrice(onPrices);
}

void CSPopupShopC::onExit() {
    NativeExt::InAppPurchaseBridge::clearGetPricesCB();
    BasePopup::onExit();
}

// Yen are written as elsewhere in the game: "1200円" instead of the store's "￥1,200".
static std::string formatPrice(const std::string& storePrice) {
    std::string amount = storePrice;
    for (const char* sign : {"￥", "¥", ","}) amount = replaceWord(amount, sign, "");
    const bool isInYen = amount.find_first_not_of("0123456789") == std::string::npos;
    return isInYen ? amount + "円" : storePrice;
}

// Lists the packs of coins that the player can buy, first those with a special price.
bool CSPopupShopC::init() {
    BasePopup::init();
    _openedAt = PWUtils::TimeUtil::getNow();  // purchase() checks that the offer has not changed since then
    for (auto& sale : sortedForShop(gachas()->getSaleCoinPriceList())) addPackRow(make<CSPopupShopCListSale>(sale));
    // From the third pack on, each shows a larger pile of coins.
    constexpr int packsWithFewCoins = 2;
    int packNumber = 0;
    for (auto& pack : sortedForShop(gachas()->getCoinPriceList())) {
        ++packNumber;
        auto* row = make<CSPopupShopCList>(pack);
        const int pileSize = packNumber - packsWithFewCoins;
        if (pileSize > 0) row->setCoinPileSize(pileSize);
        addPackRow(row);
    }
    const bool isEmpty = need<ListView>(getCsb(), "Goal_popup_BG/ListView")->count() == 0;
    need(getCsb(), "Goal_popup_BG/empty")->setVisible(isEmpty);
    return true;
}

// Below a pack of coins, the list names the bonuses that a campaign adds to it.
void CSPopupShopC::addPackRow(CSPopupShopCList* row) {
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    row->onTapPurchase = [this, row] { askToBuy(row->getCoinInfo()); };
    const int type = row->getCoinInfo().type;
    const auto storePrice = _prices.find(PurchaseService::getPurchaseItemId(type));
    // Without one, the row keeps the price from the master data.
    const bool hasStorePrice = storePrice != _prices.end();
    if (hasStorePrice) row->updatePrice(formatPrice(storePrice->second));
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

// As the pack costs real money, the player has to confirm this text first.
static std::string getQuestion(const VirtualCoinEntity& pack) {
    const RoomParamEntity& texts = game()->getRoomParam();
    std::string question = replaceWord(texts.buy_coin_comment, "{amount}", std::to_string(pack.amount));
    const std::regex bonusInBrackets("（.*）");
    if (pack.bonus == 0) question = std::regex_replace(question, bonusInBrackets, "");
    question = replaceWord(question, "{bonus}", std::to_string(pack.bonus));

    if (PurchaseService::isSaleItem(pack.type)) {
        const int remaining = PurchaseService::getPurchaseSaleCount(pack.type);
        question += replaceWord(texts.buy_coin_sale_comment, "{count}", std::to_string(remaining));
    }
    // If the store has refunded coins that the player had already spent, the new pack first pays these back.
    const int debt = coins()->getPCoinDebt();
    if (debt > 0) question += "\n返金済みの" + std::to_string(debt) + "枚分は差し引かれます。";
    return question;
}

void CSPopupShopC::askToBuy(const VirtualCoinEntity& pack) {
    // If the event of the screen behind this popup has ended, for example, the game moves to another screen.
    const bool isLeaving = leaveIfClosed && leaveIfClosed();
    if (isLeaving) return;
    const bool isSale = PurchaseService::isSaleItem(pack.type);
    const auto type = isSale ? CSPopupSelect::Type::CoinSale : CSPopupSelect::Type::Question;
    auto* popup = make<CSPopupSelect>(getQuestion(pack), type);
    constexpr const char *cancel = "images/btn_text_L02.png", *buy = "images/btn_text_R02.png";
    popup->setButtonImage(cancel, buy);
    if (isSale) {
        int limit = PurchaseService::getVirtualCoinSaleEntity(pack.type).purchase_count_limit;
        popup->setPurchaseSaleCoinLimitText(std::to_string(limit));
    }
    popup->onTapYes = whileAlive(this, [this, pack] { purchase(pack); });
    openPopup(this, popup);
}

// The player pays with real money, in the device's app store.
void CSPopupShopC::purchase(const VirtualCoinEntity& pack) {
    const bool isStillOffered = gachas()->isStillOffered(pack, _openedAt);
    if (!isStillOffered) {
        showSaleEnded(this, [this] { hide(onClose); });
        return;
    }
    auto busy = BusyScreen::cover(scene());  // the callback keeps the cover until the store has answered
    coins()->earnPCoin(pack, whileAlive(this, [this, busy](Outcome outcome) { onPurchaseEnded(outcome); }));
}

// After a failure, the shop stays open, so that the player can tap the pack again. If it was already paid for, the game
// has stored the receipt: this then brings the coins, without a second payment.
void CSPopupShopC::onPurchaseEnded(Outcome outcome) {
    if (outcome != Outcome::Failed) hide(onClose);
}
