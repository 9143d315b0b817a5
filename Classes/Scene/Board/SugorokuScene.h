#pragma once
#include "Scene/Board/BoardScene.h"
#include "Sounds.h"

// A main board, on which the party travels from town to town. Tunnels lead from one board to another.
class SugorokuScene : public BoardScene {
protected:
    const char* music() const override { return Sound::roadMusic; }
    SugorokuMap* makeMap() override;
    int getBgEffectGroup() const override;
    void showInformation() override;
    void updateDistanceToGoal() override { hud()->updateDistanceToGoal(map()->getDistanceToGoal()); }
    std::optional<CaravanDirection> getDirectionToGoal() const override;
    void passTunnel(const TunnelInfo& tunnel) override;
};
