#pragma once
#include "engine/base/Geometry.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Node;

// Plays the game as a person would, for tests and scripts. Each function is a step, and waits until it is possible,
// such as until a button can be tapped. After 20 seconds of game time, it fails: it sets error(), and all later steps
// do nothing.
class Driver {
public:
    explicit Driver(float frame = 1 / 60.f) : _frameSeconds(frame) {}

    // Called when a step fails: so a test fails even if it does not check error().
    static inline std::function<void(const std::string& error)> onFailure;
    Driver& mayFail();                        // failures no longer call `onFailure`
    static inline bool takesPictures = true;  // false: picture() saves nothing, but takes the same game time

    // Of all nodes with this path, and with these words if there are any, the front-most one that a finger can reach.
    // In a path, a node's class can replace its name.
    struct Target {
        std::string path, words = "";
    };

    Driver& wait(double seconds);  // in game time
    // When a finger can reach the target, waits for another 0.6 seconds: the buttons of a new popup may ignore taps at
    // first.
    Driver& waitUntilTouchable(const Target& target);
    // The parameters are those of a Target.
    Driver& tap(const std::string& path, const std::string& words = "");
    // The next two take positions in a screenshot, whose top left corner is (0, 0).
    Driver& tap(float x, float y);
    Driver& drag(Vec2 from, Vec2 to, float seconds = 0.3f);
    Driver& longPress(const Target& target);  // for a second
    // Holds `from` for a second first, as some things can only be dragged after a long press.
    Driver& dragAndDrop(const Target& from, const Target& to);
    Driver& swipe(const Target& target, Vec2 distance);  // starting on the target
    Driver& rub(const Target& target);
    Driver& scrollTo(const std::string& list, const Target& target);  // until the target can be touched
    Driver& type(const std::string& text);  // into the text field that is being edited; "\n" is the return key
    // Waits until the node is visible. The words may also be in a node inside it.
    Driver& see(const std::string& path, const std::string& words = "");
    static bool shows(const Target& target);  // now; does not wait
    // Where a finger can reach the target now; nullopt if it cannot.
    static std::optional<Vec2> placeOf(const Target& target);
    // For games of chance: again and again, taps the first of `paths` that a finger can reach, until `goal` is visible.
    // Fails after ten minutes of game time.
    Driver& tapUntil(const std::string& goal, const std::vector<std::string>& paths);
    Driver& scene(const std::string& title);
    Driver& picture(const std::string& file);
    Driver& shiftClock(double seconds);        // forward
    Driver& sendToBackground(double seconds);  // until the player comes back
    // The following steps have to log an error that contains `part`. Any other error makes a step fail.
    Driver& expectError(const std::string& part);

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
