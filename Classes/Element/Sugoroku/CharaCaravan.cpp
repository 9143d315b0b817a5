#include "Element/Sugoroku/CharaCaravan.h"
#include "Service/Board/SugorokuService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/MathUtil.h"
#include "engine/base/Frame.h"
#include "engine/scene/Action.h"

using namespace engine;

static constexpr float turnSeconds = 1;

// The screen offset of one square, by CaravanDirection.
static constexpr Vec2 squareWays[] = {{-200, 120}, {200, 120}, {-200, -120}, {200, -120}};

// Where each figure stands beside the square's tile, by the direction in which the party looks.
static constexpr Vec2 formations[4][6] = {
    {{105, -49}, {200, -49}, {126, -106}, {265, -71}, {192, -141}, {285, -143}},
    {{110, -49}, {75, -99}, {20, -59}, {25, -134}, {-45, -69}, {-70, -131}},
    {{100, -44}, {120, 32}, {190, -39}, {175, 62}, {263, -6}, {255, 63}},
    {{100, -46}, {6, -29}, {77, 18}, {-67, -4}, {10, 61}, {-85, 51}},
};

static Vec2 squareWay(CaravanDirection direction) { return squareWays[static_cast<int>(direction)]; }
static Vec2 placeInLine(CaravanDirection direction, std::size_t figure) {
    return formations[static_cast<int>(direction)][figure];
}

bool CharaCaravan::init() {
    for (int id : sugoroku()->getTravellers()) {
        auto* figure = make<SGChara>(charaOf(id));
        figure->setScale(0.37f);
        _figures.push_back(figure);
    }
    return true;
}

void CharaCaravan::initEachCharaPos(Vec2 anchor, CaravanDirection direction) {
    _direction = direction;
    for (std::size_t i = 0; i < _figures.size(); ++i) {
        _figures[i]->setFace(BaseChara::FaceType::Wait);
        _figures[i]->place(anchor + placeInLine(direction, i), direction);
    }
}

Vec2 CharaCaravan::getRealPosition() const {
    constexpr Vec2 fromAnchorToMiddle{120, 0};
    if (_figures.empty()) return fromAnchorToMiddle;
    return _figures[0]->position() - placeInLine(_direction, 0) + fromAnchorToMiddle;
}

void CharaCaravan::moveSquare(const std::vector<MoveActionInfo>& legs, std::function<void()> onSquare,
                              std::function<void()> onStop) {
    _cameraMoves.clear();
    _secondsToWalk = 0;
    for (std::size_t i = 0; i < _figures.size(); ++i) {
        auto* walk = walkOf(i, legs, onSquare);
        if (i == 0) _secondsToWalk = walk->duration();
        _figures[i]->walk(walk);
    }
    scheduleOnce(this, "OnFinishMoveCB", _secondsToWalk, std::move(onStop));
}

// The walk of one figure. Only the leader's calls `onSquare` and moves the camera.
IntervalAction* CharaCaravan::walkOf(std::size_t figure, const std::vector<MoveActionInfo>& legs,
                                     const std::function<void()>& onSquare) {
    const float secondsPerSquare = PWUtils::MathUtil::getRandomReal(1.f, 1.5f) / 2;
    std::vector<IntervalAction*> walk;
    for (std::size_t i = 0; i < legs.size(); ++i) {
        auto [squares, direction, endGid] = legs[i];
        auto reached = [this, direction = direction, onSquare] {
            _direction = direction;
            playStep();
            onSquare();
        };
        const float seconds = secondsPerSquare * static_cast<float>(squares);
        if (i > 0 && legs[i - 1].direction != direction && squares > 0) {
            // The turn itself covers one square; the remaining squares still take the leg's whole time.
            walk.push_back(turnOf(figure, legs[i - 1].direction, direction));
            if (figure == 0) {
                followLeader(turnSeconds, squareWay(direction));
                walk.push_back(call(reached));
            }
            --squares;
        }
        if (squares == 0) continue;
        Vec2 way = squareWay(direction) * static_cast<float>(squares);
        if (figure > 0) {
            walk.push_back(moveBy(seconds, way));
        } else {
            followLeader(seconds, way);
            auto* square = sequence({delay(seconds / static_cast<float>(squares)), call(reached)});
            walk.push_back(together({moveBy(seconds, way), repeat(squares, square)}));
        }
    }
    return sequence(std::move(walk));
}

IntervalAction* CharaCaravan::turnOf(std::size_t figure, CaravanDirection from, CaravanDirection to) const {
    constexpr Vec2 hops[] = {{0, -10}, {10, 0}, {-10, 0}, {0, 10}};
    constexpr float quarter = turnSeconds / 4;
    std::vector<IntervalAction*> turn{
        moveBy(turnSeconds, squareWay(to) + placeInLine(to, figure) - placeInLine(from, figure))};
    Vec2 hop = hops[static_cast<int>(to)];
    if (figure > 1)
        turn.push_back(sequence({moveBy(quarter, hop / 9), moveBy(quarter, hop / 12), moveBy(quarter, -hop / 12),
                                 moveBy(quarter, -hop / 9)}));
    return together(std::move(turn));
}

// No two steps in a row sound the same.
void CharaCaravan::playStep() {
    constexpr float wholeToneUp = 1.1225f,
                    fourthDown = 0.7492f;  // which fit the music as well as the sound itself does
    constexpr float pitches[] = {1, wholeToneUp, fourthDown};
    sounds()->playEffect(Sound::step, false, pitches[_steps++ % std::size(pitches)]);
}

void CharaCaravan::followLeader(float seconds, Vec2 way) { _cameraMoves.push_back({seconds, -way}); }
