#pragma once
#include "Csb/Common/Party/BaseChara.h"
#include "DataModel/Party/SubCharaEntity.h"

// The small figure of one of the six sub characters.
class SubChara : public BaseChara {
public:
    explicit SubChara(SubCharaType chara) : SubChara(idOf(chara)) {}
    explicit SubChara(int id) : BaseChara(SubCharaEntity::figureOf(id)) {}
    // The idle animation for standing at a town.
    void waitOnMap() { playAnimation("map_wait", true); }
    void cheerOnMap(Ended ended) { playAnimation("map_GET", false, std::move(ended)); }
};
