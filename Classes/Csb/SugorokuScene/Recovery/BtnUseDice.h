#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"

// The two buttons for gold and silver dice, on nodes of the popup's layout. A gold die refills the stock of dice,
// silver ones a part of it; a player who has none is led to the shop. Using one dispatches
// GameEvent::closePopupRecoverDiceCount.
class BtnUseDice : public engine::Node {
public:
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
