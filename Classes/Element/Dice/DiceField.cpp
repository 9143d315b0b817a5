#include "Element/Dice/DiceField.h"
#include "GameEvents.h"
#include "Utils/MathUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include <algorithm>

using namespace engine;

static constexpr float edge = 100, longestRoll = 10;
static constexpr int spin = 1;  // an action tag
static constexpr Vec3 home{0, 968, 440}, up{0, 1, 0};
static constexpr Surface plastic{0.83f, 0.4f};

// A random one of a cube's 24 orientations, so that the way the dice are released favours no face.
static Rotation anyStand() {
    auto quarter = [] { return 90.f * static_cast<float>(PWUtils::MathUtil::getRandomInteger(0, 3)); };
    constexpr Vec3 faces[] = {{0, 0, 0}, {90, 0, 0}, {180, 0, 0}, {270, 0, 0}, {0, 0, 90}, {0, 0, 270}};
    return Rotation::byDegrees(faces[PWUtils::MathUtil::getRandomInteger(0, 5)]) *
           Rotation::byDegrees({0, quarter(), 0});
}

DiceField::DiceField(int count) : _count(count) {}

bool DiceField::init() {
    setPosition3D(home);
    setLights({{0, -400, 0}, {255, 255, 255}, {192, 143, 198}});
    // +x 6, -x 1, +y 2, -y 5, +z 3, -z 4
    std::array<SpriteFrame, 6> faces;
    std::ranges::transform(std::array{6, 1, 2, 5, 3, 4}, faces.begin(),
                           [](int pips) { return loadPicture("dice_" + std::to_string(pips) + ".png"); });
    for (int i = 0; i < _count; ++i) {
        auto* die = make<Cube>(edge, faces);
        die->setPosition3D({_count == 1 ? 320.f : 240.f + 160.f * static_cast<float>(i), -400, 0});
        die->setRotation3D({27.367805f, 27.367805f, 45});
        die->run(repeatForever(rotateBy3D(0.2f, {0, 150, 0})), spin);
        addChild(die);
        _dice.push_back(die);
    }
    return true;
}

void DiceField::throwDice(Vec2 flick) {
    constexpr float strength = 3.5f;
    Vec3 way{flick.x / 1.5f * strength, std::max(flick.y, 0.f) * strength, 0};
    run(sequence(
        {easeOut(together({moveBy3D(0.6f, way), sequence({delay(0.075f), moveBy3D(0.6f, {0, 750, 0})})}), 1.2f),
         delay(0.3f), call([this] { letGo(); })}));
    for (Cube* die : _dice) die->run(sequence({delay(0.6f), scaleTo(0, 0.9f), delay(0.3f), scaleTo(0.5f, 1)}));
}

// The cup is built in the field's own space, which is tilted so that the player looks into it; gravity follows the
// tilt.
void DiceField::letGo() {
    constexpr float floor = -392, radius = 280, height = 1920, toWall = 258.69f;
    constexpr Vec3 centre{320, 568, 0};
    setPosition3D({0, home.y - 200, home.z});
    setRotation3D({60, 0, 0});
    _cup = make<World3D>(Vec3{0, -5658.03f, 0});
    _cup->addFixedCylinder(radius, 1, {centre.x, floor, centre.z}, plastic);
    for (int wall = 0; wall < 8; ++wall) {
        Rotation turn = Rotation::byDegrees({0, 45.f * static_cast<float>(wall), 0});
        _cup->addFixedBox({1, height, radius * 0.76536685f}, centre + turn.apply({toWall, 0, 0}), turn, plastic);
    }
    for (std::size_t i = 0; i < _dice.size(); ++i) {
        Rotation start = Rotation::byDegrees({0, PWUtils::MathUtil::getRandomReal(0.f, 360.f), 0}) *
                         Rotation::byDegrees({27.367805f, 27.367805f, 45}) * anyStand();
        float beside = _dice.size() == 1 ? 0 : 120 * (static_cast<float>(i) - 0.5f);
        _dice[i]->stopActionByTag(spin);
        _cup->addBox({edge, edge, edge}, 0.8f, {{centre.x + beside, 300, 0}, start, {}, {}}, plastic, 0.45f);
    }
    setUpdating(true);
    update(0);  // or they would lie at the bottom for a frame
}

// A die that topples may be slow for a moment while it stands on its edge.
bool DiceField::haveAllStopped() const {
    constexpr float mostTilt = 2;
    if (_rollingTime > longestRoll) return true;
    for (int i = 0; i < _count; ++i) {
        auto body = _cup->body(i);
        if (body.position.y > -320 || body.velocity.length() > 10 || body.spin.length() > 1.5f) return false;
        if (facing(body.rotation, up).tilt > mostTilt) return false;
    }
    return true;
}

void DiceField::update(float seconds) {
    _cup->step(seconds);
    _rollingTime += seconds;
    for (int i = 0; i < _count; ++i) {
        auto body = _cup->body(i);
        _dice[static_cast<std::size_t>(i)]->setPosition3D(body.position);
        _dice[static_cast<std::size_t>(i)]->setOrientation(body.rotation);
    }
    if (!haveAllStopped()) return;
    setUpdating(false);
    scheduleOnce(this, "hideDiceDelay", 0.5f, [this] { dispatchEvent(GameEvent::onDiceStop, getResultList()); });
}

std::vector<int> DiceField::getResultList() const {
    constexpr int pips[] = {6, 1, 2, 5, 3, 4};
    std::vector<int> results;
    for (int i = 0; i < _count; ++i) results.push_back(pips[facing(_cup->body(i).rotation, up).face]);
    return results;
}
