#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

// A video player, which runs in game time. It shows the film as large as fits into the node. The file may be deleted
// once the film plays. For a film that cannot be played, Event::Completed comes in a later frame.
class Film : public Widget {
public:
    enum class Event { Playing, Paused, Completed };

    Film();
    ~Film() override;
    void setFile(const std::string& file);
    void play();  // also restarts a film that has ended
    void pause();
    void seekTo(float seconds);  // does not start a paused film
    bool isPlaying() const { return _playing; }
    float time() const { return static_cast<float>(_time); }  // in seconds
    std::function<void(Film*, Event)> onEvent;

    void update(float seconds) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Reel;  // the opened film file
    void stopPlaying(Event reason);

    std::string _file;
    std::unique_ptr<Reel> _reel;  // from the first play() on
    double _time = 0;
    unsigned _startFrame = 0;  // the film's time passes from the frame after this one
    bool _playing = false;
};

}  // namespace engine
