#pragma once
#include "engine/world/Node3D.h"
#include "engine/world/World3D.h"

// One or two 3D dice. They spin until the player flicks them. Then they fly up, fall into an invisible cup, and roll
// until each lies on a face. How the player flicks them does not influence the result.
class DiceField : public engine::Node3D {
public:
    explicit DiceField(int count = 1);  // creates one or two dice
    bool init() override;
    void throwDice(engine::Vec2 flick);  // lets the dice fly up; `flick` is the finger's movement
    void update(float seconds) override;

private:
    void dropIntoCup();                      // lets the dice fall into the cup, where they begin to roll
    void showFromAbove();                    // lets the player look into the cup
    void updateDicePositions();              // draws the dice where they are in the simulation
    bool haveAllStopped() const;             // returns whether all dice lie still, so that their numbers are final
    std::vector<int> getResultList() const;  // returns the number on the upper face of each die

    int _count;
    std::vector<engine::Cube*> _dice;
    engine::RefPtr<engine::World3D> _cup;  // simulates how the dice roll; null until the dice fall into the cup
    float _rollingSeconds = 0;
};
