#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "GameEvents.h"
#include "GameManager.h"

using namespace engine;

using Kind = GachaDraw::Kind;

namespace {

struct Offer {
    CSPopupCoinUse::Type type;
    int price;
    int itemCount = 1;
};

// Returns how the player pays for a draw, its price in coins, and how many items it brings. In a step-up gacha, each
// draw leads to the next step, and each step has its own price and number of items.
Offer getOffer(const GachaBaseEntity& gacha, Kind kind) {
    using enum CSPopupCoinUse::Type;
    if (kind == Kind::Ten) return {.type = TenDraws, .price = gacha.coin_10, .itemCount = 10};
    if (kind == Kind::Step) {
        // An empty step when the last one has been drawn.
        auto step = gachas()->getCurrentStep(gacha.id).value_or(StepGachaBaseEntity());
        return {.type = StepDraw, .price = step.price_of_coin, .itemCount = step.gacha_count_at_once};
    }
    // In most gachas, the daily draw is cheaper, and takes only paid coins. In the others, it has the usual price.
    const bool isCheaperDraw = kind == Kind::Daily && gachas()->haveDailyPCoinGacha(gacha);
    if (isCheaperDraw) return {.type = PaidDraw, .price = gacha.daily_coin};
    return {.type = SingleDraw, .price = gacha.coin};
}

// Called when the player has confirmed the payment. Draws the items, which the player receives after the payment.
std::optional<CoinPurchase> drawForPrice(int confirmedPrice, const GachaBaseEntity& gacha, Kind kind) {
    // The server may have confirmed an earlier draw only now. That leads to the gacha's next step, with another price.
    const bool hasPriceChanged = getOffer(gacha, kind).price != confirmedPrice;
    if (hasPriceChanged) return std::nullopt;  // makes the popup say that the offer has ended
    return gachas()->drawGacha(gacha.id, kind);
}

}  // namespace

// Adds a button for one draw and a button for ten draws. Some gachas have no draws of ten: then there is only the first
// button, in the middle.
void BtnUseCoin::addDrawButtons(Node* owner, Node* oneDrawNode, Node* tenDrawsNode, const GachaBaseEntity& gacha) {
    addPart<BtnUseCoin>(owner, oneDrawNode, gacha, Kind::Single);
    if (gachas()->hasTenDraws(gacha)) {
        addPart<BtnUseCoin>(owner, tenDrawsNode, gacha, Kind::Ten);
    } else {
        const float middle = (oneDrawNode->position().x + tenDrawsNode->position().x) / 2;
        oneDrawNode->setX(middle);
        tenDrawsNode->setVisible(false);
    }
}

// The button shows the price of the draw. A tap opens the popup in which the player pays.
bool BtnUseCoin::init() {
    CSBtnGacha::init();
    setBtnType(BtnType::Waiting);  // locks the button until the server has told how many coins the player has
    setSalePrice(getOffer(_gacha, _kind).price);
    onTap = [this] { openPaymentPopup(); };
    updateCoinCount();
    return true;
}

void BtnUseCoin::onEnterTransitionDidFinish() {
    CSBtnGacha::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateCoinCount(); });
}

// Called when the server has told how many coins the player has, and when their number changes, as after each draw.
// Chooses what the button says, and whether the player can tap it.
void BtnUseCoin::updateCoinCount() {
    const bool isCountKnown = game()->getCoinSvc()->isCoinCountCached();
    if (!isCountKnown) return;
    const BtnType type = chooseType();
    Label label;  // while this is empty, the button shows the layout's own text for its type
    if (_kind == Kind::Daily && type != BtnType::DrawnToday) label.text = "1日1回おトク";
    if (_kind == Kind::Step) label = getDrawLabel(getOffer(_gacha, _kind).itemCount);
    setBtnType(type, label);
}

// Returns what a tap on the button is for. A daily draw that has been made today cannot be tapped.
CSBtnGacha::BtnType BtnUseCoin::chooseType() const {
    using enum BtnType;
    const bool isDrawnToday = _kind == Kind::Daily && !gachas()->canStartDailyGacha(_gacha.id);
    if (isDrawnToday) return DrawnToday;
    if (_kind == Kind::Ten) {
        const bool hasBonus = !gachas()->getGacha10BonusInfo(_gacha.id).empty();
        return hasBonus ? TenDrawsWithBonus : TenDraws;
    }
    const bool needsPaidCoins = getOffer(_gacha, _kind).type == CSPopupCoinUse::Type::PaidDraw;
    return needsPaidCoins ? PaidDraw : SingleDraw;
}

// Called for a tap on the button. Opens the popup in which the player pays for the draw.
void BtnUseCoin::openPaymentPopup() {
    const Offer offer = getOffer(_gacha, _kind);
    auto* popup = make<CSPopupCoinUse>(offer.type, offer.price);
    if (_kind == Kind::Step) popup->setStepDrawCount(offer.itemCount);
    popup->preparePurchase = [gacha = _gacha, kind = _kind, price = offer.price] {
        return drawForPrice(price, gacha, kind);
    };
    openPopup(this, popup);
}
