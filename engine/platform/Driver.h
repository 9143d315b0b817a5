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
    Driver& mayFail();  // for a test that expects a failing step: from now on, `onFailure` is not called
    static inline bool takesPictures = true;  // when false, picture() saves nothing, but takes the same game time

    // The node that a step touches. Of all nodes with that path, it is the front-most one that a finger can reach. With
    // `words`, it also has to show these words. In a path, the name of a node's class can take the place of its name.
    struct Target {
        std::string path, words = "";
    };

    Driver& wait(double seconds);  // lets so much game time pass
    // Waits until a finger can reach the target, and then for 0.6 seconds, which a person needs to find it. Call it
    // before you touch something in a popup that has just opened: at first, its buttons may ignore taps.
    Driver& lookFor(const Target& target);
    Driver& tap(const std::string& path, const std::string& words = "");
    Driver& tap(float x, float y);  // taps a point of a screenshot: 0, 0 is its top left corner
    Driver& drag(Vec2 from, Vec2 to, float seconds = 0.3f);  // moves a finger between two points of a screenshot
    Driver& longPress(const Target& target);
    // Holds `from` for a second, as some things can only be dragged after a long press, and drops it on `to`.
    Driver& dragAndDrop(const Target& from, const Target& to);
    Driver& swipe(const Target& target, Vec2 distance);  // moves a finger by `distance`, starting on the target
    Driver& rub(const Target& target);                   // moves a finger to and fro on the target
    // Drags the list, again and again, until a finger can reach the target in it.
    Driver& scrollTo(const std::string& list, const Target& target);
    Driver& type(const std::string& text);  // types into the text field that is being edited; "\n" is the return key
    // Waits until the node is visible. With `words`, it or a node inside it also has to show these words.
    Driver& see(const std::string& path, const std::string& words = "");
    static bool shows(const Target& target);  // whether the target is visible now; does not wait
    // Returns a point at which a finger reaches the target now, and does not wait; nullopt when there is none.
    static std::optional<Vec2> placeOf(const Target& target);
    // For games of chance: taps the first node of `paths` that a finger can reach, again and again, until the node
    // `goal` is visible. Fails after ten minutes of game time.
    Driver& tapUntil(const std::string& goal, const std::vector<std::string>& paths);
    Driver& scene(const std::string& title);   // waits until the scene with this title is running
    Driver& picture(const std::string& file);  // saves a picture of the screen
    Driver& shiftClock(double seconds);        // sets the device's clock forward
    Driver& sendToBackground(double seconds);  // lets the player use another app for so long, and come back
    // Announces an error line that contains `part`: otherwise an error in the log makes the present step fail.
    Driver& expectError(const std::string& part);

    const std::string& error() const { return _error; }  // why a step has failed; "" if none has
    explicit operator bool() const { return _error.empty(); }

private:
    void step();  // plays one frame; fails if it logs an error
    bool waitUntil(const std::function<bool()>& condition);
    std::optional<Vec2> waitForTouchPoint(const Target& target);
    void touch(const std::vector<Vec2>& points, float secondsPerLeg);  // moves one finger from point to point
    void fail(const std::string& reason);  // sets error(), so that all later steps do nothing

    float _frameSeconds;
    std::string _error;
    bool _mayFail = false;
};

}  // namespace engine
