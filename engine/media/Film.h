#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

// A video player. It fits the picture into its own size, keeping the aspect ratio, and follows the game time. The file
// stays open, so it may be deleted once the film plays. A film that cannot be played sends Event::Completed in a later
// frame, as if it had come to its end.
class Film : public Widget {
public:
    enum class Event { Playing, Paused, Completed };

    Film();
    ~Film() override;
    void setFile(const std::string& file);
    void play();  // starts or resumes the film; restarts it if it has ended
    void pause();
    void seekTo(float seconds);
    bool isPlaying() const { return _playing; }
    float time() const { return static_cast<float>(_time); }
    std::function<void(Film*, Event)> onEvent;

    void update(float seconds) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Reel;                     // the opened film file
    void stopPlaying(Event reason);  // stops the film, and sends the event

    std::string _file;
    std::unique_ptr<Reel> _reel;  // created by the first play()
    double _time = 0;
    unsigned _startFrame = 0;  // the frame in which the film started; its time passes from the next frame on
    bool _playing = false;
};

}  // namespace engine
