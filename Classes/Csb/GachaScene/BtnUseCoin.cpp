#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/GachaScene/DrawPopup.h"
#include "GameManager.h"

using namespace engine;

using enum CSBtnGacha::BtnType;

static CoinService* coins() { return GameManager::getInstance()->getCoinSvc(); }
static GachaService* gachas() { return GameManager::getInstance()->getGachaSvc(); }

BtnUseCoin::BtnUseCoin(const GachaBaseEntity& gacha, Node* once, Node* ten)
    : _gacha(gacha), _onceNode(once), _tenNode(ten) {}

bool BtnUseCoin::init() {
    using Kind = GachaDraw::Kind;
    auto add = [this](Node* drawn, int price, Kind kind) {
        CSBtnGacha* button = addButton(drawn);
        button->setBtnType(Waiting);
        button->setSalePrice(price);
        button->onTap = [this, kind] { askForDraw(this, _gacha, kind, popupZ); };
        return button;
    };
    _once = add(_onceNode, _gacha.coin, Kind::Single);
    _ten = add(_tenNode, _gacha.coin_10, Kind::Ten);
    updateCoinCount();
    return true;
}

void BtnUseCoin::onEnterTransitionDidFinish() {
    Node::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_COIN_COUNT", [this](void*) { updateCoinCount(); });
}

CSBtnGacha* BtnUseCoin::addButton(Node* drawn) { return addPart<CSBtnGacha>(this, drawn); }
CSBtnGacha* BtnUseCoinSmall::addButton(Node* drawn) { return addPart<CSBtnGachaSmall>(this, drawn); }

void BtnUseCoin::updateCoinCount() {
    if (!coins()->isCoinCountCached()) return;
    bool hasBonus = !gachas()->getGacha10BonusInfo(_gacha.id).empty();
    _once->setBtnType(Draw);
    _ten->setBtnType(hasBonus ? TenDrawsWithBonus : TenDraws);
}
