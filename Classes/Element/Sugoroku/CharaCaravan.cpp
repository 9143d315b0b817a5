#include "Element/Sugoroku/CharaCaravan.h"
#include "Service/Board/SugorokuService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/MathUtil.h"
#include "engine/base/Frame.h"
#include "engine/scene/Action.h"

using namespace engine;

static constexpr float turnSeconds = 1;
static constexpr std::size_t leaderIndex = 0;

// In the order of CaravanDirection.
static constexpr Vec2 squareDistances[] = {{-200, 120}, {200, 120}, {-200, -120}, {200, -120}};

// Where each figure stands, from the square's tile, with a row for each CaravanDirection.
static constexpr Vec2 formations[4][6] = {
    {{105, -49}, {200, -49}, {126, -106}, {265, -71}, {192, -141}, {285, -143}},
    {{110, -49}, {75, -99}, {20, -59}, {25, -134}, {-45, -69}, {-70, -131}},
    {{100, -44}, {120, 32}, {190, -39}, {175, 62}, {263, -6}, {255, 63}},
    {{100, -46}, {6, -29}, {77, 18}, {-67, -4}, {10, 61}, {-85, 51}},
};

static Vec2 squareDistance(CaravanDirection direction) { return squareDistances[static_cast<int>(direction)]; }
static Vec2 placeInFormation(CaravanDirection direction, std::size_t figure) {
    return formations[static_cast<int>(direction)][figure];
}

// SugorokuMap adds the figures to the board's ground, so that nearer buildings cover them.
bool CharaCaravan::init() {
    constexpr float scaleOnBoard = 0.37f;
    for (int id : sugoroku()->getTravellingIds()) {
        auto* figure = make<SGChara>(charaOf(id));
        figure->setScale(scaleOnBoard);
        _figures.push_back(figure);
    }
    return true;
}

void CharaCaravan::initEachCharaPos(Vec2 anchor, CaravanDirection direction) {
    _direction = direction;
    for (std::size_t i = 0; i < _figures.size(); ++i) {
        _figures[i]->setFace(BaseChara::FaceType::Wait);
        _figures[i]->putAt(anchor + placeInFormation(direction, i), direction);
    }
}

Vec2 CharaCaravan::getRealPosition() const {
    constexpr Vec2 fromAnchorToMiddle{120, 0};
    if (_figures.empty()) return fromAnchorToMiddle;
    return _figures[leaderIndex]->position() - placeInFormation(_direction, leaderIndex) + fromAnchorToMiddle;
}

// ---- Walking ----

namespace {

// A part of the way: a turn at a corner, which leads to the next square, or some squares straight on.
struct WalkPart {
    CaravanDirection oldDirection, direction;
    int squares;
    float seconds;

    bool isTurn() const { return oldDirection != direction; }
    Vec2 distance() const { return squareDistance(direction) * static_cast<float>(squares); }
};

}  // namespace

// Plans how one figure of the party walks. Each of the `legs` is a straight part of the way, up to the next corner.
// From a corner to the next square, the figure turns, which takes the same time for all figures. It walks the other
// squares at its own speed.
static std::vector<WalkPart> splitIntoParts(const std::vector<MoveActionInfo>& legs, float secondsPerSquare) {
    std::vector<WalkPart> way;
    for (std::size_t i = 0; i < legs.size(); ++i) {
        const CaravanDirection direction = legs[i].direction;
        const CaravanDirection oldDirection = i > 0 ? legs[i - 1].direction : direction;
        const bool beginsWithTurn = oldDirection != direction && legs[i].squares > 0;
        if (beginsWithTurn)
            way.push_back({.oldDirection = oldDirection, .direction = direction, .squares = 1, .seconds = turnSeconds});
        const int straightSquares = beginsWithTurn ? legs[i].squares - 1 : legs[i].squares;
        if (straightSquares == 0) continue;
        // After a turn, figures walk a little slower: if a leg has 4 squares, the turn leads to the first one, and the
        // figure takes the time of all 4 for the other 3.
        const float seconds = secondsPerSquare * static_cast<float>(legs[i].squares);
        way.push_back(
            {.oldDirection = direction, .direction = direction, .squares = straightSquares, .seconds = seconds});
    }
    return way;
}

