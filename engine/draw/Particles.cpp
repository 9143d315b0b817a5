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

// From `middle` - `variance` to `middle` + `variance`.
struct Spread {
    float middle = 0, variance = 0;
};
using ColorSpread = std::array<Spread, 4>;

// Sizes are in points, angles in degrees counter-clockwise.
struct Settings {
    float duration = endless;
    int maxParticles = 0;
    bool particlesOrbit = false;
    bool particlesFollow = false;
    Blend blend = Blend::Normal;
    SpriteFrame picture;  // empty: plain squares
    Vec2 gravity;
    Vec2 area;  // the largest distance from the emitter at which particles begin
    Spread life, angle, startSize, endSize, startRotation, endRotation;
    Spread speed, radialAcceleration, tangentialAcceleration;  // unless particlesOrbit
    Spread startRadius, endRadius, degreesPerSecond;           // if particlesOrbit
    ColorSpread startColor, endColor;
};

// Each particle gets random values from these ranges.
void readSpreads(Settings& settings, const Value& list) {
    auto read = [&](const char* middle, const char* variance) {
        return Spread{list[middle].asFloat(), list[variance].asFloat()};
    };
    settings.life = read("particleLifespan", "particleLifespanVariance");
    settings.angle = read("angle", "angleVariance");
    settings.startSize = read("startParticleSize", "startParticleSizeVariance");
    settings.endSize = read("finishParticleSize", "finishParticleSizeVariance");
    settings.startRotation = read("rotationStart", "rotationStartVariance");
    settings.endRotation = read("rotationEnd", "rotationEndVariance");
    settings.speed = read("speed", "speedVariance");
    settings.radialAcceleration = read("radialAcceleration", "radialAccelVariance");
    settings.tangentialAcceleration = read("tangentialAcceleration", "tangentialAccelVariance");
    settings.startRadius = read("maxRadius", "maxRadiusVariance");
    settings.endRadius = read("minRadius", "minRadiusVariance");
    settings.degreesPerSecond = read("rotatePerSecond", "rotatePerSecondVariance");
}

ColorSpread readColors(const Value& list, const std::string& name) {
    const char* channels[] = {"Red", "Green", "Blue", "Alpha"};
    ColorSpread colors;
    for (int i = 0; i < 4; ++i)
        colors[i] = {list[name + channels[i]].asFloat(), list[name + "Variance" + channels[i]].asFloat()};
    return colors;
}

// How the particles of an effect look and move.
Settings readSettings(const std::string& plist) {
    Settings settings;
    const std::optional<Value> contents = readPropertyList(plist);
    if (!contents) {
        logWarning("The particles %s are missing or broken", plist.c_str());
        return settings;
    }
    const Value& list = *contents;
    settings.duration = list["duration"].asFloat();
    settings.maxParticles = std::clamp(list["maxParticles"].asInt(), 0, 10000);
    constexpr int radialEmitter = 1, freePosition = 0, addToDestination = 1;  // as in particle files
    settings.particlesOrbit = list["emitterType"].asInt() == radialEmitter;
    settings.particlesFollow = list["positionType"].asInt() != freePosition;
    settings.blend = list["blendFuncDestination"].asInt() == addToDestination ? Blend::Add : Blend::Normal;
    settings.gravity = {list["gravityx"].asFloat(), list["gravityy"].asFloat()};
    settings.area = {list["sourcePositionVariancex"].asFloat(), list["sourcePositionVariancey"].asFloat()};
    readSpreads(settings, list);
    settings.startColor = readColors(list, "startColor");
    settings.endColor = readColors(list, "finishColor");
    settings.picture = loadPicture(pictureBeside(plist, list["textureFileName"].asText()));
    return settings;
}

template <class T> struct Changing {
    T now, changePerSecond;
    Changing() = default;
    Changing(T from, T to, float seconds) : now(from), changePerSecond((to - from) * (1 / seconds)) {}
    void step(float seconds) { now = now + changePerSecond * seconds; }
};

struct Tint {
    float r = 0, g = 0, b = 0, a = 0;
    Tint operator+(Tint o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    Tint operator-(Tint o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    Tint operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
};

struct Particle {
    float secondsToLive;
    Vec2 position, velocity;  // relative to the emitter
    float radialAcceleration, tangentialAcceleration;
    Changing<float> size, rotation;
    Changing<float> orbitAngle, orbitRadius;  // if particlesOrbit
    Changing<Tint> tint;
};

}  // namespace

struct Particles::Emitter {
    Settings settings;
    std::vector<Particle> particles;
    float elapsed = 0;       // since restart()
    float dueParticles = 0;  // to emit next; a fraction is kept for the next frame
    bool isEmitting = false;
    Transform lastToWorld;
    std::minstd_rand random{randomSeed()};
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices;

    float pick(Spread spread) {
        return spread.middle + std::uniform_real_distribution<float>(-1, 1)(random) * spread.variance;
    }
    Tint pick(const ColorSpread& c) { return {pick(c[0]), pick(c[1]), pick(c[2]), pick(c[3])}; }

