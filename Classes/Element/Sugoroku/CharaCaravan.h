#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/Board/SugorokuGrid.h"

// A movement of the board that keeps the walking party in the same place on the screen.
struct CameraMoveInfo {
    float seconds;
    engine::Vec2 offset;
};

// The figures of the party on the board. In the code's names, the party is also called a caravan. Each figure walks at
// a slightly different speed, but at each corner all are in formation again. The first figure is the leader, whose
// position counts as that of the party.
class CharaCaravan : public engine::Node {
public:
    bool init() override;
    const std::vector<engine::RefPtr<SGChara>>& getCharaList() const { return _figures; }

    void initEachCharaPos(engine::Vec2 anchor, CaravanDirection direction);  // `anchor`: where the square's tile is
    engine::Vec2 getRealPosition() const;  // the middle of the party, also during a walk
    CaravanDirection getDirection() const { return _direction; }

    // The other figures arrive a little earlier or later.
    struct LeaderWalk {
        float seconds = 0;
        std::vector<CameraMoveInfo> cameraMoves;
    };
    // Lets the party walk. `legs`: the straight parts of the way. `onSquare` is called for each square that the leader
    // reaches, and `onStop` when the leader has arrived.
    LeaderWalk moveSquare(const std::vector<MoveActionInfo>& legs, const std::function<void()>& onSquare,
                          std::function<void()> onStop);

private:
    void playStepSound();

    std::vector<engine::RefPtr<SGChara>> _figures;
    CaravanDirection _direction = CaravanDirection::LowerLeft;
    unsigned _stepCount = 0;
};