// At corners, all figures but the first two sway a little to this side and back. That only looks livelier: the sides
// follow no rule.
static Vec2 getSwaySide(CaravanDirection newDirection) {
    constexpr Vec2 up{0, 1}, down{0, -1}, left{-1, 0}, right{1, 0};
    switch (newDirection) {
    case CaravanDirection::UpperLeft: return down;
    case CaravanDirection::UpperRight: return right;
    case CaravanDirection::LowerLeft: return left;
    case CaravanDirection::LowerRight: return up;
    }
    return {};
}

static IntervalAction* createSway(CaravanDirection newDirection) {
    constexpr float quarter = turnSeconds / 4;
    const Vec2 side = getSwaySide(newDirection);
    const Vec2 fastStep = side * 1.1111f, slowStep = side * 0.8333f;  // the figure is slower where it turns round
    return sequence(
        {moveBy(quarter, fastStep), moveBy(quarter, slowStep), moveBy(quarter, -slowStep), moveBy(quarter, -fastStep)});
}

static IntervalAction* createTurn(std::size_t figure, const WalkPart& turn) {
    const Vec2 oldPlace = placeInFormation(turn.oldDirection, figure);
    const Vec2 newPlace = placeInFormation(turn.direction, figure);
    IntervalAction* movement = moveBy(turn.seconds, turn.distance() + newPlace - oldPlace);
    const bool isAmongFirstTwo = figure < 2;
    return isAmongFirstTwo ? movement : together({movement, createSway(turn.direction)});
}

static IntervalAction* createArrivals(const WalkPart& part, const std::function<void(CaravanDirection)>& onSquare) {
    const float secondsPerSquare = part.seconds / static_cast<float>(part.squares);
    IntervalAction* arrival = call([onSquare, direction = part.direction] { onSquare(direction); });
    return repeat(part.squares, sequence({delay(secondsPerSquare), arrival}));
}

// Moves a figure all the way. `figure`: its place in the party's order; 0 is the leader. `onSquare`: called at each
// square, but only given for the leader.
static IntervalAction* createWalk(std::size_t figure, const std::vector<WalkPart>& way,
                                  const std::function<void(CaravanDirection)>& onSquare) {
    std::vector<IntervalAction*> walk;
    for (const WalkPart& part : way) {
        IntervalAction* movement = part.isTurn() ? createTurn(figure, part) : moveBy(part.seconds, part.distance());
        walk.push_back(onSquare ? together({movement, createArrivals(part, onSquare)}) : movement);
    }
    return sequence(std::move(walk));
}

static std::vector<CameraMoveInfo> getCameraMoves(const std::vector<WalkPart>& wayOfLeader) {
    std::vector<CameraMoveInfo> moves;
    for (const WalkPart& part : wayOfLeader) moves.push_back({part.seconds, -part.distance()});
    return moves;
}

// The party walks to its next stop. `legs`: the straight parts of the way. Each figure walks at its own speed, but the
// leader counts: `onSquare` is called when the leader reaches a square, and `onStop` when the leader arrives. Returns
// how long the leader walks, and how the board has to move so that the leader stays in view.
CharaCaravan::LeaderWalk CharaCaravan::moveSquare(const std::vector<MoveActionInfo>& legs,
                                                  const std::function<void()>& onSquare, std::function<void()> onStop) {
    const std::function<void(CaravanDirection)> onLeaderAtSquare = [this, onSquare](CaravanDirection direction) {
        _direction = direction;
        playStepSound();
        onSquare();
    };
    LeaderWalk leaderWalk;
    for (std::size_t i = 0; i < _figures.size(); ++i) {
        const bool isLeader = i == leaderIndex;
        const float secondsPerSquare = PWUtils::MathUtil::getRandomReal(0.5f, 0.75f);
        const std::vector<WalkPart> way = splitIntoParts(legs, secondsPerSquare);  // turns and straight parts
        IntervalAction* walk = createWalk(i, way, isLeader ? onLeaderAtSquare : nullptr);
        if (isLeader) leaderWalk = {.seconds = walk->duration(), .cameraMoves = getCameraMoves(way)};
        _figures[i]->walk(walk);
    }
    scheduleOnce(this, "OnFinishMoveCB", leaderWalk.seconds, std::move(onStop));  // others may still be walking
    return leaderWalk;
}

// Three pitches in turn fit the music.
void CharaCaravan::playStepSound() {
    constexpr float usual = 1, wholeToneUp = 1.1225f, fourthDown = 0.7492f;
    constexpr float pitches[] = {usual, wholeToneUp, fourthDown};
    sounds()->playEffect(Sound::step, false, pitches[_stepCount % std::size(pitches)]);
    ++_stepCount;
}
