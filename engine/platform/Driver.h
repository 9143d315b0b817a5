#pragma once
#include "engine/base/Geometry.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Node;

// Plays the game as a person would, in game time: for tests, and line by line for scripts. Each step waits up to 20
// seconds of game time for what it needs. What could not be done is told in error(), once, with the scene that was
// showing; all that follows then does nothing.
class Driver {
public:
    explicit Driver(float frame = 1 / 60.f) : _frame(frame) {}

    // Hears of every failure that a driver was not meant to have. The tests fail by it, whether or not they ask.
    static inline std::function<void(const std::string& error)> onFailure;
    Driver& mayFail();

    // The front-most node of that path that a finger would reach; with words, of those on which they stand. In a path,
    // a node also goes by the name of its class.
    struct Target {
        std::string path, words = "";
    };

    Driver& wait(double seconds);
    // Takes the moment that a person needs to find it, in which a popup comes to rest and buttons wake up.
    Driver& notice(const Target& target);
    Driver& tap(const std::string& path, const std::string& words = "");
    Driver& tap(float x, float y);  // as in pictures: from the top left
    Driver& drag(Vec2 from, Vec2 to, float seconds = 0.3f);
    Driver& hold(const Target& target);
    Driver& carry(const Target& from, const Target& to);  // holds it, and lets it go over the other
    Driver& swipe(const Target& target, Vec2 way);
    Driver& rub(const Target& target);  // once to either side
    // Drags the list until a finger would reach the target: towards it, or onwards while the list has not made it yet.
    Driver& scroll(const std::string& list, const Target& target);
    Driver& type(const std::string& text);  // into the field that is being edited; "\n" is the return key
    // The node shows, and these whole words stand on it or on something inside it.
    Driver& see(const std::string& path, const std::string& words = "");
    static bool shows(const Target& target);  // now, without waiting
    // For games of chance: taps the first of these nodes that a finger would reach, again and again, until the goal
    // shows. It has ten minutes.
    Driver& tapUntil(const std::string& goal, const std::vector<std::string>& paths);
    Driver& scene(const std::string& title);
    Driver& picture(const std::string& file);
    Driver& clock(double seconds);       // shifts the device clock
    Driver& background(double seconds);  // leaves the app for so long
    // One error line in the log that contains this is meant to come; any other stops the play.
    Driver& expect(const std::string& part);

    // One line of a script, such as "tap //btn_start". False when it is no such line or could not be done.
    bool run(const std::string& line);

    const std::string& error() const { return _error; }
    explicit operator bool() const { return _error.empty(); }

private:
    void step();
    // Lets the game run until then; false when that took too long or something went wrong.
    bool until(const std::function<bool()>& reached);
    std::optional<Vec2> find(const Target& target);  // waits until a finger reaches it, or fails
    void touch(const std::vector<Vec2>& way, float secondsPerLeg);
    void fail(const std::string& what);

    float _frame;
    std::string _error;
    bool _mayFail = false;
};

}  // namespace engine
