#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "DataModel/Party/SubCharaEntity.h"

// The small figure of one of the six sub characters.
class SubChara : public BaseChara {
public:
    explicit SubChara(SubCharaType chara) : SubChara(idOf(chara)) {}
    explicit SubChara(int id) : BaseChara(SubCharaEntity::figureOf(id)) {}

    // On boards, a sub character waits beside some towns, and cheers when the town gives the player something.
    void playMapIdleAnimation() { loopAnimation("map_wait"); }
    void playMapRewardAnimation(Ended ended) { playAnimation("map_GET", std::move(ended)); }
};
