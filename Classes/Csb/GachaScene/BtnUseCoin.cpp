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
    int itemCount;
};

// Returns the type of the payment popup for this kind of draw, the draw's price in coins, and the number of items.
Offer getOffer(const GachaBaseEntity& gacha, Kind kind) {
    using enum CSPopupCoinUse::Type;
    const Offer singleDraw{.type = SingleDraw, .price = gacha.coin, .itemCount = 1};
    switch (kind) {
    case Kind::Single: return singleDraw;
    case Kind::Ten: return {.type = TenDraws, .price = gacha.coin_10, .itemCount = 10};
    case Kind::Step: {  // each step has its own price and number of items
        // After the last step, there is no current step. Then the price and the number are 0.
        auto step = gachas()->getCurrentStep(gacha.id).value_or(StepGachaBaseEntity());
        return {.type = StepDraw, .price = step.price_of_coin, .itemCount = step.gacha_count_at_once};
    }
    case Kind::Daily:  // cheaper in most gachas, but only for paid coins
        if (!gachas()->haveDailyPCoinGacha(gacha)) return singleDraw;
        return {.type = PaidDraw, .price = gacha.daily_coin, .itemCount = 1};
    }
    return singleDraw;
}

// Called when the player has confirmed the payment. Draws the items, which the player receives after the payment.
std::optional<CoinPurchase> prepareDraw(int confirmedPrice, const GachaBaseEntity& gacha, Kind kind) {
    // The server may have confirmed an earlier draw only now. Then the gacha is at its next step, which has another
    // price.
    const bool hasPriceChanged = getOffer(gacha, kind).price != confirmedPrice;
    if (hasPriceChanged) return std::nullopt;  // makes the popup say that the offer has ended
    return gachas()->drawGacha(gacha.id, kind);
}

}  // namespace

// Adds a button for one draw and, if the gacha has ten draws, a button for them.
void BtnUseCoin::addDrawButtons(Node* owner, Node* oneDrawNode, Node* tenDrawsNode, const GachaBaseEntity& gacha) {
    addPart<BtnUseCoin>(owner, oneDrawNode, gacha, Kind::Single);
    if (gachas()->hasTenDraws(gacha)) {
        addPart<BtnUseCoin>(owner, tenDrawsNode, gacha, Kind::Ten);
    } else {
        // The only button stands in the middle.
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

// Called when the player's coins may have changed. Chooses what the button says, and whether a tap works.
void BtnUseCoin::updateCoinCount() {
    const bool isCountKnown = game()->getCoinSvc()->isCoinCountCached();
    if (!isCountKnown) return;  // the button stays locked
    const BtnType type = chooseType();
    Label label;  // an empty label keeps the layout's text for this type of button
    if (_kind == Kind::Daily && type != BtnType::DrawnToday)
        label.text = "1日1回おトク";
    else if (_kind == Kind::Step)
        label = getDrawLabel(getOffer(_gacha, _kind).itemCount);
    setBtnType(type, label);
}

// Returns the type of the button, which says what a tap does.
CSBtnGacha::BtnType BtnUseCoin::chooseType() const {
    using enum BtnType;
    const bool isDrawnToday = _kind == Kind::Daily && !gachas()->canStartDailyGacha(_gacha.id);
    if (isDrawnToday) return DrawnToday;  // locks the button until tomorrow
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
    if (_kind == Kind::Step) popup->setItemsPerStepDraw(offer.itemCount);
    popup->preparePurchase = [gacha = _gacha, kind = _kind, price = offer.price] {  // called when the player confirms
        return prepareDraw(price, gacha, kind);
    };
    openPopup(this, popup);
}
