#pragma once
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

// Sparks, confetti, hearts: many small pictures thrown out by the rules of a property list.
class Particles : public Node {
public:
    Particles();
    explicit Particles(const std::string& plist) : Particles() { load(plist); }
    ~Particles() override;

    void load(const std::string& plist);  // a missing list gives none, which is logged
    void restart();
    void stop();  // what flies goes on
    float duration() const;
    void setDuration(float seconds);  // -1: endless
    void setRemovedWhenFinished(bool removed) { _removedWhenFinished = removed; }
    int count() const;

    void onEnter() override;
    void update(float seconds) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Emitter;
    std::unique_ptr<Emitter> _emitter;
    bool _removedWhenFinished = false;
};

}  // namespace engine
