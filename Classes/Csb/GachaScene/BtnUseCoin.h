#pragma once
#include "Csb/Common/CSBtnGacha.h"
#include "DataModel/GachaBaseEntity.h"

// The two buttons that draw from a gacha, on nodes that the screen lends them: once, and ten times. They wait until the
// counts of the player's coins are known.
class BtnUseCoin : public engine::Node {
public:
    BtnUseCoin(const GachaBaseEntity& gacha, engine::Node* once, engine::Node* ten);
    bool init() override;
    void onEnterTransitionDidFinish() override;

    int popupZ = engine::topmost;  // where the question to pay is shown

protected:
    virtual CSBtnGacha* addButton(engine::Node* drawn);

private:
    void updateCoinCount();

    const GachaBaseEntity _gacha;
    engine::RefPtr<engine::Node> _onceNode, _tenNode;
    CSBtnGacha *_once = nullptr, *_ten = nullptr;
};

// The same in the list of gachas, where there is less room.
class BtnUseCoinSmall : public BtnUseCoin {
public:
    using BtnUseCoin::BtnUseCoin;

protected:
    CSBtnGacha* addButton(engine::Node* drawn) override;
};
