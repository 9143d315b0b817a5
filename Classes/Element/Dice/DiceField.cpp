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
static constexpr Vec3 tilted{27.367805f, 27.367805f, 45};  // in degrees; three faces of a die are visible
static constexpr Vec3 cupCentre{320, 568, 0};
static constexpr Surface plastic{0.83f, 0.4f};
static constexpr std::array pipsOfFaces{6, 1, 2, 5, 3, 4};  // in the order of Cube's faces

// Each face is equally likely on top.
static Rotation turnToRandomFace() {
    constexpr Vec3 faces[] = {{0, 0, 0}, {90, 0, 0}, {180, 0, 0}, {270, 0, 0}, {0, 0, 90}, {0, 0, 270}};
    const int quarterTurns = PWUtils::MathUtil::getRandomInteger(0, 3);
    const int face = PWUtils::MathUtil::getRandomInteger(0, 5);
    return Rotation::byDegrees(faces[face]) * Rotation::byDegrees({0, 90.f * static_cast<float>(quarterTurns), 0});
}

DiceField::DiceField(int count) : _count(count) {}

static std::array<SpriteFrame, 6> loadFaces() {
    std::array<SpriteFrame, 6> faces;
    for (std::size_t face = 0; face < faces.size(); ++face)
        faces[face] = loadPicture("dice_" + std::to_string(pipsOfFaces[face]) + ".png");
    return faces;
}

// Shows the dice in the middle of the screen, side by side. They spin until the player flicks them.
bool DiceField::init() {
    setPosition3D(home);
    setLights({/*direction=*/{0, -400, 0}, /*color=*/{255, 255, 255}, /*ambient=*/{192, 143, 198}});
    const std::array<SpriteFrame, 6> faces = loadFaces();
    constexpr float screenHeight = 1136;
    // The dice are placed relative to this node, which is at the left edge of the screen, and far above its middle. So
    // x counts from the left edge, and y leads back down to the middle.
    constexpr float y = screenHeight / 2 - home.y;
    constexpr float xOfSingleDie = 320, xOfLeftDie = 240, distanceBetweenDice = 160;  // the screen is 640 wide
    for (int i = 0; i < _count; ++i) {
        auto* die = make<Cube>(edge, faces);
        const float x = _count == 1 ? xOfSingleDie : xOfLeftDie + distanceBetweenDice * static_cast<float>(i);
        die->setPosition3D({x, y, 0});
        die->setRotation3D(tilted);  // so that the player sees three faces
        die->run(repeatForever(rotateBy3D(0.2f, {0, 150, 0})), spinTag);
        addChild(die);
        _dice.push_back(die);
    }
    return true;
}

static constexpr float flightSeconds = 0.6f, secondsAtTop = 0.3f;

// Makes the die look further away.
static void shrinkAtTop(Cube* die) {
    constexpr float scaleAtTop = 0.9f, usualScale = 1, secondsToFall = 0.5f;
    die->run(sequence(
        {delay(flightSeconds), scaleTo(0, scaleAtTop), delay(secondsAtTop), scaleTo(secondsToFall, usualScale)}));
}

// The flicked dice fly up, stay there for a moment, and then fall into the cup.
void DiceField::throwDice(Vec2 flick) {
    constexpr float strength = 3.5f, sidewaysDamping = 1.5f;
    const Vec3 flickedDistance{flick.x / sidewaysDamping * strength, std::max(flick.y, 0.f) * strength, 0};
    // The dice follow the flick, but never down. A little later, they also begin to rise by a fixed height: even a weak
    // flick throws them up.
    constexpr float secondsUntilRise = 0.075f, height = 750, easing = 1.2f;
    IntervalAction* rise = sequence({delay(secondsUntilRise), moveBy3D(flightSeconds, {0, height, 0})});
    IntervalAction* flight = easeOut(together({moveBy3D(flightSeconds, flickedDistance), rise}), easing);
    run(sequence({flight, delay(secondsAtTop), call([this] { dropIntoCup(); })}));  // moves all dice together
    for (Cube* die : _dice) shrinkAtTop(die);
}

