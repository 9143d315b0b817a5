#include "Csb/Common/Shop/BtnUseCoinPair.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "engine/scene/Scene.h"

using namespace engine;

// The button's layout contains a picture of each kind of coin. Shows only the kind that the button accepts.
static void showOnlyCoin(CSBtnGacha* button, const char* acceptedCoin, const char* otherCoin) {
    constexpr float x = 66;
    need(button->getCsb(), acceptedCoin)->setVisible(true);
    need(button->getCsb(), acceptedCoin)->setX(x);
    need(button->getCsb(), otherCoin)->setVisible(false);
}

BtnUseCoinPair::BtnUseCoinPair(Type type, int price, Node* leftNode, Node* rightNode)
    : _type(type), _price(price), _paidButton(make<CSBtnGacha>(leftNode)), _freeButton(make<CSBtnGacha>(rightNode)) {}

// A tap on the left button opens the coin shop when the player has too few paid coins.
bool BtnUseCoinPair::init() {
    for (CSBtnGacha* button : {_paidButton, _freeButton}) {
        addChild(button);
        button->setBtnType(CSBtnGacha::BtnType::Waiting);
        button->setSalePrice(_price);
    }
    _paidButton->onTap = [this] {
        if (canPay(CoinType::Paid))
            startUseCoinProcess(CoinType::Paid);
        else
            dispatchEvent(GameEvent::showPopupPurchasePlutium);  // opens the coin shop
    };
    _freeButton->onTap = [this] { startUseCoinProcess(CoinType::Free); };
    updateCoinCount();
    return true;
}

void BtnUseCoinPair::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateCoinCount(); });
}

bool BtnUseCoinPair::canPay(CoinType kind) const {
    const int owned = kind == CoinType::Paid ? coins()->getPCoinCount() : coins()->getGCoinCount();
    return owned >= _price;
}

// Called when the counts of coins change. A player who has too few paid coins can buy some by the left button; free
// coins are not for sale, so the right button is only dimmed.
void BtnUseCoinPair::updateCoinCount() {
    using enum CSBtnGacha::BtnType;
    if (!coins()->isCoinCountCached()) return;
    CSBtnGacha::BtnType usableType = Buy;
    if (_type == Type::SingleDraw) usableType = SingleDraw;
    if (_type == Type::TenDraws) usableType = TenDraws;
    _paidButton->setBtnType(canPay(CoinType::Paid) ? usableType : TooFewCoins);
    _freeButton->setBtnType(canPay(CoinType::Free) ? usableType : Waiting);
    showOnlyCoin(_paidButton, "//coin", "//coin_G");
    showOnlyCoin(_freeButton, "//coin_G", "//coin");
}

void BtnUseCoinPair::clearBtnEvent() {
    _paidButton->disableBtn();
    _freeButton->disableBtn();
}

void BtnUseCoinPair::startUseCoinProcess(CoinType kind) {
    auto* question = make<CSPopupSelect>(CSPopupCoinUse::question(_type));
    question->onTapYes = [this, kind] { spendCoins(kind); };
    openPopup(this, question);
}

// Has the server take the whole price in coins of one kind. The screen ignores touches until it has answered.
void BtnUseCoinPair::spendCoins(CoinType kind) {
    const bool canStart = prepare && canPay(kind);
    if (!canStart) return;
    // The screen that owns the buttons says what is bought. It returns nothing when the offer has ended.
    const std::optional<CoinPurchase> purchase = prepare();
    if (!purchase) return;
    auto answered = [this, kind, busy = BusyScreen::cover(scene())](Outcome outcome) {
        busy->end();
        if (outcome == Outcome::Done) notify(onUseCoin, kind);
    };
    const int paidCoins = kind == CoinType::Paid ? _price : 0;
    const int freeCoins = kind == CoinType::Free ? _price : 0;
    coins()->useAddupCoins(paidCoins, freeCoins, *purchase, whileAlive(this, answered));
}
