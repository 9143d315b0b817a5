#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"

// Two buttons with which the player gets ordinary dice. The first button uses a gold die, which refills the whole stock
// of ordinary dice. The second button uses silver dice, which add a few. If the player has no gold dice, the first
// button opens the shop instead; if the player has no silver dice, the second button does. After the player has used
// dice, GameEvent::closePopupRecoverDiceCount is dispatched.
class BtnUseDice : public engine::Node {
public:
    // Nodes of the popup's layout.
    BtnUseDice(engine::Node* gold, engine::Node* silver) : _goldNode(gold), _silverNode(silver) {}
    bool init() override;
    void clearBtnEvent();  // disables both buttons

private:
    CSBtnGacha* addDiceButton(engine::Node* layoutNode, CSBtnGacha::BtnType type, std::function<void()> onTap);
    void askToUseGoldDie();
    void openSilverDicePopup();

    engine::RefPtr<engine::Node> _goldNode, _silverNode;
    CSBtnGacha *_goldButton = nullptr, *_silverButton = nullptr;
};
