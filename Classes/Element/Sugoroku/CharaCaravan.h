#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/Board/SugorokuGrid.h"

// A movement of the board that keeps the walking party in the same place on the screen.
struct CameraMoveInfo {
    float seconds;
    engine::Vec2 offset;
};

// The party's figures on the board. Each walks at a slightly different speed, but at each corner they are back in
// formation. The first figure is the leader, and its position is the party's.
class CharaCaravan : public engine::Node {
public:
    bool init() override;
    const std::vector<engine::RefPtr<SGChara>>& getCharaList() const { return _figures; }

    // Puts the party on a square; `anchor` is the place of that square's tile.
    void initEachCharaPos(engine::Vec2 anchor, CaravanDirection direction);
    engine::Vec2 getRealPosition() const;  // the middle of the party
    CaravanDirection getDirection() const { return _direction; }

    // `onSquare` is called for each square that the party reaches, and `onStop` when the leader has arrived.
    void moveSquare(const std::vector<MoveActionInfo>& legs, std::function<void()> onSquare,
                    std::function<void()> onStop);
    // The camera moves that go with the last moveSquare().
    const std::vector<CameraMoveInfo>& getCameraMoves() const { return _cameraMoves; }
    float getSecondsToWalk() const { return _secondsToWalk; }

private:
    engine::IntervalAction* createWalk(std::size_t figure, const std::vector<MoveActionInfo>& legs,
                                       const std::function<void()>& onSquare);
    engine::IntervalAction* createLeaderLeg(int squares, engine::Vec2 distance, float seconds,
                                            std::function<void()> reachSquare);
    engine::IntervalAction* createTurn(std::size_t figure, CaravanDirection from, CaravanDirection to) const;
    void playStep();
    void addCameraMove(float seconds, engine::Vec2 leaderDistance);

    std::vector<engine::RefPtr<SGChara>> _figures;
    CaravanDirection _direction = CaravanDirection::LowerLeft;
    std::vector<CameraMoveInfo> _cameraMoves;
    float _secondsToWalk = 0;
    unsigned _stepCount = 0;
};
