#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/Board/SugorokuGrid.h"

// A movement of the board that keeps the walking party in the same place on the screen.
struct CameraMoveInfo {
    float seconds;
    engine::Vec2 offset;
};

// The figures of the party on the board. Each walks at a slightly different speed, but at each corner they are in
// formation again. The first figure is the leader, whose position counts as that of the party.
class CharaCaravan : public engine::Node {
public:
    bool init() override;
    const std::vector<engine::RefPtr<SGChara>>& getCharaList() const { return _figures; }

    // Puts the party on a square; `anchor` is the place of that square's tile.
    void initEachCharaPos(engine::Vec2 anchor, CaravanDirection direction);  // puts the party on a square
    engine::Vec2 getRealPosition() const;  // the middle of the party, also during a walk
    CaravanDirection getDirection() const { return _direction; }

    // `onSquare` is called for each square that the party reaches, and `onStop` when the leader has arrived.
    void moveSquare(const std::vector<MoveActionInfo>& legs, std::function<void()> onSquare,
                    std::function<void()> onStop);
    // Both are about the walk that moveSquare() has started last.
    const std::vector<CameraMoveInfo>& getCameraMoves() const { return _cameraMoves; }
    float getSecondsToWalk() const { return _secondsToWalk; }

private:
    engine::IntervalAction* createWalk(std::size_t figure, const std::vector<MoveActionInfo>& legs,
                                       const std::function<void()>& onSquare);
    engine::IntervalAction* createLeaderLeg(CaravanDirection direction, int squares, float seconds,
                                            const std::function<void()>& onSquare);
    engine::IntervalAction* createTurn(std::size_t figure, CaravanDirection from, CaravanDirection to);
    engine::IntervalAction* reachSquare(CaravanDirection direction, std::function<void()> onSquare);
    void playStepSound();  // called for each square
    // Lets the view follow the leader over this distance.
    void addCameraMove(float seconds, engine::Vec2 leaderDistance);

    std::vector<engine::RefPtr<SGChara>> _figures;
    CaravanDirection _direction = CaravanDirection::LowerLeft;
    std::vector<CameraMoveInfo> _cameraMoves;
    float _secondsToWalk = 0;
    unsigned _stepCount = 0;
};
