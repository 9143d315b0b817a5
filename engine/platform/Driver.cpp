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
#include <memory>

namespace engine {

namespace {

constexpr float timeout = 20;  // of a step, in seconds of game time
constexpr int finger = 0;      // makes all touches
constexpr float tapSeconds = 0.05f, swipeSeconds = 0.3f, holdSeconds = 1;

// In a screenshot, y counts from the top; in the world, from the bottom.
Vec2 fromScreenshot(Vec2 point) { return {point.x, viewSize().height - point.y}; }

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

// Drags the finger, which is down already, from one point to another. If both are the same, it rests there for so long.
void Driver::moveFinger(Vec2 from, Vec2 to, float seconds) {
    const bool isMoving = from != to;
    step();  // a frame with the finger still at `from`
    for (float passed = _frameSeconds; passed < seconds; passed += _frameSeconds) {
        if (isMoving) feedTouch(finger, TouchPhase::Moved, from + (to - from) * (passed / seconds));
        step();
    }
    // No step() follows here: touch() now moves the finger on or lifts it, and both come with a step().
    if (isMoving) feedTouch(finger, TouchPhase::Moved, to);
}

// Taps, drags or swipes, depending on the points.
void Driver::touch(const std::vector<Vec2>& points, float secondsPerLeg) {
    if (!waitUntil(isInputEnabled)) {
        fail("the game takes no touches");
        return;
    }
    feedTouch(finger, TouchPhase::Began, points.front());
    for (std::size_t i = 1; i < points.size(); ++i) moveFinger(points[i - 1], points[i], secondsPerLeg);
    feedTouch(finger, TouchPhase::Ended, points.back());
    step();
}

// After a timeout, sets error() and returns nullopt.
std::optional<Vec2> Driver::waitForTouchPoint(const Target& target) {
    std::optional<Vec2> point;
    auto isReachable = [&] {
        point = findTouchPoint(target);
        return point.has_value();
    };
    if (!waitUntil(isReachable)) fail(target.path + " " + whyUntouchable(target));
    return point;
}

Driver& Driver::waitUntilTouchable(const Target& target) {
    constexpr double moment = 0.6;  // seconds that a person needs to find the target
    constexpr int maxTries = 30;
    for (int tries = 0; tries < maxTries; ++tries) {
        if (!waitForTouchPoint(target)) return *this;  // error() is set
        wait(moment);
        if (findTouchPoint(target)) return *this;  // otherwise, a popup has covered the target meanwhile
    }
    // Popups cover the target again and again. No error yet: the next step waits for it, too.
    return *this;
}

Driver& Driver::tap(const std::string& path, const std::string& words) {
    if (auto place = waitForTouchPoint({path, words})) touch({*place, *place}, tapSeconds);
    return *this;
}

Driver& Driver::tap(float x, float y) { return drag({x, y}, {x, y}, tapSeconds); }

Driver& Driver::drag(Vec2 from, Vec2 to, float seconds) {
    touch({fromScreenshot(from), fromScreenshot(to)}, seconds);
    return *this;
}

Driver& Driver::longPress(const Target& target) {
    if (auto place = waitForTouchPoint(target)) touch({*place, *place}, holdSeconds);
    return *this;
}

Driver& Driver::dragAndDrop(const Target& from, const Target& to) {
    const std::optional<Vec2> start = waitForTouchPoint(from);
    if (!start) return *this;
    see(to.path, to.words);  // waits for the second target
    if (!_error.empty()) return *this;
    const Vec2 end = areaOf(findVisible(to)).centre();
    touch({*start, *start, end}, /*secondsPerLeg=*/holdSeconds);  // first rests at the start
    return *this;
}

Driver& Driver::swipe(const Target& target, Vec2 distance) {
    if (auto place = waitForTouchPoint(target)) touch({*place, *place + distance}, swipeSeconds);
    return *this;
}

Driver& Driver::rub(const Target& target) {
    constexpr Vec2 aside{100, 0};
    if (auto place = waitForTouchPoint(target)) touch({*place, *place + aside, *place - aside, *place}, swipeSeconds);
    return *this;
}

// How a finger has to move to scroll the list a little towards `target`. scrollTo() repeats this until the target is in
// view. `target` is null while a long list has not made its row yet: then the list scrolls towards its end.
static Vec2 dragTowards(Node* target, ScrollView* list) {
    constexpr float shareOfList = 0.3f;  // of the visible part, so that no row is skipped
    const Rect area = areaOf(list);
    if (list->axis() == Axis::Vertical) {
        const float distance = area.height * shareOfList;
        const bool isAbove = target && areaOf(target).centre().y > area.centre().y;
        return {0, isAbove ? -distance : distance};  // the finger moves down to show what is above
    }
    const float distance = area.width * shareOfList;
    const bool isOnTheLeft = target && areaOf(target).centre().x < area.centre().x;
    return {isOnTheLeft ? distance : -distance, 0};  // the finger moves right to show what is on the left
}

// Drags the list a bit at a time, as a player would who looks for something in it.
Driver& Driver::scrollTo(const std::string& list, const Target& target) {
    constexpr int maxDrags = 100;
    for (int drags = 0; drags < maxDrags; ++drags) {
        if (findTouchPoint(target)) return *this;
        const std::optional<Vec2> start = waitForTouchPoint({list});
        if (!start) return *this;  // the list did not come in time: waitForTouchPoint() has reported this error
        auto* view = dynamic_cast<ScrollView*>(findVisible({list}));
        if (!view) {
            fail(list + " is no list");
            return *this;
        }
        // A long list makes a row only when it comes into view. While the target is missing, moves towards the end.
        const Vec2 end = *start + dragTowards(findInside(view, target), view);
        touch({*start, end, end}, swipeSeconds);  // rests at the end, else the list would move on
    }
    waitForTouchPoint(target);  // the last chance: if this fails, its error tells what is in the way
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
    const Target target{path, words};
    if (!waitUntil([&] { return shows(target); })) fail(path + " " + whyNotShown(target));
    return *this;
}

bool Driver::shows(const Target& target) { return findVisible(target); }
std::optional<Vec2> Driver::placeOf(const Target& target) { return findTouchPoint(target); }

static std::optional<Vec2> findFirstTouchPoint(const std::vector<std::string>& paths) {
    for (const std::string& path : paths)
        if (auto point = findTouchPoint(Driver::Target{path})) return point;
    return {};
}

// For a script that cannot know which buttons come, or how often, such as on the way to the end of the board.
Driver& Driver::tapUntil(const std::string& goal, const std::vector<std::string>& paths) {
    constexpr double maxSeconds = 600, pause = 0.3;
    double waited = 0;
    while (_error.empty() && !findVisible({goal})) {
        if (waited > maxSeconds) {
            fail(goal + " does not come");
            return *this;
        }
        // Taps the first of the nodes that a finger can reach now. The finger lifts where it has come down.
        if (auto place = findFirstTouchPoint(paths)) touch({*place, *place}, tapSeconds);
        wait(pause);
        waited += pause;
    }
    return *this;
}

Driver& Driver::scene(const std::string& title) {
    if (!waitUntil([&] { return sceneTitle() == title; })) fail("the scene " + title + " does not come");
    return *this;
}

// Saves a picture of the screen, and waits until the file is complete.
Driver& Driver::picture(const std::string& file) {
    if (!_error.empty()) return *this;
    if (!takesPictures) {
        step();  // takes a frame, as saving would: the script runs the same without pictures
        return *this;
    }
    // Empty until the picture is saved, or has failed. Shared, as the callback may come after a timeout.
    const auto saved = std::make_shared<std::optional<bool>>();
    captureScreen(std::filesystem::absolute(file), [saved](bool ok, const std::string&) { *saved = ok; });
    waitUntil([&] { return saved->has_value(); });
    if (!saved->value_or(false)) fail("the picture " + file + " cannot be saved");
    return *this;
}

Driver& Driver::shiftClock(double seconds) {
    if (_error.empty()) shiftDeviceTime(seconds);
    return *this;
}

// For tests and scripts: the game believes that the player has used another app for so long.
Driver& Driver::sendToBackground(double seconds) {
    if (!_error.empty()) return *this;
    enterBackground();
    // A recording gets at most so much silence, even if the app is away for days.
    constexpr double maxSilence = 5;
    audio::recordFor(std::min(seconds, maxSilence));
    shiftDeviceTime(seconds);  // instead of waiting
    enterForeground();
    step();
    return *this;
}

Driver& Driver::expectError(const std::string& part) {
    engine::expectError(part);
    return *this;
}

}  // namespace engine
