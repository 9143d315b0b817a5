#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/Common/CSPopupCoinUse.h"
#include "GameManager.h"
#include "Scene/SceneWick.h"

using namespace engine;

using Kind = GachaDraw::Kind;

static GachaService* gachas() { return GameManager::getInstance()->getGachaSvc(); }

namespace {

struct Offer {
    CSPopupCoinUse::Type type;
    int price;
    std::string text;
};

Offer offerOf(const GachaBaseEntity& gacha, Kind kind) {
    using enum CSPopupCoinUse::Type;
    if (kind == Kind::Ten) return {TenDraws, gacha.coin_10, "１０回まわす"};
    if (kind == Kind::Step) {
        auto step = gachas()->getCurrentStep(gacha.id).value_or(StepGachaBaseEntity());
        return {StepDraw, step.price_of_coin, std::to_string(step.gacha_count_at_once) + "回まわす"};
    }
    if (kind == Kind::Daily && gachas()->haveDailyPCoinGacha(gacha))
        return {PaidDraw, gacha.daily_coin, "１日１回おトク"};
    return {Draw, gacha.coin, kind == Kind::Daily ? "１日１回おトク" : "１回まわす"};
}

}  // namespace

bool BtnUseCoin::init() {
    CSBtnGacha::init();
    setBtnType(BtnType::Waiting);
    setSalePrice(offerOf(_gacha, _kind).price);
    onTap = [this] { pay(); };
    updateCoinCount();
    return true;
}

void BtnUseCoin::onEnterTransitionDidFinish() {
    CSBtnGacha::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_COIN_COUNT", [this](void*) { updateCoinCount(); });
}

void BtnUseCoin::updateCoinCount() {
    using enum CSBtnGacha::BtnType;
    if (!GameManager::getInstance()->getCoinSvc()->isCoinCountCached()) return;
    if (_kind == Kind::Daily && !gachas()->canStartDailyGacha(_gacha.id)) return setBtnType(DrawnToday);
    Offer offer = offerOf(_gacha, _kind);
    if (_kind == Kind::Ten)
        setBtnType(gachas()->getGacha10BonusInfo(_gacha.id).empty() ? TenDraws : TenDrawsWithBonus);
    else
        setBtnType(offer.type == CSPopupCoinUse::Type::PaidDraw ? PaidDraw : Draw);
    setText(offer.text);
}

void BtnUseCoin::pay() {
    Offer offer = offerOf(_gacha, _kind);
    auto* popup = make<CSPopupCoinUse>(offer.type, offer.price);
    popup->setText(offer.text);
    popup->prepare = [id = _gacha.id, kind = _kind] { return gachas()->drawGacha(id, kind); };
    popup->onUseCoin = [](CoinType coins) {
        gachas()->lastDraw.coinType = coins;
        if (auto* scene = dynamic_cast<SceneWick*>(runningScene()))
            scene->moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Gacha));
    };
    openPopup(this, popup);
}
