#pragma once
#include "engine/world/Node3D.h"
#include "engine/world/World3D.h"

// One or two 3D dice, which spin until the player flicks them. Then they fall into an invisible cup, and roll until
// each lies on a face. The flick does not influence the result.
class DiceField : public engine::Node3D {
public:
    explicit DiceField(int count = 1);
    bool init() override;
    void throwDice(engine::Vec2 flick);
    void update(float seconds) override;

private:
    void dropIntoCup();
    void showFromAbove();
    void updateDicePositions();
    bool haveAllStopped() const;
    std::vector<int> getResultList() const;

    int _count;
    std::vector<engine::Cube*> _dice;
    engine::RefPtr<engine::World3D> _cup;  // simulates the rolling; null before the throw
    float _rollingSeconds = 0;
};
