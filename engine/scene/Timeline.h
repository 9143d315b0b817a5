#pragma once
#include "engine/scene/Action.h"
#include <memory>
#include <optional>
#include <string>

namespace engine {

struct LayoutFile;

struct FrameRange {
    int first = 0, last = 0;
};

// The animations of one layout file as an action: run it on the root of a tree, then play them by name. It finds the
// nodes it moves by their paths and skips those that are missing. It writes only while it plays, and only what the
// animation moves; a paused or finished timeline leaves the nodes to the code.
// Frames are sixtieths of a second, whatever the frame rate.
class Timeline : public Action {
public:
    explicit Timeline(std::shared_ptr<const LayoutFile> file);
    ~Timeline() override;

    // Each applies its first frame at once, in a scene or not. `ended` is called after the last frame was applied, once
    // a round when looping; any later play or jump drops it, a pause keeps it. It may start the next animation.
    // An unknown name is logged, and `ended` comes with the next frame.
    void play(const std::string& name, bool loop = false, std::function<void()> ended = {});
    void play(FrameRange frames, bool loop = false, std::function<void()> ended = {});
    void standAt(int frame);
    void standAtFirst(const std::string& name);  // nothing happens when the name is unknown
    void standAtLast(const std::string& name);
    void pause() { _playing = false; }
    void resume() { _playing = true; }
    bool isPlaying() const { return _playing; }

    bool has(const std::string& name) const { return range(name).has_value(); }
    std::optional<FrameRange> range(const std::string& name) const;
    float speed() const { return _speed; }
    void setSpeed(float factor) { _speed = factor; }

    void start(Node* target) override;
    void step(float seconds) override;
    bool isDone() const override { return false; }
    Action* clone() const override;

private:
    struct Track;
    void apply(float frame);

    std::shared_ptr<const LayoutFile> _file;
    std::vector<Track> _tracks;
    FrameRange _range;
    float _frame = 0, _speed = 1;
    bool _playing = false, _loop = false;
    std::function<void()> _ended;
};

}  // namespace engine
