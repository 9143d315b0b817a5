#pragma once
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

// A particle emitter for sparks, confetti or hearts. Its settings come from a property list.
class Particles : public Node {
public:
    Particles();
    explicit Particles(const std::string& plist) : Particles() { load(plist); }  // emits particles with these settings
    ~Particles() override;

    void load(const std::string& plist);  // reads the settings; if the file is missing, no particles appear
    void restart();                       // removes all particles, and begins to emit new ones
    void stop();                          // emits no more particles; those that exist fly on to their end
    void setDuration(float seconds);      // sets how long particles are emitted; -1: endlessly
    // If `removed` is true, the node removes itself from its parent when the last particle has disappeared.
    void setRemovedWhenFinished(bool removed) { _removedWhenFinished = removed; }
    int count() const;  // how many particles exist at present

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
