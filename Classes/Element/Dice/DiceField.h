#pragma once
#include "engine/world/Node3D.h"
#include "engine/world/World3D.h"

// One or two 3D dice above an invisible cup. They spin until the player flicks them; then they fly up, fall into the
// cup, and roll until each lies on a face. The way of throwing favours none.
class DiceField : public engine::Node3D {
public:
    explicit DiceField(int count = 1);
    bool init() override;
    void throwDice(engine::Vec2 flick);
    void update(float seconds) override;

private:
    void letGo();
    bool haveAllStopped() const;
    std::vector<int> getResultList() const;

    int _count;
    std::vector<engine::Cube*> _dice;
    engine::RefPtr<engine::World3D> _cup;  // created when the dice are released
    float _rollingTime = 0;
};
