#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"

// Two buttons: one uses a gold die, which refills the stock of ordinary dice, the other silver dice, which add a few.
// A button whose kind of dice the player lacks opens the shop. After dice were used,
// GameEvent::closePopupRecoverDiceCount is dispatched.
class BtnUseDice : public engine::Node {
public:
    // Takes the nodes that the popup's layout has for the buttons.
    BtnUseDice(engine::Node* gold, engine::Node* silver) : _goldNode(gold), _silverNode(silver) {}
    bool init() override;
    void clearBtnEvent();  // disables both buttons

private:
    CSBtnGacha* addDiceButton(engine::Node* layoutNode, CSBtnGacha::BtnType type, std::function<void()> onTap);
    void askToUseGoldDie();   // asks the player to confirm
    void chooseSilverDice();  // opens the popup in which the player chooses how many to use

    engine::RefPtr<engine::Node> _goldNode, _silverNode;
    CSBtnGacha *_goldButton = nullptr, *_silverButton = nullptr;
};
