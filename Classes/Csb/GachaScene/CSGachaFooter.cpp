#include "Csb/GachaScene/CSGachaFooter.h"
#include "Csb/Common/Game/CSBtnReturn.h"
#include "Csb/GachaScene/BtnUseCoin.h"
#include "Csb/GachaScene/CSGacha10BonusBalloon.h"
#include "GameEvents.h"
#include "GameManager.h"

using namespace engine;

// Adds the button that leads back and, after most draws, buttons to draw from the same gacha again.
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

// Adds the buttons for another draw and, above them, the player's coins with a button to buy more.
void CSGachaFooter::addDrawButtons(const GachaBaseEntity& gacha) {
    Node* buttons = need(getCsb(), "btn_node");
    BtnUseCoin::addDrawButtons(this, need(buttons, "node_btn_gacha_1"), need(buttons, "node_btn_gacha_2"), gacha);
    const bool isSingle = _draw.items.size() == 1;
    // The screen that requests the counts of coins, for the server's statistics.
    const auto stage = isSingle ? StageId::Gacha : StageId::GachaTenResult;
    _counts = make<CSCoinCounts>(need(getCsb(), "top/coin_node"), stage);
    addChild(_counts);
    addButton("//btn_buy", [] { dispatchEvent(GameEvent::openCoinShop); });
    if (!isSingle) addGuarantee(gacha.id);  // says which items the next draw of ten guarantees
}

// After a draw of ten items, a balloon says which items the next draw of ten guarantees, if there are any.
void CSGachaFooter::addGuarantee(int gachaId) {
    const auto guaranteed = gachas()->getGuaranteedTenDrawBonus(gachaId);
    if (guaranteed) need(getCsb(), "btn_node/node_bonus")->addChild(make<CSGacha10BonusBalloon>(*guaranteed));
}

void CSGachaFooter::updateCoinAmount() {
    if (_counts) _counts->coverScreenAndRequestCounts();
}
