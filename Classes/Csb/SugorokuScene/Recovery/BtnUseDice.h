#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"

// Two buttons that bring ordinary dice: by a gold die, which refills the whole stock, or by silver ones, which add a
// few. Without such dice, they open the shop. After a use, GameEvent::closePopupRecoverDiceCount is sent.
class BtnUseDice : public engine::Node {
public:
    BtnUseDice(engine::Node* gold, engine::Node* silver) : _goldNode(gold), _silverNode(silver) {}
    bool init() override;
    void clearBtnEvent();

private:
    CSBtnGacha* addDiceButton(engine::Node* layoutNode, CSBtnGacha::BtnType type, std::function<void()> onTap);
    void askToUseGoldDie();
    void openSilverDicePopup();

    engine::RefPtr<engine::Node> _goldNode, _silverNode;
    CSBtnGacha *_goldButton = nullptr, *_silverButton = nullptr;
};
