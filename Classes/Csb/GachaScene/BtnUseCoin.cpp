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

// What a button for a draw sells now, and for how many coins.
Offer getOffer(const GachaBaseEntity& gacha, Kind kind) {
    using enum CSPopupCoinUse::Type;
    const Offer singleDraw{.type = SingleDraw, .price = gacha.coin, .itemCount = 1};
    switch (kind) {
    case Kind::Single: return singleDraw;
    case Kind::Ten: return {.type = TenDraws, .price = gacha.coin_10, .itemCount = 10};
    case Kind::Step: {
        // After the last step, the price and the number are 0.
        auto step = gachas()->getCurrentStep(gacha.id).value_or(StepGachaBaseEntity());
        return {.type = StepDraw, .price = step.price_of_coin, .itemCount = step.gacha_count_at_once};
    }
    case Kind::Daily:
        // The daily draw is cheaper, for paid coins only. A premiere gacha has none, and sells a usual draw instead.
        if (!gachas()->haveDailyPCoinGacha(gacha)) return singleDraw;
        return {.type = PaidDraw, .price = gacha.daily_coin, .itemCount = 1};
    }
    return singleDraw;
}

// The player gets the items after the payment.
std::optional<CoinPurchase> prepareDraw(int confirmedPrice, const GachaBaseEntity& gacha, Kind kind) {
    // In a step-up gacha, each draw leads to the next step, which has another price. The server may have confirmed an
    // earlier draw while the player was still looking at the old price.
    const bool hasPriceChanged = getOffer(gacha, kind).price != confirmedPrice;
    if (hasPriceChanged) return std::nullopt;  // makes the popup say that the offer has ended
    return gachas()->drawGacha(gacha.id, kind);
}

}  // namespace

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

bool BtnUseCoin::init() {
    CSBtnGacha::init();
    setBtnType(BtnType::Waiting);  // until the server has told how many coins the player has
    setSalePrice(getOffer(_gacha, _kind).price);
    onTap = [this] { openPaymentPopup(); };
    updateCoinCount();
    return true;
}

void BtnUseCoin::onEnterTransitionDidFinish() {
    CSBtnGacha::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateCoinCount(); });
}

// Called at first, and when the server has told how many coins the player has. Until then, the button is dimmed.
// Afterwards it says what a tap draws, even if the coins are too few: the payment popup then leads to the coin shop.
void BtnUseCoin::updateCoinCount() {
    const bool isCountKnown = game()->getCoinSvc()->isCoinCountCached();
    if (!isCountKnown) return;
    const BtnType type = chooseType();  // what the button looks like, and whether it can be tapped
    Label label;                        // if this stays empty, the button keeps its usual text, such as "draw"
    if (_kind == Kind::Daily && type != BtnType::DrawnToday)
        label.text = "1日1回おトク";  // "a bargain once a day"
    else if (_kind == Kind::Step)
        label = getDrawLabel(getOffer(_gacha, _kind).itemCount);
    setBtnType(type, label);
}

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

// After a tap on the button, the player confirms the price in a popup, and pays there for the draw.
void BtnUseCoin::openPaymentPopup() {
    const Offer offer = getOffer(_gacha, _kind);
    auto* popup = make<CSPopupCoinUse>(offer.type, offer.price);
    if (_kind == Kind::Step) popup->setItemsPerStepDraw(offer.itemCount);
    // Called when the player has confirmed. The popup then pays for the draw that this returns, or says that the offer
    // has ended.
    popup->preparePurchase = [gacha = _gacha, kind = _kind, price = offer.price] {
        return prepareDraw(price, gacha, kind);
    };
    openPopup(this, popup);
}
