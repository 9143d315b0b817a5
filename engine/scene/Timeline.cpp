#include "engine/scene/Timeline.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/scene/LayoutFile.h"
#include <algorithm>

namespace engine {

struct Timeline::MovedNode {
    const Track* track;
    int firstFrame;  // of its animation
    Node* node;
    std::weak_ptr<void> life;  // expires with the node
    int lastKey = -1;          // for Track::write()
};

Timeline::Timeline(std::shared_ptr<const LayoutFile> file) : _file(std::move(file)) {}
Timeline::~Timeline() = default;

// ---- What to show ----

void Timeline::play(const std::string& name, bool loop, std::function<void()> onEnd) {
    if (const Animation* animation = findOrLog(name)) {
        begin(State::Playing, {animation}, animation->frames, loop, std::move(onEnd));
    } else {
        // An empty animation, which moves nothing and calls `onEnd` in the next frame.
        const int now = static_cast<int>(_frame);
        begin(State::Playing, {}, {now, now}, /*loop=*/false, std::move(onEnd));
    }
}

void Timeline::play(FrameRange frames, bool loop, std::function<void()> onEnd) {
    frames.last = std::max(frames.first, frames.last);
    begin(State::Playing, animationsIn(frames), frames, loop, std::move(onEnd));
}

void Timeline::jumpToFrame(int frame) { begin(State::Standing, animationsIn({frame, frame}), {frame, frame}); }

void Timeline::jumpToFirstFrame(const std::string& name) {
    if (const Animation* animation = findOrLog(name))
        begin(State::Standing, {animation}, {animation->frames.first, animation->frames.first});
}

void Timeline::jumpToLastFrame(const std::string& name) {
    if (const Animation* animation = findOrLog(name))
        begin(State::Standing, {animation}, {animation->frames.last, animation->frames.last});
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

std::optional<FrameRange> Timeline::range(const std::string& name) const {
    const Animation* animation = find(name);
    return animation ? std::optional(animation->frames) : std::nullopt;
}

void Timeline::begin(State state, std::vector<const Animation*> animations, FrameRange frames, bool loop,
                     std::function<void()> onEnd) {
    std::swap(_onEnd, onEnd);  // the old callback is destroyed last: it may own this timeline's owner
    _animations = std::move(animations);
    _frames = frames;
    _frame = frames.first;
    _state = state;
    _loop = loop;
    _startedIn = frameNumber();
    findMovedNodes();
    applyFrame();
}

// ---- Moving the nodes ----

void Timeline::start(Node* target) {
    Action::start(target);
    findMovedNodes();
    applyFrame();
}

void Timeline::stop() {
    Action::stop();
    _moved.clear();
}

void Timeline::step(float seconds) {
    const bool hasJustBegun = _startedIn == frameNumber();
    if (_state != State::Playing || hasJustBegun) return;
    constexpr int framesPerSecond = 60;
    constexpr double rounding = 1e-3;
    _frame += static_cast<double>(seconds) * framesPerSecond * _speed;
    const double nearestFrame = std::round(_frame);
    if (std::abs(_frame - nearestFrame) < rounding) _frame = nearestFrame;  // else a frame could come one step late
    if (_frame < _frames.last)
        applyFrame();
    else
        endRound();
}

// Called when the animation has come to its last frame, or has gone beyond it.
void Timeline::endRound() {
    const double overrun = _frame - _frames.last;  // belongs to the next round of a loop
    _frame = _frames.last;
    applyFrame();
    const std::function<void()> onEnd = _onEnd;  // a copy, since it may start the next animation
    if (!_loop) {
        _state = State::Standing;
        _onEnd = nullptr;
    } else if (_frames.last > _frames.first) {
        _frame = _frames.first + std::fmod(overrun, _frames.last - _frames.first);
    }
    if (onEnd) onEnd();
}

// Called for each animation anew, since code may have replaced or removed nodes.
void Timeline::findMovedNodes() {
    _moved.clear();
    if (!target()) return;
    for (const Animation* animation : _animations)
        for (const Track& track : animation->tracks)
            if (Node* node = track.findNode(target()))
                _moved.push_back({&track, animation->frames.first, node, node->lifeToken()});
}

void Timeline::applyFrame() {
    for (MovedNode& moved : _moved) {
        const bool hasBegun = _frame >= moved.firstFrame;
        if (hasBegun && !moved.life.expired())
            moved.track->write(*moved.node, _frame - moved.firstFrame, moved.lastKey);
    }
}

}  // namespace engine