    Particle makeParticle() {
        Particle p{};
        const float life = std::max(pick(settings.life), 0.01f);
        p.secondsToLive = life;
        p.position = {pick(Spread{0, settings.area.x}), pick(Spread{0, settings.area.y})};
        p.size = {std::max(pick(settings.startSize), 0.f), std::max(pick(settings.endSize), 0.f), life};
        p.rotation = {pick(settings.startRotation), pick(settings.endRotation), life};
        p.tint = {pick(settings.startColor), pick(settings.endColor), life};
        const float angle = pick(settings.angle);
        if (settings.particlesOrbit) {
            p.orbitAngle = {angle, angle + pick(settings.degreesPerSecond) * life, life};
            p.orbitRadius = {pick(settings.startRadius), pick(settings.endRadius), life};
        } else {
            p.velocity = Vec2{std::cos(angle * degree), std::sin(angle * degree)} * pick(settings.speed);
            p.radialAcceleration = pick(settings.radialAcceleration);
            p.tangentialAcceleration = pick(settings.tangentialAcceleration);
        }
        return p;
    }

    // Keeps about `maxParticles` alive at the same time.
    void emitFor(float seconds) {
        elapsed += seconds;
        if (settings.duration >= 0 && elapsed > settings.duration) isEmitting = false;
        dueParticles += seconds * static_cast<float>(settings.maxParticles) / std::max(settings.life.middle, 0.01f);
        while (dueParticles >= 1) {
            --dueParticles;
            const bool isFull = static_cast<int>(particles.size()) >= settings.maxParticles;
            if (!isFull) particles.push_back(makeParticle());
        }
    }

    void move(Particle& p, float seconds) {
        p.secondsToLive -= seconds;
        p.size.step(seconds);
        p.rotation.step(seconds);
        p.tint.step(seconds);
        if (settings.particlesOrbit) {
            p.orbitAngle.step(seconds);
            p.orbitRadius.step(seconds);
            const float angle = p.orbitAngle.now * degree;
            p.position = Vec2{std::cos(angle), std::sin(angle)} * p.orbitRadius.now;
            return;
        }
        const float distance = p.position.length();
        const Vec2 outwards = distance > 0 ? p.position / distance : Vec2{};
        const Vec2 tangent{-outwards.y, outwards.x};
        const Vec2 acceleration =
            settings.gravity + outwards * p.radialAcceleration + tangent * p.tangentialAcceleration;
        p.velocity += acceleration * seconds;
        p.position += p.velocity * seconds;
    }

    // The particles' positions are relative to the emitter. This keeps them where they are in the world, unless they
    // should follow the emitter.
    void moveTo(const Transform& toWorld) {
        const bool hasMoved = toWorld != lastToWorld;
        const bool areLeftBehind = !settings.particlesFollow && !settings.particlesOrbit;
        if (hasMoved && areLeftBehind) {
            const Transform oldToNew = toWorld.inverse() * lastToWorld;
            for (Particle& p : particles) p.position = oldToNew.apply(p.position);
        }
        lastToWorld = toWorld;
    }

    void addQuad(const Particle& p) {
        const float half = p.size.now / 2, angle = p.rotation.now * degree;
        const Vec2 right{std::cos(angle) * half, std::sin(angle) * half}, up{-right.y, right.x};
        const auto texCoords = settings.picture ? settings.picture.texCoords() : std::array<Vec2, 4>{};
        const Tint tint = p.tint.now;
        const Color color = Color::fromFloats(tint.r, tint.g, tint.b, tint.a);
        const auto first = static_cast<std::uint16_t>(vertices.size());
        vertices.push_back({p.position - right - up, texCoords[0], color});
        vertices.push_back({p.position + right - up, texCoords[1], color});
        vertices.push_back({p.position + right + up, texCoords[2], color});
        vertices.push_back({p.position - right + up, texCoords[3], color});
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<std::uint16_t>(first + corner));
    }
};

Particles::Particles() {
    ScopedRandomSequence ownSequence;  // else particles would change the random numbers of the game itself
    _emitter = std::make_unique<Emitter>();
}
Particles::~Particles() = default;

void Particles::load(const std::string& plist) {
    _emitter->settings = readSettings(plist);
    restart();
}

void Particles::restart() {
    _emitter->particles.clear();
    _emitter->elapsed = _emitter->dueParticles = 0;
    _emitter->isEmitting = true;
}

void Particles::stop() { _emitter->isEmitting = false; }
void Particles::setDuration(float seconds) { _emitter->settings.duration = seconds; }
int Particles::count() const { return static_cast<int>(_emitter->particles.size()); }

void Particles::onEnter() {
    Node::onEnter();
    _emitter->lastToWorld = toWorld();
    setUpdating(true);
}

void Particles::update(float seconds) {
    Emitter& emitter = *_emitter;
    emitter.moveTo(toWorld());
    for (Particle& p : emitter.particles) emitter.move(p, seconds);
    std::erase_if(emitter.particles, [](const Particle& p) { return p.secondsToLive <= 0; });
    if (emitter.isEmitting) emitter.emitFor(seconds);
    const bool isFinished = !emitter.isEmitting && emitter.particles.empty();
    if (_removedWhenFinished && isFinished) removeFromParent();
}

void Particles::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    _emitter->vertices.clear();
    _emitter->indices.clear();
    for (const Particle& p : _emitter->particles) _emitter->addQuad(p);
    canvas.drawTriangles(_emitter->settings.picture.texture, _emitter->vertices, _emitter->indices, toWorld, tint,
                         _emitter->settings.blend);
}

}  // namespace engine
