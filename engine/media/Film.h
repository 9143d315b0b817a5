#pragma once
#include "engine/ui/Widget.h"

namespace engine {

// A film, kept in its proportions inside its own size. The file stays open, so it may be deleted once it plays. One
// that cannot be played reports its end.
class Film : public Widget {
public:
    enum class Event { Playing = 0, Paused = 1, Stopped = 2, Completed = 3 };

    Film();
    ~Film() override;
    void setFile(const std::string& file) { _file = file; }
    void setLooping(bool looping) { _looping = looping; }
    void play();
    void pause();
    void resume();
    void stop();
    void seekTo(float seconds);
    bool isPlaying() const;
    std::function<void(Film*, Event)> onEvent;

    void update(float seconds) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Decoder;
    std::string _file;
    std::unique_ptr<Decoder> _decoder;
    bool _looping = false;
};

}  // namespace engine
