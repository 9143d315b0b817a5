#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "Csb/Common/Shop/SaleEnded.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Utils/PWServerTimeUtil.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/base/Value.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

// An empty label says "buy".
static CSBtnGacha::Label labelOf(CSPopupCoinUse::Type type) {
    using enum CSPopupCoinUse::Type;
    if (type == SingleDraw) return {.picture = "btn_text_gacha01.png"};
    if (type == TenDraws) return {.picture = "btn_text_gacha02.png"};
    if (type == BattleRetry) return {.picture = "btn_text_retry.png"};
    return {};
}

// The last question before the coins are spent.
std::string CSPopupCoinUse::question(Type type) {
    using enum CSPopupCoinUse::Type;
    const RoomParamEntity& texts = game()->getRoomParam();
    switch (type) {
    case Interior: return texts.buy_furniture_comment;
    case Room: return texts.buy_room_cooment;
    case RoomExtension: return texts.buy_room_extend_comment;
    case Tickets: {
        CasinoParamEntity casino = game()->getCasinoSvc()->getCasinoParam();
        return replaceWord(casino.coin_ticket_confirm_text, "{count}", std::to_string(casino.coin_ticket));
    }
    case ShopItem: return "本当に購入しますか？";                         // "Do you really want to buy this?"
    case BattleRetry: return "コインを使用して\n「リトライ」しますか？";  // "Use coins to try again?"
    default: return texts.gacha_start_comment;                            // the other types are gacha draws
    }
}

CSPopupCoinUse::CSPopupCoinUse(Type type, int price)
    : BasePopup("popup_shop_sumCoin.csb"), _type(type), _price(price), _payLabel(labelOf(type)) {}

bool CSPopupCoinUse::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    _payButton = addPart<CSBtnGacha>(this, need(window, "node_btn_gacha"));
    _payButton->setBtnType(CSBtnGacha::BtnType::Waiting);
    _payButton->setSalePrice(_price);
    _payButton->onTap = [this] { onTapBtn(); };
    Node* ruleThatFreeCoinsAreSpentFirst = need(window, "Text_02");
    ruleThatFreeCoinsAreSpentFirst->setVisible(!isPaidOnly());
    updatePaymentShares();  // unlocks the button, if the game knows how many coins the player has
    return true;
}

void CSPopupCoinUse::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updatePaymentShares(); });
    if (!coins()->isCoinCountCached()) requestCoinCounts();
}

// The answer sends GameEvent::updateCoinCount, which updates the popup.
void CSPopupCoinUse::requestCoinCounts() {
    auto onAnswered = [this](Outcome outcome) {
        if (outcome != Outcome::Done) hide();
    };
    coins()->getCoinAmountFromServer(StageId::Shop, whileAlive(this, onAnswered));
}

void CSPopupCoinUse::addBtnEvent() {
    addButton("//btn_close", [this] {
        hide([this] {
            if (onHide) post(onHide);
        });
    });
}

void CSPopupCoinUse::setItemsPerStepDraw(int count) {
    _payLabel = CSBtnGacha::getDrawLabel(count);
    updatePaymentShares();
}

// The button pays or, if the player has too few coins, leads to the coin shop.
void CSPopupCoinUse::updateButton(bool isLacking) {
    using enum CSBtnGacha::BtnType;
    if (isLacking) {
        _payButton->setBtnType(TooFewCoins);
    } else if (isPaidOnly()) {
        _payButton->setBtnType(PaidDraw);  // with the price from init(), all of it in paid coins
    } else {
        _payButton->setBtnType(Pay, _payLabel);
        _payButton->setAddupSalePrice(_price);  // shows how many paid and how many free coins this takes
    }
}

// The popup's text: it asks whether to pay these coins, or says how many are lacking.
static std::string describeShares(const CoinShares& shares) {
    if (shares.lacking > 0)
        return replaceWord(game()->getRoomParam().pcoin_lack_text, "{pcoin}", std::to_string(shares.lacking));
    std::string price;
    if (shares.paid > 0) price += "プラチナタンディコイン" + std::to_string(shares.paid) + "枚\n";
    if (shares.free > 0) price += "ゴールドタンディコイン" + std::to_string(shares.free) + "枚\n";
    return price.empty() ? "無料です！" : price + "を使用しますか？";  // "It is free!" or "Pay ...?"
}

void CSPopupCoinUse::updatePaymentShares() {
    if (!coins()->isCoinCountCached()) return;
    _payment = coins()->getShares(_price, isPaidOnly());
    updateButton(_payment.lacking > 0);
    need<Text>(getCsb(), "Goal_popup_BG/Text_01")
        ->setText(PWUtils::StringUtil::withLineBreaks(describeShares(_payment)));
}

void CSPopupCoinUse::onTapBtn() {
    if (_payment.lacking > 0) {
        dispatchEvent(GameEvent::openCoinShop);
        return;
    }
    auto* confirm = make<CSPopupSelect>(question(_type));
    confirm->onTapYes = whileAlive(this, [this] { startPayment(); });
    openPopup(this, confirm);
}

// Before a purchase, sets the game's clock by the server's, as the offer may have ended. Calls `next` only if that
// worked. Otherwise, the screen shows an alert, or that the server is in maintenance.
static void updateClock(const std::function<void()>& next) {
    using Status = PWServerTimeUtil::Status;
    constexpr int timeoutInSeconds = 5;
    PWServerTimeUtil::getInstance()->getDiffFromServerTime(
        [next](Status status, std::int64_t difference) {
            const bool isTimeKnown = status == Status::Success;
            common()->onGetServerTime(isTimeKnown, difference);  // sets the clock
            if (isTimeKnown)
                next();
            else  // despite its name, this event makes the screen say what is wrong
                dispatchEvent(GameEvent::onGetServerTime, /*isMaintenance=*/status == Status::Maintenance);
        },
        timeoutInSeconds);
}

// Called when the player has confirmed the purchase in a second popup.
void CSPopupCoinUse::startPayment() {
    // Meanwhile, this popup may have left the screen, or the number of coins may have changed.
    const bool isStillOpen = scene();
    if (!isStillOpen || _payment.lacking > 0) return;
    // The callbacks keep the busy screen until the payment has ended.
    std::shared_ptr<BusyScreen> busy = BusyScreen::cover(scene());
    updateClock(whileAlive(this, [this, busy] { spendCoins(busy); }));  // the offer may be limited in time
}

// The screen that sells has set `preparePurchase`, which tells what the coins buy, or nothing if the offer has ended.
void CSPopupCoinUse::spendCoins(std::shared_ptr<BusyScreen> busy) {
    const std::optional<CoinPurchase> purchase = preparePurchase ? preparePurchase() : std::nullopt;
    const bool hasOfferEnded = !purchase;
    if (hasOfferEnded) {
        showSaleEnded(this, [this] { hide(); });
        return;
    }
    const CoinType type = _payment.paid > 0 ? CoinType::Paid : CoinType::Free;
    // As long as this callback holds `busy`, the player cannot touch anything.
    auto onAnswered = [this, busy, type](Outcome outcome) { onPaymentAnswered(outcome, type); };
    coins()->useAddupCoins(_payment.paid, _payment.free, *purchase, whileAlive(this, onAnswered));
}

// With too few coins (Declined), the popup stays open. Otherwise it closes, even without an answer: the server may
// still take the coins, and another tap could pay twice.
void CSPopupCoinUse::onPaymentAnswered(Outcome outcome, CoinType type) {
    if (outcome == Outcome::Declined) return;
    hide();
    if (outcome == Outcome::Done) notify(onUseCoin, type);
}
