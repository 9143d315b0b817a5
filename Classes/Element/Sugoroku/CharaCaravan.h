#pragma once
#include "Element/Sugoroku/SGChara.h"
#include "Service/Board/SugorokuGrid.h"

// A movement of the board during a walk. It keeps the party in the same place on the screen.
struct CameraMoveInfo {
    float seconds;
    engine::Vec2 offset;
};

// The figures of the party on the board. Names also call the party a caravan. Each figure walks at a slightly different
// speed, but at each corner all are in formation again. The first figure is the leader, whose position counts as that
// of the party.
class CharaCaravan : public engine::Node {
public:
    bool init() override;
    const std::vector<engine::RefPtr<SGChara>>& getCharaList() const { return _figures; }

    // `anchor` is the position of the square's tile on the board.
    void initEachCharaPos(engine::Vec2 anchor, CaravanDirection direction);  // puts the party on a square
    engine::Vec2 getRealPosition() const;  // returns the middle of the party, also during a walk
    CaravanDirection getDirection() const { return _direction; }

    // Lets the party walk. `legs` are the straight parts of the way. `onSquare` is called for each square that the
    // leader reaches, and `onStop` when the leader has arrived.
    void moveSquare(const std::vector<MoveActionInfo>& legs, std::function<void()> onSquare,
                    std::function<void()> onStop);
    // Returns the movements of the board during the last walk.
    const std::vector<CameraMoveInfo>& getCameraMoves() const { return _cameraMoves; }
    float getSecondsToWalk() const { return _secondsToWalk; }  // returns how long the leader walks

private:
    // Each of these functions returns an action that moves a figure: createWalk() along the whole way,
    // createLeaderLeg() straight on, and createTurn() around a corner.
    engine::IntervalAction* createWalk(std::size_t figure, const std::vector<MoveActionInfo>& legs,
                                       const std::function<void()>& onSquare);
    engine::IntervalAction* createLeaderLeg(CaravanDirection direction, int squares, float seconds,
                                            const std::function<void()>& onSquare);
    engine::IntervalAction* createTurn(std::size_t figure, CaravanDirection from, CaravanDirection to);
    // Returns an action that calls `onSquare`.
    engine::IntervalAction* createArrivalAtSquare(CaravanDirection direction, std::function<void()> onSquare);
    void playStepSound();                                            // plays the sound of a step, at each square
    void addCameraMove(float seconds, engine::Vec2 leaderDistance);  // lets the view follow the leader's walk

    std::vector<engine::RefPtr<SGChara>> _figures;
    CaravanDirection _direction = CaravanDirection::LowerLeft;
    std::vector<CameraMoveInfo> _cameraMoves;
    float _secondsToWalk = 0;
    unsigned _stepCount = 0;
};
