#pragma once
#include "engine/world/Node3D.h"
#include "engine/world/World3D.h"

// One or two 3D dice. They spin until the player flicks them. Then they fly up, fall into an invisible cup, and roll
// until each lies on a face. How the player flicks them does not influence the result.
class DiceField : public engine::Node3D {
public:
    explicit DiceField(int count = 1);  // `count`: one or two dice
    bool init() override;
    void throwDice(engine::Vec2 flick);  // `flick`: how fast and where to
    void update(float seconds) override;

private:
    void dropIntoCup();                      // from now on, the dice roll
    void updateDicePositions();              // moves the drawn dice as the simulation says
    bool haveAllStopped() const;             // whether the numbers are final
    std::vector<int> getResultList() const;  // the numbers that the dice show

    int _count;
    std::vector<engine::Cube*> _dice;
    engine::RefPtr<engine::World3D> _cup;  // simulates how the dice roll; null until they fall into the cup
    float _rollingSeconds = 0;
};
