#include "Csb/ShopScene/CSPopupShopC.h"
#include "Csb/Common/BusyScreen.h"
#include "Csb/Common/CSPopupSelect.h"
#include "GameManager.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/GachaService.h"
#include "Utils/StringUtil.h"
#include "engine/platform/System.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ListView.h"
#include <algorithm>

using namespace engine;
using PWUtils::StringUtil::replaceWord;

static GameManager* game() { return GameManager::getInstance(); }

template <class Pack> static std::vector<Pack> inOrder(std::vector<Pack> packs) {
    std::ranges::stable_sort(packs, {}, &Pack::item_order);
    return packs;
}

bool CSPopupShopC::init() {
    BasePopup::init();
    auto* gachas = game()->getGachaSvc();
    gachas->isInCoinBonusTerm();  // what the rows promise from here on
    for (auto& sale : inOrder(gachas->getSaleCoinPriceList())) addRow(make<CSPopupShopCListSale>(sale));
    int place = 0;
    for (auto& pack : inOrder(gachas->getCoinPriceList())) {
        auto* row = make<CSPopupShopCList>(pack);
        if (++place > 2) row->setHeap(std::min(place - 2, 4));
        addRow(row);
    }
    updatePrices();
    return true;
}

void CSPopupShopC::addRow(CSPopupShopCList* row) {
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    row->onTapPurchase = [this, row] { confirm(row->getCoinInfo()); };
    list->append(row);
    _rows.push_back(row);
    auto bonus = game()->getGachaSvc()->getCoinBonusItemList(row->getCoinInfo().type);
    if (!bonus.empty()) list->append(make<CSPopupShopCListBonus>(bonus));
}

// The store's prices hold, once it has told them; until then, and without an answer, those of the master data show.
void CSPopupShopC::updatePrices() {
    NativeExt::InAppPurchaseBridge::getProductPrice(
        whileAlive(this, [this](const NativeExt::InAppPurchaseBridge::Prices& prices) {
            for (CSPopupShopCList* row : _rows) {
                auto found = prices.find(row->getCoinInfo().product_id);
                if (found == prices.end()) continue;
                std::string price = found->second;
                for (const char* sign : {"￥", "¥", ","}) price = replaceWord(price, sign, "");
                row->updatePrice(price);
            }
        }));
}

void CSPopupShopC::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(); });
    addButton(1, getCsb(), "//btn_settlement", [] { openUrl(game()->getWordParam().payment_law_link); });
    addButton(2, getCsb(), "//btn_transaction", [] { openUrl(game()->getWordParam().commercial_law_link); });
}

void CSPopupShopC::confirm(const VirtualCoinEntity& pack) {
    const RoomParamEntity& texts = game()->getRoomParam();
    bool isSale = PurchaseService::isSaleItem(pack.type);
    std::string message = replaceWord(texts.buy_coin_comment, "{amount}", std::to_string(pack.amount));
    message = replaceWord(message, "{bonus}", std::to_string(pack.bonus));
    if (isSale) {
        int left = PurchaseService::getPurchaseSaleCount(pack.type);
        message += replaceWord(texts.buy_coin_sale_comment, "{count}", std::to_string(left));
    }
    auto* popup = make<CSPopupSelect>(message, isSale ? CSPopupSelect::Type::CoinSale : CSPopupSelect::Type::Question);
    popup->setButtonImage("images/btn_text_L02.png", "images/btn_text_R02.png");
    if (isSale) {
        int limit = PurchaseService::getVirtualCoinSaleEntity(pack.type).purchase_count_limit;
        popup->setPurchaseSaleCoinLimitText(std::to_string(limit));
    }
    popup->onTapYes = whileAlive(this, [this, pack] { purchase(pack); });
    openPopup(this, popup);
}

// The game is busy until the store and the server have answered; either way, the shop closes. The store's bridge keeps
// these functions, so they end it themselves.
void CSPopupShopC::purchase(const VirtualCoinEntity& pack) {
    auto busy = BusyScreen::cover(scene());
    auto failed = [popup = RefPtr(this), busy] {
        busy->end();
        popup->hide();
    };
    auto purchased = [popup = RefPtr(this), busy, type = pack.type](int, bool) {
        busy->end();
        popup->hide();
        if (popup->onPurchased) popup->onPurchased(type);
    };
    game()->getCoinSvc()->earnPCoin(pack, failed, purchased);
}
