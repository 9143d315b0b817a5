#include "engine/scene/Timeline.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/scene/LayoutFile.h"
#include <algorithm>

namespace engine {

static const Animation* logIfMissing(const Animation* found, const LayoutFile& file, const std::string& name) {
    if (!found) logError("%s: there is no animation \"%s\"", file.name.c_str(), name.c_str());
    return found;
}

struct Timeline::MovedNode {
    const Track* track;
    int begin;  // the frame in which its animation begins
    Node* node;
    std::weak_ptr<void> life;
    int lastKey = -1;
};

Timeline::Timeline(std::shared_ptr<const LayoutFile> file) : _file(std::move(file)) {}
Timeline::~Timeline() = default;

// ---- What to show ----

void Timeline::play(const std::string& name, bool loop, std::function<void()> ended) {
    if (const Animation* animation = logIfMissing(find(name), *_file, name))
        return begin(State::Playing, {animation}, animation->frames, loop, std::move(ended));
    int now = static_cast<int>(_frame);
    begin(State::Playing, {}, {now, now}, false, std::move(ended));
}

void Timeline::play(FrameRange frames, bool loop, std::function<void()> ended) {
    frames.last = std::max(frames.first, frames.last);
    begin(State::Playing, within(frames), frames, loop, std::move(ended));
}

void Timeline::jumpToFrame(int frame) { begin(State::Standing, within({frame, frame}), {frame, frame}); }

void Timeline::jumpToFirstFrame(const std::string& name) {
    if (auto* animation = logIfMissing(find(name), *_file, name))
        begin(State::Standing, {animation}, {animation->frames.first, animation->frames.first});
}

void Timeline::jumpToLastFrame(const std::string& name) {
    if (auto* animation = logIfMissing(find(name), *_file, name))
        begin(State::Standing, {animation}, {animation->frames.last, animation->frames.last});
}

void Timeline::pause() {
    if (_state == State::Playing) _state = State::Paused;
}

void Timeline::resume() {
    if (_state == State::Paused) _state = State::Playing;
}

const Animation* Timeline::find(const std::string& name) const {
    for (auto& animation : _file->animations)
        if (animation.name == name) return &animation;
    return nullptr;
}

std::vector<const Animation*> Timeline::within(FrameRange frames) const {
    std::vector<const Animation*> found;
    for (auto& animation : _file->animations)
        if (animation.frames.first <= frames.last && animation.frames.last >= frames.first) found.push_back(&animation);
    return found;
}

std::optional<FrameRange> Timeline::range(const std::string& name) const {
    const Animation* animation = find(name);
    return animation ? std::optional(animation->frames) : std::nullopt;
}

void Timeline::begin(State state, std::vector<const Animation*> animations, FrameRange frames, bool loop,
                     std::function<void()> ended) {
    std::swap(_ended, ended);  // the old callback is destroyed last: it may own this timeline's owner
    _animations = std::move(animations);
    _frames = frames;
    _frame = frames.first;
    _state = state;
    _loop = loop;
    _since = frameNumber();
    bind();
    apply();
}

// ---- Moving the nodes ----

void Timeline::start(Node* target) {
    Action::start(target);
    bind();
    apply();
}

void Timeline::stop() {
    Action::stop();
    _moved.clear();
}

void Timeline::step(float seconds) {
    if (_state != State::Playing || _since == frameNumber()) return;
    constexpr double rounding = 1e-3;
    _frame += static_cast<double>(seconds) * 60 * _speed;
    if (double whole = std::round(_frame); std::abs(_frame - whole) < rounding) _frame = whole;
    if (_frame < _frames.last) return apply();

    double beyond = _frame - _frames.last;
    _frame = _frames.last;
    apply();
    std::function<void()> ended = _ended;
    if (_loop) {
        _frame =
            _frames.last > _frames.first ? _frames.first + std::fmod(beyond, _frames.last - _frames.first) : _frame;
    } else {
        _state = State::Standing;
        _ended = nullptr;
    }
    if (ended) ended();
}

// Looks the nodes up again for each animation, since code may have replaced or removed some.
void Timeline::bind() {
    _moved.clear();
    if (!target()) return;
    for (const Animation* animation : _animations)
        for (const Track& track : animation->tracks)
            if (Node* node = track.findNode(target()))
                _moved.push_back({&track, animation->frames.first, node, node->life()});
}

void Timeline::apply() {
    for (MovedNode& moved : _moved)
        if (_frame >= moved.begin && !moved.life.expired())
            moved.track->write(*moved.node, _frame - moved.begin, moved.lastKey);
}

}  // namespace engine
