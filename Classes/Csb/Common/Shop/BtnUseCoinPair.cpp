#include "Csb/Common/Shop/BtnUseCoinPair.h"
#include "Csb/Common/Game/BusyScreen.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "engine/scene/Scene.h"

using namespace engine;

// The button's layout shows both kinds of coin; this hides the kind that the button does not take.
static void showCoin(CSBtnGacha* button, const char* taken, const char* other) {
    need(button->getCsb(), taken)->setVisible(true);
    need(button->getCsb(), taken)->setX(66);
    need(button->getCsb(), other)->setVisible(false);
}

BtnUseCoinPair::BtnUseCoinPair(Type type, int price, Node* left, Node* right)
    : _type(type), _price(price), _paid(make<CSBtnGacha>(left)), _free(make<CSBtnGacha>(right)) {}

bool BtnUseCoinPair::init() {
    for (CSBtnGacha* button : {_paid, _free}) {
        addChild(button);
        button->setBtnType(CSBtnGacha::BtnType::Waiting);
        button->setSalePrice(_price);
    }
    _paid->onTap = [this] {
        if (canPay(CoinType::Paid)) return startUseCoinProcess(CoinType::Paid);
        dispatchEvent(GameEvent::showPopupPurchasePlutium);
    };
    _free->onTap = [this] { startUseCoinProcess(CoinType::Free); };
    updateCoinCount();
    return true;
}

void BtnUseCoinPair::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { updateCoinCount(); });
}

bool BtnUseCoinPair::canPay(CoinType kind) const {
    return (kind == CoinType::Paid ? coins()->getPCoinCount() : coins()->getGCoinCount()) >= _price;
}

void BtnUseCoinPair::updateCoinCount() {
    using enum CSBtnGacha::BtnType;
    if (!coins()->isCoinCountCached()) return;
    auto ready = _type == Type::SingleDraw ? SingleDraw : _type == Type::TenDraws ? TenDraws : Buy;
    _paid->setBtnType(canPay(CoinType::Paid) ? ready : TooFewCoins);
    _free->setBtnType(canPay(CoinType::Free) ? ready : Waiting);
    showCoin(_paid, "//coin", "//coin_G");
    showCoin(_free, "//coin_G", "//coin");
}

void BtnUseCoinPair::clearBtnEvent() {
    _paid->disableBtn();
    _free->disableBtn();
}

void BtnUseCoinPair::startUseCoinProcess(CoinType kind) {
    auto* question = make<CSPopupSelect>(CSPopupCoinUse::question(_type));
    question->onTapYes = [this, kind] { spend(kind); };
    openPopup(this, question);
}

void BtnUseCoinPair::spend(CoinType kind) {
    auto purchase = prepare && canPay(kind) ? prepare() : std::nullopt;
    if (!purchase) return;
    auto spent = [this, kind, busy = BusyScreen::cover(scene())](int, int) {
        busy->end();
        notify(onUseCoin, kind);
    };
    int paid = kind == CoinType::Paid ? _price : 0;
    coins()->useAddupCoins(paid, _price - paid, *purchase, whileAlive(this, spent));
}
