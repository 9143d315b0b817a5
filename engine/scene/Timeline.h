#pragma once
#include "engine/scene/Action.h"
#include <memory>
#include <optional>
#include <string>

namespace engine {

struct Animation;
struct LayoutFile;

// Both ends included.
struct FrameRange {
    int first = 0, last = 0;
};

// Plays the animations of a layout file. Run it on the root of the layout's nodes, then play an animation by its name.
// It changes nodes only while it plays, and only the attributes that the animation names.
//
// Here, a frame is a sixtieth of a second, whatever the game's frame rate.
class Timeline : public Action {
public:
    explicit Timeline(std::shared_ptr<const LayoutFile> file);
    ~Timeline() override;

    // All of these show their first frame at once, even if the node is not in a scene yet.
    //
    // `onEnd` is called after the last frame, or each round of a loop, and may start the next animation. It is not
    // called if another animation starts earlier. Without an animation of that name, it is called in the next frame.
    void play(const std::string& name, bool loop = false, std::function<void()> onEnd = {});
    void play(FrameRange frames, bool loop = false, std::function<void()> onEnd = {});
    void jumpToFrame(int frame);
    void jumpToFirstFrame(const std::string& name);
    void jumpToLastFrame(const std::string& name);
    void pause();
    void resume();
    bool isPlaying() const { return _state == State::Playing; }

    std::optional<FrameRange> frameRange(const std::string& name) const;
    float speed() const { return _speed; }
    void setSpeed(float factor) { _speed = factor; }  // 2: twice as fast, also for later animations

    void start(Node* target) override;
    void stop() override;
    void step(float seconds) override;
    bool isDone() const override { return false; }

private:
    enum class State { Stopped, Playing, Paused };
    struct AnimatedNode;

    const Animation* find(const std::string& name) const;
    const Animation* findOrLog(const std::string& name) const;
    std::vector<const Animation*> animationsIn(FrameRange frames) const;
    void begin(State state, std::vector<const Animation*> animations, FrameRange frames, bool loop = false,
               std::function<void()> onEnd = {});
    void collectAnimatedNodes();
    void applyFrame();
    void finishOrRepeat();

    std::shared_ptr<const LayoutFile> _file;
    std::vector<const Animation*> _animations;  // the ones being shown: the range _frames may span several
    std::vector<AnimatedNode> _animatedNodes;
    FrameRange _frames;
    double _frame = 0;
    float _speed = 1;
    State _state = State::Stopped;
    bool _loop = false;
    unsigned _startedIn = 0;  // the game's frameNumber() when playing began; time counts from the next frame on
    std::function<void()> _onEnd;
};

}  // namespace engine
