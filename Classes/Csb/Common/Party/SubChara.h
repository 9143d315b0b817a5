#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "DataModel/Party/SubCharaEntity.h"

class SubChara : public BaseChara {
public:
    explicit SubChara(SubCharaType chara) : SubChara(idOf(chara)) {}
    explicit SubChara(int id) : BaseChara(SubCharaEntity::figureOf(id)) {}

    // On boards, sub characters stand beside some towns, and cheer when the town gives the player something.
    void playMapIdleAnimation() { loopAnimation("map_wait"); }
    void playMapRewardAnimation(Ended ended) { playAnimation("map_GET", std::move(ended)); }
};
