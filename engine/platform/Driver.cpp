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

constexpr float patience = 20;  // seconds of game time
constexpr float tapSeconds = 0.05f, swipeSeconds = 0.3f, holdSeconds = 1;

Vec2 fromTop(Vec2 point) { return {point.x, viewSize().height - point.y}; }

}  // namespace

// ---- Time ----

void Driver::step() {
    engine::step(_frame);
    audio::recordFor(_frame);
    if (auto line = takeUnexpectedError(); !line.empty()) fail("the log says: " + line);
}

bool Driver::until(const std::function<bool()>& reached) {
    for (float waited = 0; _error.empty(); waited += _frame) {
        if (reached()) return true;
        if (waited >= patience) return false;
        step();
    }
    return false;
}

Driver& Driver::wait(double seconds) {
    for (double left = seconds; left > _frame / 2 && _error.empty(); left -= _frame) step();
    return *this;
}

void Driver::fail(const std::string& what) {
    if (!_error.empty()) return;
    _error = what + " (scene " + sceneTitle() + ")";
    if (onFailure && !_mayFail) onFailure(_error);
}

Driver& Driver::mayFail() {
    _mayFail = true;
    return *this;
}

// ---- Playing ----

void Driver::touch(const std::vector<Vec2>& way, float secondsPerLeg) {
    if (!until(isInputEnabled)) return fail("the game takes no touches");
    constexpr int finger = 0;
    queueTouch(finger, TouchPhase::Began, way.front());
    for (std::size_t leg = 1; leg < way.size(); ++leg) {
        const Vec2 from = way[leg - 1], to = way[leg];
        step();
        for (float passed = _frame; passed < secondsPerLeg; passed += _frame) {
            if (from != to) queueTouch(finger, TouchPhase::Moved, from + (to - from) * (passed / secondsPerLeg));
            step();
        }
        if (from != to) queueTouch(finger, TouchPhase::Moved, to);
    }
    queueTouch(finger, TouchPhase::Ended, way.back());
    step();
}

std::optional<Vec2> Driver::find(const Target& target) {
    std::optional<Vec2> place;
    std::string obstacle;
    if (until([&] { return (place = reach(target, obstacle)) && isInputEnabled(); })) return place;
    fail(target.path + " " + (obstacle.empty() ? "cannot be touched while the game takes no touches" : obstacle));
    return {};
}

Driver& Driver::notice(const Target& target) {
    constexpr double moment = 0.6;
    // The target may have been covered or removed since it was found.
    for (double waited = 0; waited < patience && find(target); waited += moment)
        if (wait(moment) && reach(target)) break;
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
    auto place = find(from);
    if (place && see(to.path, to.words)) touch({*place, *place, areaOf(firstSeen(to)).centre()}, holdSeconds);
    return *this;
}

Driver& Driver::swipe(const Target& target, Vec2 way) {
    if (auto place = find(target)) touch({*place, *place + way}, swipeSeconds);
    return *this;
}

Driver& Driver::rub(const Target& target) {
    constexpr Vec2 aside{100, 0};
    if (auto place = find(target)) touch({*place, *place + aside, *place - aside, *place}, swipeSeconds);
    return *this;
}

Driver& Driver::scroll(const std::string& list, const Target& target) {
    constexpr int mostDrags = 100;
    constexpr float part = 0.3f;  // the share of the list per drag, so that no row is skipped
    for (int drags = 0; drags < mostDrags && !reach(target); ++drags) {
        const auto place = find({list});
        if (!place) break;
        auto* view = dynamic_cast<ScrollView*>(firstSeen({list}));
        if (!view) {
            fail(list + " is no list");
            break;
        }
        const Rect area = areaOf(view);
        Vec2 way = view->axis() == Axis::Vertical ? Vec2{0, area.height * part} : Vec2{-area.width * part, 0};
        if (Node* node = firstWithin(view, target)) {
            const Vec2 missing = area.centre() - areaOf(node).centre();
            if (missing.x * way.x + missing.y * way.y < 0) way = way * -1;
        }
        // The finger rests before it lets go, and so does the list.
        touch({*place, *place + way, *place + way}, swipeSeconds);
    }
    find(target);
    return *this;
}

Driver& Driver::type(const std::string& text) {
    std::function<bool(Node*)> isEditing = [&](Node* node) {
        auto* field = dynamic_cast<TextField*>(node);
        return node &&
               ((field && field->isEditing()) || std::any_of(node->children().begin(), node->children().end(),
                                                             [&](auto& child) { return isEditing(child.get()); }));
    };
    if (!until([&] { return isEditing(runningScene()); })) fail("no text field is being edited");
    if (!_error.empty()) return *this;
    TextField::type(text);
    step();
    return *this;
}

Driver& Driver::see(const std::string& path, const std::string& words) {
    std::string fault;
    if (!until([&] { return (fault = unseenBecause({path, words})).empty(); })) fail(path + " " + fault);
    return *this;
}

bool Driver::shows(const Target& target) { return firstSeen(target); }
std::optional<Vec2> Driver::placeOf(const Target& target) { return reach(target); }

Driver& Driver::tapUntil(const std::string& goal, const std::vector<std::string>& paths) {
    constexpr double longest = 600, pause = 0.3;
    for (double waited = 0; _error.empty(); waited += pause) {
        if (firstSeen({goal})) break;
        if (waited > longest) fail(goal + " does not come");
        for (const std::string& path : paths) {
            auto place = reach(Target{path});
            if (!place) continue;
            touch({*place, *place}, tapSeconds);
            break;
        }
        wait(pause);
    }
    return *this;
}

Driver& Driver::scene(const std::string& title) {
    if (!until([&] { return sceneTitle() == title; })) fail("the scene " + title + " does not come");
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
    until([&] { return saved.has_value(); });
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
    constexpr double longestHeard = 5;
    audio::recordFor(std::min(seconds, longestHeard));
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
