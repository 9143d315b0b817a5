#include "Csb/GachaScene/DrawPopup.h"
#include "GameManager.h"
#include "engine/scene/Scene.h"

using namespace engine;

static GachaService* gachas() { return GameManager::getInstance()->getGachaSvc(); }

void askForDraw(Node* asker, const GachaBaseEntity& gacha, GachaDraw::Kind kind, int z) {
    using Kind = GachaDraw::Kind;
    using Type = CSPopupCoinUse::Type;
    auto step = kind == Kind::Step ? gachas()->getCurrentStep(gacha.id) : std::nullopt;
    if (!asker->isRunning() || (kind == Kind::Step && !step)) return;
    if (kind == Kind::Daily && !gachas()->canStartDailyGacha(gacha.id)) return;

    CSPopupCoinUse* popup = nullptr;
    if (step) {
        popup = make<CSPopupCoinUse>(Type::StepDraw, step->price_of_coin);
        popup->setText(std::to_string(step->gacha_count_at_once) + "回まわす");
    } else if (kind == Kind::Ten) {
        popup = make<CSPopupCoinUse>(Type::TenDraws, gacha.coin_10);
    } else if (kind == Kind::Daily && gachas()->haveDailyPCoinGacha(gacha)) {
        popup = make<CSPopupCoinUse>(Type::PaidDraw, gacha.daily_coin);
    } else {
        popup = make<CSPopupCoinUse>(Type::Draw, gacha.coin);
    }
    popup->prepare = [id = gacha.id, kind] { return gachas()->drawGacha(id, kind); };
    popup->onUseCoin = [gacha = GachaBaseEntity(gacha)](CoinType coins) mutable {
        gachas()->lastDraw.coinType = coins;
        dispatchEvent("EVENT_CUSTOM_START_GACHA_EFFECT", gacha);
    };
    asker->scene()->addChild(popup, z);
    popup->show();
}
