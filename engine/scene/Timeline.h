#pragma once
#include "engine/scene/Action.h"
#include <memory>
#include <optional>
#include <string>

namespace engine {

struct Animation;
struct LayoutFile;

// A range of a layout's animation frames, both ends included.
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

    // These apply their first frame at once, even outside a scene. `ended` is called after the last frame was applied,
    // on every round of a loop, and may start the next animation. A later play or jump cancels it; a pause does not. An
    // unknown name is logged, and `ended` is then called in the next frame.
    void play(const std::string& name, bool loop = false, std::function<void()> ended = {});
    void play(FrameRange frames, bool loop = false, std::function<void()> ended = {});
    void jumpToFrame(int frame);
    void jumpToFirstFrame(const std::string& name);  // nothing happens when the name is unknown
    void jumpToLastFrame(const std::string& name);
    void pause();
    void resume();  // continues after pause()
    bool isPlaying() const { return _state == State::Playing; }

    std::optional<FrameRange> range(const std::string& name) const;
    float speed() const { return _speed; }
    void setSpeed(float factor) { _speed = factor; }  // of all that is played from now on

    void start(Node* target) override;
    void stop() override;
    void step(float seconds) override;
    bool isDone() const override { return false; }

private:
    enum class State { Standing, Playing, Paused };
    struct MovedNode;

    const Animation* find(const std::string& name) const;
    std::vector<const Animation*> within(FrameRange frames) const;
    void begin(State state, std::vector<const Animation*> animations, FrameRange frames, bool loop = false,
               std::function<void()> ended = {});
    void bind();
    void apply();

    std::shared_ptr<const LayoutFile> _file;
    std::vector<const Animation*> _animations;  // the animations that overlap _frames
    std::vector<MovedNode> _moved;
    FrameRange _frames;
    double _frame = 0;
    float _speed = 1;
    State _state = State::Standing;
    bool _loop = false;
    unsigned _since = 0;  // the frame in which playing began; time counts from the next frame
    std::function<void()> _ended;
};

}  // namespace engine
