#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"
#include "GameEvents.h"

// The two buttons for the dice that bring others back, on nodes that the popup lends them: a gold one fills the stock,
// silver ones a part of it. Who has none is led to the shop. GameEvent::closePopupRecoverDiceCount tells when
// one was used.
class BtnUseDice : public engine::Node {
public:
    BtnUseDice(engine::Node* gold, engine::Node* silver) : _goldNode(gold), _silverNode(silver) {}
    bool init() override;
    void clearBtnEvent();

private:
    void useGold();
    void useSilver();

    engine::RefPtr<engine::Node> _goldNode, _silverNode;
    CSBtnGacha *_gold = nullptr, *_silver = nullptr;
};
