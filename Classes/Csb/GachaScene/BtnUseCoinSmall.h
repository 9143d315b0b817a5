#pragma once
#include "Csb/GachaScene/BtnUseCoin.h"

// Small enough for three side by side.
class BtnUseCoinSmall : public BtnUseCoin {
public:
    BtnUseCoinSmall(const GachaBaseEntity& gacha, GachaDraw::Kind kind, engine::Node* layoutNode)
        : BtnUseCoin("btn_gacha2.csb", gacha, kind, layoutNode) {}
};
