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

// Returns what a draw costs and gives. For a step-up gacha, that depends on the step which the player has reached.
Offer getOffer(const GachaBaseEntity& gacha, Kind kind) {
    using enum CSPopupCoinUse::Type;
    if (kind == Kind::Ten) return {TenDraws, gacha.coin_10, 10};
    if (kind == Kind::Step) {
        auto step = gachas()->getCurrentStep(gacha.id).value_or(StepGachaBaseEntity());
        return {StepDraw, step.price_of_coin, step.gacha_count_at_once};
    }
    const bool isCheapDraw = kind == Kind::Daily && gachas()->haveDailyPCoinGacha(gacha);
    if (isCheapDraw) return {PaidDraw, gacha.daily_coin};
    return {SingleDraw, gacha.coin};
}

}  // namespace

void BtnUseCoin::addDrawButtons(Node* owner, Node* oneDrawNode, Node* tenDrawsNode, const GachaBaseEntity& gacha) {
    addPart<BtnUseCoin>(owner, oneDrawNode, gacha, Kind::Single);
    if (gachas()->hasTenDraws(gacha)) {
        addPart<BtnUseCoin>(owner, tenDrawsNode, gacha, Kind::Ten);
    } else {  // the only button moves to the middle
        oneDrawNode->setX((oneDrawNode->position().x + tenDrawsNode->position().x) / 2);
        tenDrawsNode->setVisible(false);
    }
}

bool BtnUseCoin::init() {
    CSBtnGacha::init();
    setBtnType(BtnType::Waiting);
    setSalePrice(getOffer(_gacha, _kind).price);
    onTap = [this] { openPaymentPopup(); };
    updateCoinCount();
    return true;
}

void BtnUseCoin::onEnterTransitionDidFinish() {
    CSBtnGacha::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateCoinCount(); });
}

// Called when the coin counts become known or change, as after each draw. Chooses what the button says.
void BtnUseCoin::updateCoinCount() {
    using enum CSBtnGacha::BtnType;
    if (!game()->getCoinSvc()->isCoinCountCached()) return;
    const bool isDrawnToday = _kind == Kind::Daily && !gachas()->canStartDailyGacha(_gacha.id);
    if (isDrawnToday) {
        setBtnType(DrawnToday);
        return;
    }
    if (_kind == Kind::Ten) {
        const bool hasBonus = !gachas()->getGacha10BonusInfo(_gacha.id).empty();
        setBtnType(hasBonus ? TenDrawsWithBonus : TenDraws);
        return;
    }
    const Offer offer = getOffer(_gacha, _kind);
    const bool needsPaidCoins = offer.type == CSPopupCoinUse::Type::PaidDraw;
    Label label;                                            // while it is empty, the button shows the layout's own text
    if (_kind == Kind::Daily) label.text = "1日1回おトク";  // "cheaper once a day"
    if (_kind == Kind::Step) label = getDrawLabel(offer.itemCount);
    setBtnType(needsPaidCoins ? PaidDraw : SingleDraw, label);
}

// Called for a tap on the button. The popup asks for the payment, and only calls `prepare` when the player has
// confirmed.
void BtnUseCoin::openPaymentPopup() {
    const Offer offer = getOffer(_gacha, _kind);
    auto* popup = make<CSPopupCoinUse>(offer.type, offer.price);
    if (_kind == Kind::Step) popup->setStepDrawCount(offer.itemCount);
    popup->prepare = [gacha = _gacha, kind = _kind, price = offer.price]() -> std::optional<CoinPurchase> {
        // A draw whose answer came late may have led to the next step, which has another price than the popup shows.
        const bool hasPriceChanged = getOffer(gacha, kind).price != price;
        if (hasPriceChanged) return std::nullopt;
        return gachas()->drawGacha(gacha.id, kind);
    };
    openPopup(this, popup);
}
