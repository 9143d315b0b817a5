#include "Csb/Common/Shop/BtnUseCoinPair.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "engine/scene/Scene.h"

using namespace engine;

static void showAcceptedCoin(CSBtnGacha* button, CoinType accepted) {
    constexpr float leftOfPrice = 66;
    Node* paidCoin = need(button->getCsb(), "//coin");
    Node* freeCoin = need(button->getCsb(), "//coin_G");
    paidCoin->setVisible(accepted == CoinType::Paid);
    freeCoin->setVisible(accepted == CoinType::Free);
    for (Node* coin : {paidCoin, freeCoin}) coin->setX(leftOfPrice);
}

BtnUseCoinPair::BtnUseCoinPair(Type type, int price, Node* leftNode, Node* rightNode)
    : _type(type), _price(price), _paidCoinsButton(make<CSBtnGacha>(leftNode)),
      _freeCoinsButton(make<CSBtnGacha>(rightNode)) {}

bool BtnUseCoinPair::init() {
    for (CSBtnGacha* button : {_paidCoinsButton, _freeCoinsButton}) {
        addChild(button);
        button->setBtnType(CSBtnGacha::BtnType::Waiting);  // dims the button until the counts of coins are known
        button->setSalePrice(_price);
    }
    _paidCoinsButton->onTap = [this] { onTapPaidCoinsButton(); };
    _freeCoinsButton->onTap = [this] { startUseCoinProcess(CoinType::Free); };
    updateButtons();
    return true;
}

void BtnUseCoinPair::onTapPaidCoinsButton() {
    if (canPay(CoinType::Paid))
        startUseCoinProcess(CoinType::Paid);
    else
        dispatchEvent(GameEvent::openCoinShop);
}

void BtnUseCoinPair::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateButtons(); });
}

bool BtnUseCoinPair::canPay(CoinType kind) const {
    const int owned = kind == CoinType::Paid ? coins()->getPCoinCount() : coins()->getGCoinCount();
    return owned >= _price;
}

static CSBtnGacha::BtnType buttonTypeFor(CSPopupCoinUse::Type goods) {
    switch (goods) {
    case CSPopupCoinUse::Type::SingleDraw: return CSBtnGacha::BtnType::SingleDraw;
    case CSPopupCoinUse::Type::TenDraws: return CSBtnGacha::BtnType::TenDraws;
    default: return CSBtnGacha::BtnType::Buy;
    }
}

void BtnUseCoinPair::updateButtons() {
    using enum CSBtnGacha::BtnType;
    if (!coins()->isCoinCountCached()) return;
    const CSBtnGacha::BtnType buyType = buttonTypeFor(_type);
    // With too few paid coins, the button leads to the coin shop (TooFewCoins). Free coins are not for sale: with too
    // few of them, their button is only dimmed (Waiting).
    _paidCoinsButton->setBtnType(canPay(CoinType::Paid) ? buyType : TooFewCoins);
    _freeCoinsButton->setBtnType(canPay(CoinType::Free) ? buyType : Waiting);
    showAcceptedCoin(_paidCoinsButton, CoinType::Paid);
    showAcceptedCoin(_freeCoinsButton, CoinType::Free);
}

void BtnUseCoinPair::clearBtnEvent() {
    _paidCoinsButton->disableBtn();
    _freeCoinsButton->disableBtn();
}

void BtnUseCoinPair::startUseCoinProcess(CoinType kind) {
    auto* question = make<CSPopupSelect>(CSPopupCoinUse::question(_type));
    question->onTapYes = [this, kind] { spendCoins(kind); };
    openPopup(this, question);
}

// The player has confirmed: the server takes the whole price in coins of one kind.
void BtnUseCoinPair::spendCoins(CoinType kind) {
    if (!preparePurchase || !canPay(kind)) return;                   // the counts may have changed since the tap
    const std::optional<CoinPurchase> purchase = preparePurchase();  // what the player is buying
    const bool hasOfferEnded = !purchase;
    if (hasOfferEnded) return;
    const int paidCoins = kind == CoinType::Paid ? _price : 0;
    const int freeCoins = kind == CoinType::Free ? _price : 0;
    auto busy = BusyScreen::cover(scene());  // blocks all touches until the server has answered
    auto onAnswered = [this, kind, busy](Outcome outcome) {
        busy->end();
        if (outcome == Outcome::Done) notify(onUseCoin, kind);
    };
    coins()->useAddupCoins(paidCoins, freeCoins, *purchase, whileAlive(this, onAnswered));
}
