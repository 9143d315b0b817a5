#include "Csb/GachaScene/CSGachaFooter.h"
#include "Csb/Common/Game/CSBtnReturn.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/GachaScene/CSGacha10BonusBalloon.h"
#include "GameEvents.h"
#include "GameManager.h"

using namespace engine;

bool CSGachaFooter::init() {
    BaseCsb::init();
    addPart<CSBtnReturn>(this, need(getCsb(), "top/node_btn_Return"))->onTap = [this] { onReturn(); };

    const GachaBaseEntity gacha = gachas()->getGacha(_draw.gachaId);
    Node* buttons = need(getCsb(), "btn_node");
    Node* coins = need(getCsb(), "top/coin_node");
    const bool isPremiere = gacha.type == GachaType::Premiere;
    const bool isStepUp = _draw.kind == GachaDraw::Kind::Step;
    // A premiere gacha allows one draw a day, and the next step of a step-up gacha is sold in the shop. So neither has
    // buttons to draw again.
    const bool canDrawAgain = !isPremiere && !isStepUp;
    buttons->setVisible(canDrawAgain);
    coins->setVisible(canDrawAgain);
    if (canDrawAgain) addDrawButtons(gacha);
    return true;
}

// Below the items of a draw, the player can draw again. As this costs coins, the player also sees how many are left,
// and can buy more.
void CSGachaFooter::addDrawButtons(const GachaBaseEntity& gacha) {
    Node* buttons = need(getCsb(), "btn_node");
    BtnUseCoin::addDrawButtons(this, need(buttons, "node_btn_gacha_1"), need(buttons, "node_btn_gacha_2"), gacha);
    const bool isSingle = _draw.items.size() == 1;
    // Which screen asks for the number of coins, for the server's statistics.
    const auto stage = isSingle ? StageId::Gacha : StageId::GachaTenResult;
    _counts = make<CSCoinCounts>(need(getCsb(), "top/coin_node"), stage);
    addChild(_counts);
    addButton("//btn_buy", [] { dispatchEvent(GameEvent::openCoinShop); });
    if (!isSingle) addGuarantee(gacha.id);  // after ten draws, says what the next ten bring for certain
}

void CSGachaFooter::addGuarantee(int gachaId) {
    const auto guaranteed = gachas()->getGuaranteedTenDrawBonus(gachaId);
    if (guaranteed) need(getCsb(), "btn_node/node_bonus")->addChild(make<CSGacha10BonusBalloon>(*guaranteed));
}

void CSGachaFooter::updateCoinAmount() {
    if (_counts) _counts->coverScreenAndRequestCounts();
}
