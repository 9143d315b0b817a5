#pragma once
#include "engine/world/Node3D.h"
#include "engine/world/World3D.h"

// One or two 3D dice above an invisible cup. They spin until the player flicks them. Then they fly up, fall into the
// cup, and roll until each lies on a face. How the player flicks them does not influence the result.
class DiceField : public engine::Node3D {
public:
    explicit DiceField(int count = 1);
    bool init() override;
    void throwDice(engine::Vec2 flick);
    void update(float seconds) override;

private:
    void dropIntoCup();
    void placeDice();
    bool haveAllStopped() const;
    std::vector<int> getResultList() const;

    int _count;
    std::vector<engine::Cube*> _dice;
    engine::RefPtr<engine::World3D> _cup;  // simulates the dice, from the moment when they fall into the cup
    float _rollingTime = 0;
};
