#include "engine/draw/Particles.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/PictureBeside.h"
#include "engine/io/PropertyList.h"
#include <algorithm>
#include <random>

namespace engine {

namespace {

constexpr float degree = static_cast<float>(M_PI / 180);
constexpr float endless = -1;

// A random value: a middle, and how far it may vary to either side.
struct Spread {
    float middle = 0, variance = 0;
};
using Colors = std::array<Spread, 4>;

// An emitter's settings from its property list. Sizes are in points, angles in degrees counter-clockwise.
struct Rules {
    float duration = endless;
    int most = 0;
    bool isCircling = false;  // particles orbit the emitter instead of flying off
    bool isCarried = false;   // particles move along with the emitter
    Blend blend = Blend::Normal;
    SpriteFrame picture;  // plain squares without one
    Vec2 gravity, area;
    Spread life, angle, startSize, endSize, startTurn, endTurn;
    Spread speed, pull, swirl;               // for flying particles
    Spread outerRadius, innerRadius, orbit;  // for circling particles
    Colors startColor, endColor;
};

constexpr struct {
    const char *middle, *variance;
    Spread Rules::* spread;
} numbers[] = {
    {"particleLifespan", "particleLifespanVariance", &Rules::life},
    {"angle", "angleVariance", &Rules::angle},
    {"startParticleSize", "startParticleSizeVariance", &Rules::startSize},
    {"finishParticleSize", "finishParticleSizeVariance", &Rules::endSize},
    {"rotationStart", "rotationStartVariance", &Rules::startTurn},
    {"rotationEnd", "rotationEndVariance", &Rules::endTurn},
    {"speed", "speedVariance", &Rules::speed},
    {"radialAcceleration", "radialAccelVariance", &Rules::pull},
    {"tangentialAcceleration", "tangentialAccelVariance", &Rules::swirl},
    {"maxRadius", "maxRadiusVariance", &Rules::outerRadius},
    {"minRadius", "minRadiusVariance", &Rules::innerRadius},
    {"rotatePerSecond", "rotatePerSecondVariance", &Rules::orbit},
};

Colors readColors(const Value& list, const std::string& name) {
    const char* parts[] = {"Red", "Green", "Blue", "Alpha"};
    Colors colors;
    for (int i = 0; i < 4; ++i)
        colors[i] = {list[name + parts[i]].asFloat(), list[name + "Variance" + parts[i]].asFloat()};
    return colors;
}

Rules readRules(const std::string& plist) {
    Rules rules;
    std::optional<Value> read = readPropertyList(plist);
    if (!read) {
        logWarning("The particles %s are missing or broken", plist.c_str());
        return rules;
    }
    const Value& list = *read;
    rules.duration = list["duration"].asFloat();
    rules.most = std::clamp(list["maxParticles"].asInt(), 0, 10000);
    rules.isCircling = list["emitterType"].asInt() == 1;
    rules.isCarried = list["positionType"].asInt() != 0;
    rules.blend = list["blendFuncDestination"].asInt() == 1 ? Blend::Add : Blend::Normal;
    rules.gravity = {list["gravityx"].asFloat(), list["gravityy"].asFloat()};
    rules.area = {list["sourcePositionVariancex"].asFloat(), list["sourcePositionVariancey"].asFloat()};
    for (auto& [middle, variance, spread] : numbers) rules.*spread = {list[middle].asFloat(), list[variance].asFloat()};
    rules.startColor = readColors(list, "startColor");
    rules.endColor = readColors(list, "finishColor");
    rules.picture = loadPicture(pictureBeside(plist, list["textureFileName"].asText()));
    return rules;
}

// A value that changes linearly over time.
template <class T> struct Course {
    T now, change;  // the change is per second
    Course() = default;
    Course(T from, T to, float seconds) : now(from), change((to - from) * (1 / seconds)) {}
    void step(float seconds) { now = now + change * seconds; }
};

struct Tint {
    float r = 0, g = 0, b = 0, a = 0;
    Tint operator+(Tint o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    Tint operator-(Tint o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    Tint operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
};

struct Particle {
    float left;  // seconds to live
    Vec2 place, speed;
    float pull, swirl;
    Course<float> size, turn, orbit, radius;
    Course<Tint> tint;
};

}  // namespace

struct Particles::Emitter {
    Rules rules;
    std::vector<Particle> flying;
    float elapsed = 0, due = 0;  // due: the fraction of the next particle that has accumulated
    bool isEmitting = false;
    Transform lastToWorld;
    std::minstd_rand random{randomSeed()};
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices;

    float pick(Spread spread) {
        return spread.middle + std::uniform_real_distribution<float>(-1, 1)(random) * spread.variance;
    }
    Tint pick(const Colors& c) { return {pick(c[0]), pick(c[1]), pick(c[2]), pick(c[3])}; }

