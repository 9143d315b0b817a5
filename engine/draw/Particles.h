#pragma once
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

// Emits sparks, confetti or hearts, as a property list says.
class Particles : public Node {
public:
    Particles();
    explicit Particles(const std::string& plist) : Particles() { load(plist); }
    ~Particles() override;

    void load(const std::string& plist);  // if the file is missing, no particles appear
    void restart();                       // also removes all particles
    void stop();                          // those that exist fly on to their end
    void setDuration(float seconds);      // -1: endlessly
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
