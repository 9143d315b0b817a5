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
// nodes to move by their paths and skips those that are missing. It changes nodes only while it plays, and only the
// attributes that the animation names: once it is paused or has ended, code can change them.
// Frames are sixtieths of a second, whatever the frame rate.
class Timeline : public Action {
public:
    explicit Timeline(std::shared_ptr<const LayoutFile> file);
    ~Timeline() override;

    // All play and jump functions apply their first frame at once, even outside a scene.
    //
    // `onEnd` is called after the last frame was applied, in every round of a loop, and may start the next animation. A
    // later play or jump cancels the call; pause() does not. An unknown name is logged, and `onEnd` is then called in
    // the next frame.
    void play(const std::string& name, bool loop = false, std::function<void()> onEnd = {});
    void play(FrameRange frames, bool loop = false, std::function<void()> onEnd = {});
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

    const Animation* find(const std::string& name) const;  // null when the name is unknown
    const Animation* findOrLog(const std::string& name) const;
    std::vector<const Animation*> animationsIn(FrameRange frames) const;
    void begin(State state, std::vector<const Animation*> animations, FrameRange frames, bool loop = false,
               std::function<void()> onEnd = {});
    void findMovedNodes();
    void applyFrame();
    void endRound();

    std::shared_ptr<const LayoutFile> _file;
    std::vector<const Animation*> _animations;  // the animations that overlap _frames
    std::vector<MovedNode> _moved;
    FrameRange _frames;
    double _frame = 0;  // the position in the layout's frames
    float _speed = 1;
    State _state = State::Standing;
    bool _loop = false;
    unsigned _startedIn = 0;  // the game's frameNumber() when playing began; time counts from the next one
    std::function<void()> _onEnd;
};

}  // namespace engine
