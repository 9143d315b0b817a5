#include "Csb/GachaScene/CSGachaFooter.h"
#include "Csb/Common/Game/CSBtnReturn.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/GachaScene/CSGacha10BonusBalloon.h"
#include "GameEvents.h"
#include "GameManager.h"

using namespace engine;

// Adds the buttons that draw again from the same gacha. After a step of a step-up gacha, and in a premiere gacha, which
// has only one draw a day, there is only the button that leads back.
bool CSGachaFooter::init() {
    BaseCsb::init();
    addPart<CSBtnReturn>(this, need(getCsb(), "top/node_btn_Return"))->onTap = [this] { onReturn(); };

    const GachaBaseEntity gacha = gachas()->getGacha(_draw.gachaId);
    Node* buttons = need(getCsb(), "btn_node");
    Node* coins = need(getCsb(), "top/coin_node");
    const bool isPremiere = !gachas()->haveDailyPCoinGacha(gacha);  // has a single draw a day
    const bool canDrawAgain = !isPremiere && _draw.kind != GachaDraw::Kind::Step;
    buttons->setVisible(canDrawAgain);
    coins->setVisible(canDrawAgain);
    if (!canDrawAgain) return true;

    BtnUseCoin::addDrawButtons(this, need(buttons, "node_btn_gacha_1"), need(buttons, "node_btn_gacha_2"), gacha);
    const bool isSingle = _draw.items.size() == 1;
    const auto stage = isSingle ? StageId::Gacha : StageId::GachaTenResult;  // for the server's statistics
    _counts = make<CSCoinCounts>(coins, stage);
    addChild(_counts);
    addButton("//btn_buy", [] { dispatchEvent(GameEvent::showPopupPurchasePlutium); });  // opens the coin shop
    const auto guaranteed = gachas()->getTenDrawPromise(gacha.id);
    if (guaranteed && !isSingle) need(buttons, "node_bonus")->addChild(make<CSGacha10BonusBalloon>(*guaranteed));
    return true;
}

void CSGachaFooter::updateCoinAmount() {
    if (_counts) _counts->requestCountsAgain();
}
