#pragma once
#include "engine/world/Node3D.h"
#include "engine/world/World3D.h"

// One or two dice over an unseen cup. They spin until the player flicks them; then they fly up, fall into the cup, and
// roll to rest. No face is favoured by the way a die is thrown; one that stays leaning against the wall counts as six.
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
    engine::RefPtr<engine::World3D> _cup;  // from the release on
    float _rollingTime = 0;
};
