#pragma once
#include "Csb/Common/BaseChara.h"

// The figure of one of the six friends whom the travellers meet.
class SubChara : public BaseChara {
public:
    enum class SubCharaType { First, Second, Third, Fourth, Fifth, Sixth };

    explicit SubChara(SubCharaType chara)
        : BaseChara("sub_chara_sd_" + std::string(chara < SubCharaType::Fourth ? "0" : "") +
                    std::to_string(static_cast<int>(chara) + 7) + ".csb") {}
    // At the goal of a town.
    void waitOnMap() { playAnimation("map_wait", true); }
    void cheerOnMap(Ended ended) { playAnimation("map_GET", false, std::move(ended)); }

    explicit SubChara(int id) : SubChara(static_cast<SubCharaType>(id - 1)) {}
};
