#pragma once
#include "engine/base/Geometry.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Node;

// Plays the game as a person would, for tests and scripts. Each function below is a step. It waits up to 20 seconds of
// game time for what it needs. If that does not come, the step fails: it sets error(), and all later steps do nothing.
class Driver {
public:
    explicit Driver(float frame = 1 / 60.f) : _frameSeconds(frame) {}

    // Called when a step fails. The tests set it, so that they fail even if they do not check error().
    static inline std::function<void(const std::string& error)> onFailure;
    Driver& mayFail();                        // for a test that expects a failure: `onFailure` is not called
    static inline bool takesPictures = true;  // when false, picture() saves nothing, but takes the same game time

    // The node that a step touches. Of all nodes with that path, it is the front-most one that a finger can reach. With
    // `words`, it also has to show these words. In a path, the name of a node's class can take the place of its name.
    struct Target {
        std::string path, words = "";
    };

    Driver& wait(double seconds);  // of game time
    // Waits for the target, and then for the moment that a person needs to find it. Call it before you touch something
    // in a popup that has just opened: until then, its buttons may ignore taps.
    Driver& lookFor(const Target& target);
    Driver& tap(const std::string& path, const std::string& words = "");
    Driver& tap(float x, float y);  // in screenshot coordinates, from the top left
    Driver& drag(Vec2 from, Vec2 to, float seconds = 0.3f);
    Driver& hold(const Target& target);                   // a long press
    Driver& carry(const Target& from, const Target& to);  // holds `from` until it can be dragged, and drops it on `to`
    Driver& swipe(const Target& target, Vec2 distance);   // puts a finger on the target, and moves it by `distance`
    Driver& rub(const Target& target);                    // moves the finger on the target to the right and to the left
    // Drags the list until a finger can reach the target in it.
    Driver& scroll(const std::string& list, const Target& target);
    Driver& type(const std::string& text);  // into the field that is being edited; "\n" is the return key
    // Waits until the node is visible. With `words`, it or a node inside it also has to show these words.
    Driver& see(const std::string& path, const std::string& words = "");
    // These two are no steps: they only look at the present frame.
    static bool shows(const Target& target);                   // whether the target is visible
    static std::optional<Vec2> placeOf(const Target& target);  // a point at which a finger reaches the target
    // For games of chance: taps the first node of `paths` that a finger can reach, again and again, until the node
    // `goal` is visible. Fails after ten minutes of game time.
    Driver& tapUntil(const std::string& goal, const std::vector<std::string>& paths);
    Driver& scene(const std::string& title);   // waits until that scene begins
    Driver& picture(const std::string& file);  // saves a picture of the screen
    Driver& clock(double seconds);             // shifts the device clock
    Driver& background(double seconds);        // sends the app to the background for that long
    // Expects one error line containing `part` in the log. Any other error line makes the driver fail.
    Driver& expect(const std::string& part);

    const std::string& error() const { return _error; }
    explicit operator bool() const { return _error.empty(); }

private:
    void step();  // plays one frame; fails if it logs an error
    bool waitUntil(const std::function<bool()>& condition);
    std::optional<Vec2> waitForTouchPoint(const Target& target);
    void touch(const std::vector<Vec2>& points, float secondsPerLeg);
    void fail(const std::string& reason);  // sets error(), so that all later steps do nothing

    float _frameSeconds;
    std::string _error;
    bool _mayFail = false;
};

}  // namespace engine
