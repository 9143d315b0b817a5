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

    Driver& wait(double seconds);  // in game time
    // Waits until a finger can reach the target, and then for 0.6 seconds: the buttons of a popup that has just opened
    // may ignore taps at first.
    Driver& waitUntilTouchable(const Target& target);
    // Waits until a finger can reach the node, and taps it. `path` and `words` are those of a Target.
    Driver& tap(const std::string& path, const std::string& words = "");
    Driver& tap(float x, float y);                           // a point of a screenshot: 0, 0 is its top left corner
    Driver& drag(Vec2 from, Vec2 to, float seconds = 0.3f);  // between two points of a screenshot
    Driver& longPress(const Target& target);                 // for a second
    // Holds `from` for a second before it moves, as some things can only be dragged after a long press.
    Driver& dragAndDrop(const Target& from, const Target& to);
    Driver& swipe(const Target& target, Vec2 distance);               // starting on the target
    Driver& rub(const Target& target);                                // to and fro on the target
    Driver& scrollTo(const std::string& list, const Target& target);  // until the target can be touched
    Driver& type(const std::string& text);  // into the text field that is being edited; "\n" is the return key
    // Waits until the node is visible. The words may also be those of a node inside it.
    Driver& see(const std::string& path, const std::string& words = "");
    static bool shows(const Target& target);  // now; does not wait
    // A point at which a finger can reach the target now; nullopt if there is none. Does not wait.
    static std::optional<Vec2> placeOf(const Target& target);
    // For games of chance: taps the first node of `paths` that a finger can reach, again and again, until `goal` is
    // visible. Fails after ten minutes of game time.
    Driver& tapUntil(const std::string& goal, const std::vector<std::string>& paths);
    Driver& scene(const std::string& title);   // waits until the scene with this title is running
    Driver& picture(const std::string& file);  // of the screen
    Driver& shiftClock(double seconds);        // forward
    Driver& sendToBackground(double seconds);  // for so long; then the player comes back
    // Without expectError(), an error in the log makes the present step fail.
    Driver& expectError(const std::string& part);  // the log will have an error line with this text

    const std::string& error() const { return _error; }  // "" if no step has failed
    explicit operator bool() const { return _error.empty(); }

private:
    void step();  // fails if the frame logs an error
    bool waitUntil(const std::function<bool()>& condition);
    std::optional<Vec2> waitForTouchPoint(const Target& target);
    void touch(const std::vector<Vec2>& points, float secondsPerLeg);
    void moveFinger(Vec2 from, Vec2 to, float seconds);
    void fail(const std::string& reason);

    float _frameSeconds;
    std::string _error;
    bool _mayFail = false;
};

}  // namespace engine
