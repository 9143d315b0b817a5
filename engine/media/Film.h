#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

// A video player. It shows the film as large as fits into the node's size, in the film's aspect ratio. The film runs in
// game time: when the game is paused, the film stands still. The file may be deleted once the film plays. If a film
// cannot be played, onEvent is called with Event::Completed in a later frame, as if the film had ended.
class Film : public Widget {
public:
    enum class Event { Playing, Paused, Completed };

    Film();
    ~Film() override;
    void setFile(const std::string& file);  // play() then starts it
    void play();                            // also restarts a film that has ended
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
    std::unique_ptr<Reel> _reel;  // created by the first play()
    double _time = 0;
    unsigned _startFrame = 0;  // the frame in which the film started; its time passes from the next frame on
    bool _playing = false;
};

}  // namespace engine
