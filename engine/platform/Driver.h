#pragma once
#include "engine/base/Geometry.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Node;

// Plays the game as a person would, in game time: for tests and scripts. Each step waits up to 20 seconds of game time
// for what it needs. The first step that fails sets error(), naming the scene that was showing; all later steps do
// nothing.
class Driver {
public:
    explicit Driver(float frame = 1 / 60.f) : _frameSeconds(frame) {}

    // Called for every failure of a driver without mayFail(). The tests use it to fail even if they never check
    // error().
    static inline std::function<void(const std::string& error)> onFailure;
    Driver& mayFail();  // for a test that expects a failure: it sets error(), but does not call onFailure
    static inline bool takesPictures = true;  // when false, picture() saves none but takes as long in game time

    // What a step acts on: the front-most node with that path that a finger can reach; with `words`, only a node that
    // shows those words. In a path, a node's class name also works as its name.
    struct Target {
        std::string path, words = "";
    };

    Driver& wait(double seconds);
    // Waits for the target, and then for the moment that a person needs to find it. Meanwhile a popup finishes its
    // animation, and its buttons become active.
    Driver& lookFor(const Target& target);
    Driver& tap(const std::string& path, const std::string& words = "");
    Driver& tap(float x, float y);  // in screenshot coordinates, from the top left
    Driver& drag(Vec2 from, Vec2 to, float seconds = 0.3f);
    Driver& hold(const Target& target);
    Driver& carry(const Target& from, const Target& to);  // holds `from`, drags it and drops it on `to`
    Driver& swipe(const Target& target, Vec2 distance);
    Driver& rub(const Target& target);  // moves the finger to either side once
    // Drags the list until the target is reachable: towards it, or onwards while the list has not built it yet.
    Driver& scroll(const std::string& list, const Target& target);
    Driver& type(const std::string& text);  // into the field that is being edited; "\n" is the return key
    // Waits until the node is visible and it, or a node inside it, shows these whole words.
    Driver& see(const std::string& path, const std::string& words = "");
    // These check the present frame, without waiting.
    static bool shows(const Target& target);
    static std::optional<Vec2> placeOf(const Target& target);  // a point at which a finger reaches the target
    // For games of chance: keeps tapping the first reachable node of `paths` until the node `goal` is visible, for at
    // most ten minutes of game time.
    Driver& tapUntil(const std::string& goal, const std::vector<std::string>& paths);
    Driver& scene(const std::string& title);
    Driver& picture(const std::string& file);
    Driver& clock(double seconds);       // shifts the device clock
    Driver& background(double seconds);  // sends the app to the background for that long
    // Expects one error line containing `part` in the log. Any other error line makes the driver fail.
    Driver& expect(const std::string& part);

    const std::string& error() const { return _error; }
    explicit operator bool() const { return _error.empty(); }

private:
    void step();
    // Steps the game until `condition` returns true. Returns false on a timeout or an error.
    bool waitUntil(const std::function<bool()>& condition);
    std::optional<Vec2> find(const Target& target);  // waits until the target is reachable, or fails
    // Touches the screen with one finger: puts it down at the first point, moves it to each of the others in turn,
    // which takes `secondsPerLeg` each time, and lifts it at the last one.
    void touch(const std::vector<Vec2>& points, float secondsPerLeg);
    void fail(const std::string& reason);

    float _frameSeconds;
    std::string _error;
    bool _mayFail = false;
};

}  // namespace engine
