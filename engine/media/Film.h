#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

// A film, kept in its proportions inside its own size. It follows the game's time. The file stays open, so it may be
// deleted once it plays. One that cannot be played reports its end on a later frame.
class Film : public Widget {
public:
    enum class Event { Playing = 0, Paused = 1, Stopped = 2, Completed = 3 };

    Film();
    ~Film() override;
    void setFile(const std::string& file);
    void play();  // goes on from where it stands, or from the start when it is over
    void pause();
    void stop();
    void seekTo(float seconds);
    bool isPlaying() const { return _playing; }
    float time() const { return static_cast<float>(_time); }
    float duration() const;  // 0 before it first played
    std::function<void(Film*, Event)> onEvent;

    void update(float seconds) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Reel;
    void halt(Event why);
    void tell(Event event);

    std::string _file;
    std::unique_ptr<Reel> _reel;  // made when it first plays
    double _time = 0;
    unsigned _since = 0;  // the frame in which it began to play; its time begins with the next
    bool _playing = false;
};

}  // namespace engine
