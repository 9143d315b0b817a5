#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"

// The two buttons that use gold and silver dice. A gold die refills the stock of dice, a silver one only a part of it.
// When the player has none, the button opens the shop. After dice were used, GameEvent::closePopupRecoverDiceCount is
// dispatched.
class BtnUseDice : public engine::Node {
public:
    // The arguments are nodes of the popup's layout.
    BtnUseDice(engine::Node* gold, engine::Node* silver) : _goldNode(gold), _silverNode(silver) {}
    bool init() override;
    void clearBtnEvent();

private:
    CSBtnGacha* addBtn(engine::Node* drawn, CSBtnGacha::BtnType type, std::function<void()> onTap);
    void useGold();
    void useSilver();

    engine::RefPtr<engine::Node> _goldNode, _silverNode;
    CSBtnGacha *_gold = nullptr, *_silver = nullptr;
};
