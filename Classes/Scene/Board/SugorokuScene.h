#pragma once
#include "Scene/Board/BoardScene.h"

// The screen of the land's boards. Tunnels join them, and the party travels from town to town.
class SugorokuScene : public BoardScene {
public:
    void onEnter() override;

protected:
    SugorokuMap* makeMap() override;
    int getBgEffectGroup() const override;
    void showInformation() override;
    void updateDistanceToGoal() override { hud()->updateDistanceToGoal(map()->getDistanceToGoal()); }
    std::optional<CaravanDirection> getWayToGoal() const override;
    void passTunnel(const TunnelInfo& tunnel) override;
};