    Particle emit() {
        Particle p{};
        float life = p.left = std::max(pick(rules.life), 0.01f);
        p.place = {pick(Spread{0, rules.area.x}), pick(Spread{0, rules.area.y})};
        p.size = {std::max(pick(rules.startSize), 0.f), std::max(pick(rules.endSize), 0.f), life};
        p.turn = {pick(rules.startTurn), pick(rules.endTurn), life};
        p.tint = {pick(rules.startColor), pick(rules.endColor), life};
        float angle = pick(rules.angle);
        if (rules.isCircling) {
            p.orbit = {angle, angle + pick(rules.orbit) * life, life};
            p.radius = {pick(rules.outerRadius), pick(rules.innerRadius), life};
        } else {
            p.speed = Vec2{std::cos(angle * degree), std::sin(angle * degree)} * pick(rules.speed);
            p.pull = pick(rules.pull);
            p.swirl = pick(rules.swirl);
        }
        return p;
    }

    void emitFor(float seconds) {
        elapsed += seconds;
        if (rules.duration >= 0 && elapsed > rules.duration) isEmitting = false;
        due += seconds * static_cast<float>(rules.most) / std::max(rules.life.middle, 0.01f);
        for (; due >= 1; --due)
            if (static_cast<int>(flying.size()) < rules.most) flying.push_back(emit());
    }

    void move(Particle& p, float seconds) {
        p.left -= seconds;
        p.size.step(seconds);
        p.turn.step(seconds);
        p.tint.step(seconds);
        if (rules.isCircling) {
            p.orbit.step(seconds);
            p.radius.step(seconds);
            p.place = Vec2{std::cos(p.orbit.now * degree), std::sin(p.orbit.now * degree)} * p.radius.now;
            return;
        }
        float distance = p.place.length();
        Vec2 outwards = distance > 0 ? p.place / distance : Vec2{};
        p.speed += (rules.gravity + outwards * p.pull + Vec2{-outwards.y, outwards.x} * p.swirl) * seconds;
        p.place += p.speed * seconds;
    }

    void addQuad(const Particle& p) {
        float half = p.size.now / 2, angle = p.turn.now * degree;
        Vec2 along{std::cos(angle) * half, std::sin(angle) * half}, up{-along.y, along.x};
        auto texels = rules.picture ? rules.picture.texels() : std::array<Vec2, 4>{};
        Tint t = p.tint.now;
        Color color = Color::fromFloats(t.r, t.g, t.b, t.a);
        auto first = static_cast<std::uint16_t>(vertices.size());
        vertices.push_back({p.place - along - up, texels[0], color});
        vertices.push_back({p.place + along - up, texels[1], color});
        vertices.push_back({p.place + along + up, texels[2], color});
        vertices.push_back({p.place - along + up, texels[3], color});
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<std::uint16_t>(first + corner));
    }
};

Particles::Particles() {
    SeparateRandomness separate;
    _emitter = std::make_unique<Emitter>();
}
Particles::~Particles() = default;

void Particles::load(const std::string& plist) {
    _emitter->rules = readRules(plist);
    restart();
}

void Particles::restart() {
    _emitter->flying.clear();
    _emitter->elapsed = _emitter->due = 0;
    _emitter->isEmitting = true;
}

void Particles::stop() { _emitter->isEmitting = false; }
void Particles::setDuration(float seconds) { _emitter->rules.duration = seconds; }
int Particles::count() const { return static_cast<int>(_emitter->flying.size()); }

void Particles::onEnter() {
    Node::onEnter();
    _emitter->lastToWorld = toWorld();
    setUpdating(true);
}

void Particles::update(float seconds) {
    Emitter& emitter = *_emitter;
    Transform world = toWorld();
    if (!emitter.rules.isCarried && !emitter.rules.isCircling && world != emitter.lastToWorld) {
        Transform staying = world.inverse() * emitter.lastToWorld;
        for (Particle& p : emitter.flying) p.place = staying.apply(p.place);
    }
    emitter.lastToWorld = world;

    for (Particle& p : emitter.flying) emitter.move(p, seconds);
    std::erase_if(emitter.flying, [](const Particle& p) { return p.left <= 0; });
    if (emitter.isEmitting) emitter.emitFor(seconds);
    if (_removedWhenFinished && !emitter.isEmitting && emitter.flying.empty()) removeFromParent();
}

void Particles::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    _emitter->vertices.clear();
    _emitter->indices.clear();
    for (const Particle& p : _emitter->flying) _emitter->addQuad(p);
    canvas.triangles(_emitter->rules.picture.texture, _emitter->vertices, _emitter->indices, toWorld, tint,
                     _emitter->rules.blend);
}

}  // namespace engine
