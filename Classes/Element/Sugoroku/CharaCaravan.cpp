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

// How far the next square is in each direction, in the order of CaravanDirection.
static constexpr Vec2 squareDistances[] = {{-200, 120}, {200, 120}, {-200, -120}, {200, -120}};

// The place of each figure in the formation, measured from the square's tile. There is one formation for each direction
// in which the party can look.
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

// Creates the figures of the characters who travel on this board, the leader first.
bool CharaCaravan::init() {
    constexpr float scaleOnBoard = 0.37f;
    for (int id : sugoroku()->getTravellers()) {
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

// Lets all figures walk, each at its own speed. `onSquare` is called at each square that the leader reaches, and
// `onStop` when the leader has arrived.
void CharaCaravan::moveSquare(const std::vector<MoveActionInfo>& legs, std::function<void()> onSquare,
                              std::function<void()> onStop) {
    _cameraMoves.clear();
    _secondsToWalk = 0;
    for (std::size_t i = 0; i < _figures.size(); ++i) {
        IntervalAction* walk = createWalk(i, legs, onSquare);  // the leader's walk also fills _cameraMoves
        if (i == leaderIndex) _secondsToWalk = walk->duration();
        _figures[i]->walk(walk);
    }
    scheduleOnce(this, "OnFinishMoveCB", _secondsToWalk, std::move(onStop));  // the other figures may still walk then
}

// Creates the walk of one figure. It consists of legs, each some squares in one direction, with a turn around the
// corner between two legs.
IntervalAction* CharaCaravan::createWalk(std::size_t figure, const std::vector<MoveActionInfo>& legs,
                                         const std::function<void()>& onSquare) {
    const bool isLeader = figure == leaderIndex;
    const float secondsPerSquare = PWUtils::MathUtil::getRandomReal(1.f, 1.5f) / 2;  // each figure has its own speed
    std::vector<IntervalAction*> walk;
    for (std::size_t i = 0; i < legs.size(); ++i) {
        const CaravanDirection direction = legs[i].direction;
        const CaravanDirection oldDirection = i > 0 ? legs[i - 1].direction : direction;
        const int squares = legs[i].squares;
        const bool beginsWithTurn = oldDirection != direction && squares > 0;  // the turn leads to the first square
        if (beginsWithTurn) walk.push_back(createTurn(figure, oldDirection, direction));
        if (beginsWithTurn && isLeader) walk.push_back(createArrivalAtSquare(direction, onSquare));

        const int straightSquares = beginsWithTurn ? squares - 1 : squares;
        if (straightSquares == 0) continue;
        // After a turn, which has covered the first square, the other squares take the time for all squares. So the
        // figure is slower then.
        const float seconds = secondsPerSquare * static_cast<float>(squares);
        if (isLeader)
            walk.push_back(createLeaderLeg(direction, straightSquares, seconds, onSquare));
        else
            walk.push_back(moveBy(seconds, squareDistance(direction) * static_cast<float>(straightSquares)));
    }
    return sequence(std::move(walk));
}

// Returns an action with which the leader walks straight on. `onSquare` is called at each square on the way.
IntervalAction* CharaCaravan::createLeaderLeg(CaravanDirection direction, int squares, float seconds,
                                              const std::function<void()>& onSquare) {
    const Vec2 distance = squareDistance(direction) * static_cast<float>(squares);
    addCameraMove(seconds, distance);  // lets the view follow the leader
    const float secondsPerSquare = seconds / static_cast<float>(squares);
    IntervalAction* square = sequence({delay(secondsPerSquare), createArrivalAtSquare(direction, onSquare)});
    return together({moveBy(seconds, distance), repeat(squares, square)});
}

// Returns an action that takes no time. It runs at the moment when the leader reaches a square.
IntervalAction* CharaCaravan::createArrivalAtSquare(CaravanDirection direction, std::function<void()> onSquare) {
    return call([this, direction, onSquare = std::move(onSquare)] {
        _direction = direction;
        playStepSound();
        onSquare();
    });
}

// Returns an action with which a figure sways to the side and back. Most figures do so while the party turns.
static IntervalAction* createSway(CaravanDirection newDirection) {
    constexpr Vec2 sides[] = {{0, -10}, {10, 0}, {-10, 0}, {0, 10}};  // in the order of CaravanDirection
    constexpr float quarter = turnSeconds / 4;
    const Vec2 side = sides[static_cast<int>(newDirection)];
    const Vec2 longStep = side / 9, shortStep = side / 12;  // the figure slows down towards the side
    return sequence({moveBy(quarter, longStep), moveBy(quarter, shortStep), moveBy(quarter, -shortStep),
                     moveBy(quarter, -longStep)});
}

// Leads a figure around a corner: to the next square, and to its place in the party's formation for the new direction.
IntervalAction* CharaCaravan::createTurn(std::size_t figure, CaravanDirection from, CaravanDirection to) {
    if (figure == leaderIndex) addCameraMove(turnSeconds, squareDistance(to));  // the view follows the leader
    const Vec2 distance = squareDistance(to) + placeInFormation(to, figure) - placeInFormation(from, figure);
    IntervalAction* turn = moveBy(turnSeconds, distance);
    const bool isAmongFirstTwo = figure < 2;
    return isAmongFirstTwo ? turn : together({turn, createSway(to)});
}

// Plays the sound of a step, in three pitches in turn, which all fit the music.
void CharaCaravan::playStepSound() {
    constexpr float usual = 1, wholeToneUp = 1.1225f, fourthDown = 0.7492f;
    constexpr float pitches[] = {usual, wholeToneUp, fourthDown};
    sounds()->playEffect(Sound::step, false, pitches[_stepCount % std::size(pitches)]);
    ++_stepCount;
}

void CharaCaravan::addCameraMove(float seconds, Vec2 leaderDistance) {
    _cameraMoves.push_back({seconds, -leaderDistance});
}
