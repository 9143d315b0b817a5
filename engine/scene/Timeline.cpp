#include "engine/scene/Timeline.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/scene/LayoutFile.h"
#include <algorithm>

namespace engine {

struct Timeline::AnimatedNode {
    const Track* track;
    int firstFrame;  // where the animation begins on the layout's timeline
    Node* node;
    std::weak_ptr<void> life;
    const Track::Key* lastKey = nullptr;

    // Some attributes, such as a position, change a little in each frame, others only when the next key is reached.
    void apply(double frame) {
        if (track->interpolated) {
            track->applyInterpolated(*node, frame);
            return;
        }
        const Track::Key* key = &track->keys[track->keyAt(frame)];
        if (key == lastKey) return;
        lastKey = key;
        key->set(*node);
    }
};

Timeline::Timeline(std::shared_ptr<const LayoutFile> file) : _file(std::move(file)) {}
Timeline::~Timeline() = default;

// ---- What to show ----

void Timeline::play(const std::string& name, bool loop, std::function<void()> onEnd) {
    if (const Animation* animation = findOrLog(name)) {
        begin(State::Playing, {animation}, animation->frames, loop, std::move(onEnd));
    } else {
        // Still calls `onEnd`, for which the game may wait.
        const int now = static_cast<int>(_frame);
        begin(State::Playing, /*animations=*/{}, {now, now}, /*loop=*/false, std::move(onEnd));
    }
}

void Timeline::play(FrameRange frames, bool loop, std::function<void()> onEnd) {
    frames.last = std::max(frames.first, frames.last);
    begin(State::Playing, animationsIn(frames), frames, loop, std::move(onEnd));
}

void Timeline::jumpToFrame(int frame) { begin(State::Stopped, animationsIn({frame, frame}), {frame, frame}); }

void Timeline::jumpToFirstFrame(const std::string& name) {
    if (const Animation* animation = findOrLog(name))
        begin(State::Stopped, {animation}, {animation->frames.first, animation->frames.first});
}

void Timeline::jumpToLastFrame(const std::string& name) {
    if (const Animation* animation = findOrLog(name))
        begin(State::Stopped, {animation}, {animation->frames.last, animation->frames.last});
}

void Timeline::pause() {
    if (_state == State::Playing) _state = State::Paused;
}

void Timeline::resume() {
    if (_state == State::Paused) _state = State::Playing;
}

const Animation* Timeline::find(const std::string& name) const {
    for (const Animation& animation : _file->animations)
        if (animation.name == name) return &animation;
    return nullptr;
}

const Animation* Timeline::findOrLog(const std::string& name) const {
    const Animation* animation = find(name);
    if (!animation) logError("%s: there is no animation \"%s\"", _file->name.c_str(), name.c_str());
    return animation;
}

std::vector<const Animation*> Timeline::animationsIn(FrameRange frames) const {
    std::vector<const Animation*> overlapping;
    for (const Animation& animation : _file->animations) {
        const auto [first, last] = animation.frames;
        if (first <= frames.last && last >= frames.first) overlapping.push_back(&animation);
    }
    return overlapping;
}

std::optional<FrameRange> Timeline::frameRange(const std::string& name) const {
    const Animation* animation = find(name);
    return animation ? std::optional(animation->frames) : std::nullopt;
}

// Shows the first of these frames at once, in place of what was played before. If `state` is Playing, step() then shows
// the others.
void Timeline::begin(State state, std::vector<const Animation*> animations, FrameRange frames, bool loop,
                     std::function<void()> onEnd) {
    // Keeps the old callback until this function returns. It may be the last owner of the node to which this timeline
    // belongs: with the callback, both would be destroyed.
    const std::function<void()> keptAlive = std::exchange(_onEnd, std::move(onEnd));
    _animations = std::move(animations);
    _frames = frames;
    _frame = frames.first;
    _state = state;
    _loop = loop;
    _startedIn = frameNumber();  // in this frame of the game, step() does not move the animation on yet
    collectAnimatedNodes();
    applyFrame();
}

// ---- Moving the nodes ----

void Timeline::start(Node* target) {
    Action::start(target);
    collectAnimatedNodes();
    applyFrame();
}

void Timeline::stop() {
    Action::stop();
    _animatedNodes.clear();
}

void Timeline::step(float seconds) {
    const bool hasJustBegun = _startedIn == frameNumber();  // if so, `seconds` passed before the animation began
    if (_state != State::Playing || hasJustBegun) return;
    constexpr int framesPerSecond = 60;
    _frame += static_cast<double>(seconds) * framesPerSecond * _speed;
    // Without this rounding, a frame could be shown one step too late.
    constexpr double maxError = 1e-3;
    const double nearestFrame = std::round(_frame);
    if (std::abs(_frame - nearestFrame) < maxError) _frame = nearestFrame;
    if (_frame < _frames.last)
        applyFrame();
    else
        finishOrRepeat();
}

void Timeline::finishOrRepeat() {
    const double overrun = _frame - _frames.last;
    _frame = _frames.last;
    applyFrame();
    const std::function<void()> onEnd = _onEnd;  // a copy, since _onEnd changes when `onEnd` starts the next animation
    const int length = _frames.last - _frames.first;
    if (_loop) {
        if (length > 0) _frame = _frames.first + std::fmod(overrun, length);
    } else {
        _state = State::Stopped;
        _onEnd = nullptr;
    }
    if (onEnd) onEnd();  // in a loop, after each round
}

// Called whenever an animation begins: finds the nodes that it changes, such as a button that flies in. Code may have
// replaced some of them since the last animation.
void Timeline::collectAnimatedNodes() {
    _animatedNodes.clear();
    if (!target()) return;  // start() calls this again when the timeline has its node
    for (const Animation* animation : _animations)
        for (const Track& track : animation->tracks) {
            Node* node = track.findNode(target());
            if (!node) continue;
            // All animations of a layout lie on one timeline. A track counts its frames from where its own animation
            // begins: `firstFrame`. The node may disappear while it is animated: `life` then expires.
            _animatedNodes.push_back(
                {.track = &track, .firstFrame = animation->frames.first, .node = node, .life = node->lifeToken()});
        }
}

void Timeline::applyFrame() {
    for (AnimatedNode& changed : _animatedNodes) {
        const bool hasBegun = _frame >= changed.firstFrame, isNodeGone = changed.life.expired();
        if (hasBegun && !isNodeGone) changed.apply(_frame - changed.firstFrame);
    }
}

}  // namespace engine