// The dice roll in an invisible cup: a round floor within eight walls.
static World3D* createCup() {
    constexpr float floorY = -392, radius = 280, height = 1920;
    constexpr Vec3 gravity{0, -5658.03f, 0};  // in units a second squared; a die is 100 units wide
    auto* cup = make<World3D>(gravity);
    cup->addFixedCylinder(radius, 1, {cupCentre.x, floorY, cupCentre.z}, plastic);

    constexpr int wallCount = 8;
    constexpr float degreesBetweenWalls = 45;
    // The octagon's corners lie on the floor's edge.
    constexpr float distanceToWall = 258.69f;          // radius * cos(22.5°)
    constexpr float wallWidth = radius * 0.76536685f;  // radius * 2 * sin(22.5°)
    for (int wall = 0; wall < wallCount; ++wall) {
        const Rotation turn = Rotation::byDegrees({0, degreesBetweenWalls * static_cast<float>(wall), 0});
        const Vec3 position = cupCentre + turn.apply({distanceToWall, 0, 0});
        cup->addFixedBox({1, height, wallWidth}, position, turn, plastic);
    }
    return cup;
}

static void addFallingDie(World3D* cup, Vec3 position) {
    constexpr float mass = 0.8f, angularFactor = 0.45f;
    const Rotation randomFace = turnToRandomFace();
    const Rotation tilt = Rotation::byDegrees(tilted);  // a flat landing would hardly make it roll
    const Rotation randomDirection = Rotation::byDegrees({0, PWUtils::MathUtil::getRandomReal(0.f, 360.f), 0});
    const Rotation rotation = randomDirection * tilt * randomFace;  // applied from right to left
    const World3D::Body start{.position = position, .rotation = rotation};
    cup->addBox({edge, edge, edge}, mass, start, plastic, angularFactor);
}

// From now on, a simulation moves the dice: each follows a body that falls into the cup and rolls there.
void DiceField::dropIntoCup() {
    showFromAbove();
    _cup = createCup();
    constexpr float startY = 300, distanceBetweenDice = 120;
    float x = cupCentre.x - distanceBetweenDice * static_cast<float>(_count - 1) / 2;
    for (Cube* die : _dice) {
        die->stopActionByTag(spinTag);
        addFallingDie(_cup, {x, startY, cupCentre.z});  // the new body gets the die's index
        x += distanceBetweenDice;
    }
    setUpdating(true);
    updateDicePositions();  // else this frame would show the old positions
}

void DiceField::showFromAbove() {
    constexpr float belowHome = 200, tiltTowardsPlayer = 60;
    setPosition3D({home.x, home.y - belowHome, home.z});
    setRotation3D({tiltTowardsPlayer, 0, 0});
}

bool DiceField::haveAllStopped() const {
    // The middle of a die on the floor is below maxY, that of a die on top of the other one above it.
    constexpr float maxY = -320, maxSpeed = 10, maxSpin = 1.5f;
    constexpr float maxTilt = 2;      // in degrees
    constexpr float maxSeconds = 10;  // then the throw ends, even if a die is stuck on its edge
    if (_rollingSeconds > maxSeconds) return true;
    for (int i = 0; i < _count; ++i) {
        const World3D::Body die = _cup->body(i);
        const bool liesFlat = die.position.y <= maxY && faceTowards(die.rotation, up).tilt <= maxTilt;
        const bool isSlow = die.velocity.length() <= maxSpeed && die.spin.length() <= maxSpin;
        if (!liesFlat || !isSlow) return false;
    }
    return true;
}

// Called in each frame while the dice roll. When they lie still, the player has a moment to read the numbers, and then
// the game goes on with them.
void DiceField::update(float seconds) {
    _cup->step(seconds);  // simulates how the dice fall and roll
    _rollingSeconds += seconds;
    updateDicePositions();
    if (!haveAllStopped()) return;
    setUpdating(false);
    constexpr float secondsToRead = 0.5f;
    scheduleOnce(this, "hideDiceDelay", secondsToRead,
                 [this] { dispatchEvent(GameEvent::onDiceStop, getResultList()); });
}

void DiceField::updateDicePositions() {
    for (std::size_t i = 0; i < _dice.size(); ++i) {
        const World3D::Body body = _cup->body(static_cast<int>(i));
        _dice[i]->setPosition3D(body.position);
        _dice[i]->setOrientation(body.rotation);
    }
}

std::vector<int> DiceField::getResultList() const {
    std::vector<int> results;
    for (int i = 0; i < _count; ++i) {
        const int upperFace = faceTowards(_cup->body(i).rotation, up).face;
        results.push_back(pipsOfFaces[upperFace]);
    }
    return results;
}
