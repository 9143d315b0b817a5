#pragma once
#include "engine/base/Geometry.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Node;

// Plays the game as a person would, for tests and scripts. Each function below is a step. A step waits up to 20 seconds
// of game time until it is possible, for example until a button can be tapped. If it stays impossible, the step fails:
// it sets error(), and all later steps do nothing.
class Driver {
public:
    explicit Driver(float frame = 1 / 60.f) : _frameSeconds(frame) {}

    // Called when a step fails. The tests set it, so that they fail even if they do not check error().
    static inline std::function<void(const std::string& error)> onFailure;
    Driver& mayFail();  // for tests that expect a failure: steps that fail no longer call `onFailure`
    static inline bool takesPictures = true;  // when false, picture() saves nothing, but takes the same game time

    // Names the node that a step touches: of all nodes with this path, the front-most node that a finger can reach.
    // With `words`, the node also has to show these words. In a path, a node's class can be used instead of its name.
    struct Target {
        std::string path, words = "";
    };

    Driver& wait(double seconds);  // lets so much game time pass
    // Waits until a finger can reach the target, and then for 0.6 seconds: the buttons of a popup that has just opened
    // may ignore taps at first.
    Driver& waitUntilTouchable(const Target& target);
    // Waits until a finger can reach the node with this path, and taps it. With `words`, the node also has to show
    // these words.
    Driver& tap(const std::string& path, const std::string& words = "");
    Driver& tap(float x, float y);  // taps a point of a screenshot: 0, 0 is its top left corner
    Driver& drag(Vec2 from, Vec2 to, float seconds = 0.3f);  // moves a finger between two points of a screenshot
    Driver& longPress(const Target& target);                 // holds a finger on the target for a second
    // Some things can only be dragged after a long press, so dragAndDrop() begins with such a press.
    Driver& dragAndDrop(const Target& from, const Target& to);  // holds `from` for a second, and drops it on `to`
    Driver& swipe(const Target& target, Vec2 distance);         // moves a finger by `distance`, starting on the target
    Driver& rub(const Target& target);                          // moves a finger to and fro on the target
    Driver& scrollTo(const std::string& list, const Target& target);  // drags the list until the target can be touched
    Driver& type(const std::string& text);  // types into the text field that is being edited; "\n" is the return key
    // Waits until the node with this path is visible. With `words`, the node, or a node inside it, also has to show
    // these words.
    Driver& see(const std::string& path, const std::string& words = "");
    static bool shows(const Target& target);  // whether the target is visible now; does not wait
    // Returns a point at which a finger can reach the target now; nullopt if there is none. Does not wait.
    static std::optional<Vec2> placeOf(const Target& target);
    // For games of chance: taps the first node of `paths` that a finger can reach, again and again. Fails after ten
    // minutes of game time.
    Driver& tapUntil(const std::string& goal, const std::vector<std::string>& paths);  // taps until `goal` is visible
    Driver& scene(const std::string& title);   // waits until the scene with this title is running
    Driver& picture(const std::string& file);  // saves a picture of the screen in this file
    Driver& shiftClock(double seconds);        // sets the device's clock forward
    Driver& sendToBackground(double seconds);  // lets the player use another app for so long, and come back
    // Without expectError(), an error in the log makes the present step fail.
    Driver& expectError(const std::string& part);  // tells that the log will have an error line with this text

    const std::string& error() const { return _error; }  // why a step has failed; "" if none has
    explicit operator bool() const { return _error.empty(); }

private:
    void step();                                                  // plays one frame; fails if it logs an error
    bool waitUntil(const std::function<bool()>& condition);       // returns false after a timeout or an error
    std::optional<Vec2> waitForTouchPoint(const Target& target);  // returns nullopt if no finger can reach the target
    void touch(const std::vector<Vec2>& points, float secondsPerLeg);  // moves one finger from point to point
    void moveFinger(Vec2 from, Vec2 to, float seconds);                // called by touch() for each part of the way
    void fail(const std::string& reason);  // sets error(), so that all later steps do nothing

    float _frameSeconds;
    std::string _error;
    bool _mayFail = false;
};

}  // namespace engine
