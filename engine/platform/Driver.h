#pragma once
#include "engine/base/Geometry.h"
#include "engine/scene/Node.h"
#include <optional>
#include <string>

namespace engine {

// Plays the game as a person would, in game time: for tests, and line by line for scripts. Each waits up to 20 seconds
// of game time for its node. What could not be done is told in `error`, once; all that follows then does nothing.
class Driver {
public:
    explicit Driver(float frame = 1 / 60.f) : _frame(frame) {}

    Driver& wait(float seconds);
    Driver& tap(const std::string& path);  // the front-most node of that name that a finger would reach
    Driver& tap(Vec2 point);               // as in pictures: from the top left
    Driver& drag(Vec2 from, Vec2 to, float seconds = 0.3f);
    Driver& type(const std::string& text);  // "\n" is the return key
    Driver& see(const std::string& path, const std::string& text = "");
    Driver& scene(const std::string& title);
    Driver& picture(const std::string& file);
    Driver& clock(double seconds);       // shifts the device clock
    Driver& background(double seconds);  // leaves the app for so long

    // One line of a script, such as "tap //btn_start". False when it is no such line or could not be done.
    bool run(const std::string& line);
    // The next error line in the log that contains this does not count as a failure.
    Driver& expectError(const std::string& part);

    const std::string& error() const { return _error; }
    explicit operator bool() const { return _error.empty(); }

private:
    void fail(const std::string& what);
    bool until(const std::function<bool()>& reached);
    float _frame;
    std::string _error;
};

}  // namespace engine
