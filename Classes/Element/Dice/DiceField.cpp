#include "Element/Dice/DiceField.h"
#include "GameEvents.h"
#include "Utils/MathUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include <algorithm>

using namespace engine;

static constexpr float edge = 100;
static constexpr int spinTag = 1;
static constexpr Vec3 home{0, 968, 440}, up{0, 1, 0};
static constexpr Vec3 tilted{27.367805f, 27.367805f, 45};  // in degrees: a die that shows three faces
static constexpr Surface plastic{0.83f, 0.4f};
static constexpr std::array pipsOfFaces{6, 1, 2, 5, 3, 4};  // in the order of Cube's faces

// One of a cube's 24 orientations: each face is on top with the same probability.
static Rotation randomOrientation() {
    auto randomQuarterTurn = [] { return 90.f * static_cast<float>(PWUtils::MathUtil::getRandomInteger(0, 3)); };
    constexpr Vec3 faces[] = {{0, 0, 0}, {90, 0, 0}, {180, 0, 0}, {270, 0, 0}, {0, 0, 90}, {0, 0, 270}};
    return Rotation::byDegrees(faces[PWUtils::MathUtil::getRandomInteger(0, 5)]) *
           Rotation::byDegrees({0, randomQuarterTurn(), 0});
}

DiceField::DiceField(int count) : _count(count) {}

bool DiceField::init() {
    setPosition3D(home);
    setLights({{0, -400, 0}, {255, 255, 255}, {192, 143, 198}});
    std::array<SpriteFrame, 6> faces;
    for (std::size_t face = 0; face < faces.size(); ++face)
        faces[face] = loadPicture("dice_" + std::to_string(pipsOfFaces[face]) + ".png");
    for (int i = 0; i < _count; ++i) {
        auto* die = make<Cube>(edge, faces);
        const float x = _count == 1 ? 320.f : 240.f + 160.f * static_cast<float>(i);
        die->setPosition3D({x, -400, 0});
        die->setRotation3D(tilted);
        die->run(repeatForever(rotateBy3D(0.2f, {0, 150, 0})), spinTag);
        addChild(die);
        _dice.push_back(die);
    }
    return true;
}

void DiceField::throwDice(Vec2 flick) {
    constexpr float strength = 3.5f;
    const Vec3 distance{flick.x / 1.5f * strength, std::max(flick.y, 0.f) * strength, 0};
    IntervalAction* rise = sequence({delay(0.075f), moveBy3D(0.6f, {0, 750, 0})});
    IntervalAction* flight = easeOut(together({moveBy3D(0.6f, distance), rise}), 1.2f);
    run(sequence({flight, delay(0.3f), call([this] { dropIntoCup(); })}));
    for (Cube* die : _dice) die->run(sequence({delay(0.6f), scaleTo(0, 0.9f), delay(0.3f), scaleTo(0.5f, 1)}));
}

// Tilts this node, so that the player looks into the cup from above. The simulation takes place in the node's own
// space: there the cup is upright, and gravity points down.
void DiceField::dropIntoCup() {
    constexpr float floorY = -392, radius = 280, height = 1920;
    constexpr Vec3 centre{320, 568, 0}, gravity{0, -5658.03f, 0};
    setPosition3D({0, home.y - 200, home.z});
    setRotation3D({60, 0, 0});
    _cup = make<World3D>(gravity);
    _cup->addFixedCylinder(radius, 1, {centre.x, floorY, centre.z}, plastic);

    // The eight walls form an octagon, whose corners lie on the edge of the floor.
    constexpr int wallCount = 8;
    constexpr float wallWidth = radius * 0.76536685f, distanceToWall = 258.69f;
    for (int wall = 0; wall < wallCount; ++wall) {
        const Rotation turn = Rotation::byDegrees({0, 45.f * static_cast<float>(wall), 0});
        const Vec3 position = centre + turn.apply({distanceToWall, 0, 0});
        _cup->addFixedBox({1, height, wallWidth}, position, turn, plastic);
    }

    constexpr float mass = 0.8f, angularFactor = 0.45f;
    for (std::size_t i = 0; i < _dice.size(); ++i) {
        const Rotation start = Rotation::byDegrees({0, PWUtils::MathUtil::getRandomReal(0.f, 360.f), 0}) *
                               Rotation::byDegrees(tilted) * randomOrientation();
        const float offset = _dice.size() == 1 ? 0 : 120 * (static_cast<float>(i) - 0.5f);
        _dice[i]->stopActionByTag(spinTag);
        _cup->addBox({edge, edge, edge}, mass, {{centre.x + offset, 300, 0}, start, {}, {}}, plastic, angularFactor);
    }
    setUpdating(true);
    update(0);  // moves the dice to their start: else they would be drawn elsewhere for one frame
}

// Whether each die lies flat on the floor and hardly moves. A slow die may still stand on an edge, and topple next.
bool DiceField::haveAllStopped() const {
    constexpr float maxSeconds = 10;  // a die that is stuck counts as it lies
    constexpr float maxY = -320, maxSpeed = 10, maxSpin = 1.5f, maxTilt = 2;
    if (_rollingTime > maxSeconds) return true;
    for (int i = 0; i < _count; ++i) {
        const World3D::Body die = _cup->body(i);
        const bool isOnFloor = die.position.y <= maxY && facing(die.rotation, up).tilt <= maxTilt;
        const bool isSlow = die.velocity.length() <= maxSpeed && die.spin.length() <= maxSpin;
        if (!isOnFloor || !isSlow) return false;
    }
    return true;
}

void DiceField::update(float seconds) {
    _cup->step(seconds);
    _rollingTime += seconds;
    placeDice();
    if (!haveAllStopped()) return;
    setUpdating(false);
    scheduleOnce(this, "hideDiceDelay", 0.5f, [this] { dispatchEvent(GameEvent::onDiceStop, getResultList()); });
}

// Draws the dice where they are in the simulation.
void DiceField::placeDice() {
    for (std::size_t i = 0; i < _dice.size(); ++i) {
        const World3D::Body body = _cup->body(static_cast<int>(i));
        _dice[i]->setPosition3D(body.position);
        _dice[i]->setOrientation(body.rotation);
    }
}

std::vector<int> DiceField::getResultList() const {
    std::vector<int> results;
    for (int i = 0; i < _count; ++i) {
        const int upperFace = facing(_cup->body(i).rotation, up).face;
        results.push_back(pipsOfFaces[upperFace]);
    }
    return results;
}
