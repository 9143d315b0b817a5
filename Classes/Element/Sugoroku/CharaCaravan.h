#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/Board/SugorokuGrid.h"

// Moves the board so that the walking party stays in its place on the screen.
struct CameraMoveInfo {
    float seconds;
    engine::Vec2 offset;
};

// The party's figures on the board. Names also call the party a caravan. Each figure has its own speed, but at corners
// all are in formation again. The first one is the leader, whose position counts as the party's.
class CharaCaravan : public engine::Node {
public:
    bool init() override;
    const std::vector<engine::RefPtr<SGChara>>& getCharaList() const { return _figures; }

    void initEachCharaPos(engine::Vec2 anchor, CaravanDirection direction);  // `anchor`: where the square's tile is
    engine::Vec2 getRealPosition() const;                                    // the party's middle, also during a walk
    CaravanDirection getDirection() const { return _direction; }

    // How long the party's leader walks, and how the camera follows. The other figures walk at their own speed, and may
    // arrive earlier or later.
    struct LeaderWalk {
        float seconds = 0;
        std::vector<CameraMoveInfo> cameraMoves;
    };
    // `legs`: the straight parts of the way. `onSquare` is called for each square that the leader reaches.
    LeaderWalk moveSquare(const std::vector<MoveActionInfo>& legs, const std::function<void()>& onSquare,
                          std::function<void()> onStop);

private:
    void playStepSound();

    std::vector<engine::RefPtr<SGChara>> _figures;
    CaravanDirection _direction = CaravanDirection::LowerLeft;
    unsigned _stepCount = 0;
};
