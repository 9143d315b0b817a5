#include "engine/platform/Driver.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/View.h"
#include "engine/media/AudioOutput.h"
#include "engine/platform/Application.h"
#include "engine/platform/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include <algorithm>
#include <filesystem>

namespace engine {

namespace {

constexpr float timeout = 20;  // seconds of game time
constexpr float tapSeconds = 0.05f, swipeSeconds = 0.3f, holdSeconds = 1;

// Converts screenshot coordinates, from the top left, to world coordinates, from the bottom left; and back.
Vec2 fromTop(Vec2 point) { return {point.x, viewSize().height - point.y}; }

bool hasEditedField(Node* node) {
    if (!node) return false;
    auto* field = dynamic_cast<TextField*>(node);
    if (field && field->isEditing()) return true;
    return std::ranges::any_of(node->children(), [](auto& child) { return hasEditedField(child.get()); });
}

}  // namespace

// ---- Time ----

void Driver::step() {
    engine::step(_frameSeconds);
    audio::recordFor(_frameSeconds);
    const std::string loggedError = takeUnexpectedError();
    if (!loggedError.empty()) fail("the log says: " + loggedError);
}

bool Driver::waitUntil(const std::function<bool()>& condition) {
    for (float waited = 0; _error.empty(); waited += _frameSeconds) {
        if (condition()) return true;
        if (waited >= timeout) return false;
        step();
    }
    return false;
}

Driver& Driver::wait(double seconds) {
    for (double left = seconds; left > _frameSeconds / 2 && _error.empty(); left -= _frameSeconds) step();
    return *this;
}

void Driver::fail(const std::string& reason) {
    if (!_error.empty()) return;
    _error = reason + " (scene " + sceneTitle() + ")";
    if (onFailure && !_mayFail) onFailure(_error);
}

Driver& Driver::mayFail() {
    _mayFail = true;
    return *this;
}

// ---- Playing ----

void Driver::touch(const std::vector<Vec2>& points, float secondsPerLeg) {
    if (!waitUntil(isInputEnabled)) {
        fail("the game takes no touches");
        return;
    }
    constexpr int finger = 0;
    feedTouch(finger, TouchPhase::Began, points.front());
    for (std::size_t leg = 1; leg < points.size(); ++leg) {
        const Vec2 from = points[leg - 1], to = points[leg];
        const bool isMoving = from != to;  // else the finger rests for as long
        step();
        for (float passed = _frameSeconds; passed < secondsPerLeg; passed += _frameSeconds) {
            if (isMoving) feedTouch(finger, TouchPhase::Moved, from + (to - from) * (passed / secondsPerLeg));
            step();
        }
        if (isMoving) feedTouch(finger, TouchPhase::Moved, to);
    }
    feedTouch(finger, TouchPhase::Ended, points.back());
    step();
}

std::optional<Vec2> Driver::find(const Target& target) {
    std::optional<Vec2> place;
    std::string obstacle;
    auto isReachable = [&] {
        place = findTouchPoint(target, obstacle);
        return place && isInputEnabled();
    };
    if (waitUntil(isReachable)) return place;
    fail(target.path + " " + (obstacle.empty() ? "cannot be touched while the game takes no touches" : obstacle));
    return {};
}

Driver& Driver::lookFor(const Target& target) {
    constexpr double moment = 0.6;
    for (double waited = 0; waited < timeout; waited += moment) {
        if (!find(target)) break;  // it fails
        wait(moment);
        const bool isStillReachable = _error.empty() && findTouchPoint(target);  // not covered or removed meanwhile
        if (isStillReachable) break;
    }
    return *this;
}

Driver& Driver::tap(const std::string& path, const std::string& words) {
    if (auto place = find({path, words})) touch({*place, *place}, tapSeconds);
    return *this;
}

Driver& Driver::tap(float x, float y) { return drag({x, y}, {x, y}, tapSeconds); }

Driver& Driver::drag(Vec2 from, Vec2 to, float seconds) {
    touch({fromTop(from), fromTop(to)}, seconds);
    return *this;
}

Driver& Driver::hold(const Target& target) {
    if (auto place = find(target)) touch({*place, *place}, holdSeconds);
    return *this;
}

Driver& Driver::carry(const Target& from, const Target& to) {
    auto start = find(from);
    see(to.path, to.words);
    if (!_error.empty()) return *this;
    const Vec2 end = areaOf(findVisible(to)).centre();
    touch({*start, *start, end}, holdSeconds);
    return *this;
}

Driver& Driver::swipe(const Target& target, Vec2 distance) {
    if (auto place = find(target)) touch({*place, *place + distance}, swipeSeconds);
    return *this;
}

Driver& Driver::rub(const Target& target) {
    constexpr Vec2 aside{100, 0};
    if (auto place = find(target)) touch({*place, *place + aside, *place - aside, *place}, swipeSeconds);
    return *this;
}

Driver& Driver::scroll(const std::string& list, const Target& target) {
    constexpr int maxDrags = 100;
    constexpr float shareOfList = 0.3f;  // per drag, so that no row is skipped
    for (int drags = 0; drags < maxDrags && !findTouchPoint(target); ++drags) {
        const auto start = find({list});
        if (!start) break;
        auto* view = dynamic_cast<ScrollView*>(findVisible({list}));
        if (!view) {
            fail(list + " is no list");
            break;
        }
        const Rect area = areaOf(view);
        const bool isVertical = view->axis() == Axis::Vertical;
        Vec2 drag = isVertical ? Vec2{0, area.height * shareOfList} : Vec2{-area.width * shareOfList, 0};  // onwards
        if (Node* node = findInside(view, target)) {
            const Vec2 toCentre = area.centre() - areaOf(node).centre();
            const bool isOtherDirection = toCentre.x * drag.x + toCentre.y * drag.y < 0;
            if (isOtherDirection) drag = drag * -1;
        }
        const Vec2 end = *start + drag;
        touch({*start, end, end}, swipeSeconds);  // the finger rests at the end, so that the list stops there
    }
    find(target);
    return *this;
}

Driver& Driver::type(const std::string& text) {
    if (!waitUntil([] { return hasEditedField(runningScene()); })) fail("no text field is being edited");
    if (!_error.empty()) return *this;
    TextField::type(text);
    step();
    return *this;
}

Driver& Driver::see(const std::string& path, const std::string& words) {
    std::string fault;
    auto isSeen = [&] {
        fault = whyInvisible({path, words});
        return fault.empty();
    };
    if (!waitUntil(isSeen)) fail(path + " " + fault);
    return *this;
}

bool Driver::shows(const Target& target) { return findVisible(target); }
std::optional<Vec2> Driver::placeOf(const Target& target) { return findTouchPoint(target); }

Driver& Driver::tapUntil(const std::string& goal, const std::vector<std::string>& paths) {
    constexpr double maxSeconds = 600, pause = 0.3;
    for (double waited = 0; _error.empty(); waited += pause) {
        if (findVisible({goal})) break;
        if (waited > maxSeconds) fail(goal + " does not come");
        for (const std::string& path : paths) {
            auto place = findTouchPoint(Target{path});
            if (!place) continue;
            touch({*place, *place}, tapSeconds);
            break;
        }
        wait(pause);
    }
    return *this;
}

Driver& Driver::scene(const std::string& title) {
    if (!waitUntil([&] { return sceneTitle() == title; })) fail("the scene " + title + " does not come");
    return *this;
}

Driver& Driver::picture(const std::string& file) {
    if (!_error.empty()) return *this;
    if (!takesPictures) {
        step();
        return *this;
    }
    std::optional<bool> saved;
    captureScreen(std::filesystem::absolute(file), [&](bool ok, const std::string&) { saved = ok; });
    waitUntil([&] { return saved.has_value(); });
    if (!saved.value_or(false)) fail("the picture " + file + " cannot be saved");
    return *this;
}

Driver& Driver::clock(double seconds) {
    if (_error.empty()) shiftDeviceTime(seconds);
    return *this;
}

Driver& Driver::background(double seconds) {
    if (!_error.empty()) return *this;
    enterBackground();
    constexpr double maxRecorded = 5;  // of the silence
    audio::recordFor(std::min(seconds, maxRecorded));
    shiftDeviceTime(seconds);
    enterForeground();
    step();
    return *this;
}

Driver& Driver::expect(const std::string& part) {
    expectError(part);
    return *this;
}

}  // namespace engine
