#pragma once
#include "engine/base/Geometry.h"
#include "engine/platform/Driver.h"
#include <map>
#include <memory>
#include <optional>
#include <random>

namespace engine {

// A monkey tester that knows nothing of the game. It taps whatever a finger can reach, also twice or with two fingers,
// drags, carries things into corners, leaves the app and makes the servers fail. The same seed plays the same game.
class RandomPlayer {
public:
    // `setServerFault` receives a line for the server's control file, or "" to end the fault.
    RandomPlayer(std::uint32_t seed, std::function<void(const std::string&)> setServerFault);

    // Plays for `seconds` of game time. Returns what went wrong (an error in the log, input that stays off, or a screen
    // with no way out), or "" when nothing did.
    std::string play(double seconds);

private:
    void makeRandomMove();
    void mendServersIfDue();  // ends what breakServers() has begun

    // The moves.
    void tap();
    void tapTwice();
    void tapWithTwoFingers();
    void tapAnywhere();
    void drag();
    void carry();
    void pinch();
    void type();
    void leaveApp();
    void breakServers();

    Vec2 pickTarget();  // picks a touchable spot, preferring nodes that were seldom tried
    Vec2 anywhere();
    void slide(Vec2 from, Vec2 to, double seconds, double rest = 0);  // the finger waits `rest` seconds first
    void wait(double seconds);
    std::string findFault();
    template <class T> T oneOf(std::initializer_list<T> choices) { return choices.begin()[_chance() % choices.size()]; }

    Driver _driver;
    std::mt19937 _chance;
    std::function<void(const std::string&)> _setServerFault;
    std::map<std::string, int> _tries;  // by scene and node
    std::weak_ptr<void> _scene;
    double _now = 0;            // the seconds played so far; all times below are counted in the same way
    double _sceneStart = 0;     // when the present scene began
    double _lastInputTime = 0;  // when input was last seen enabled
    std::optional<double> _serversMendAt;
};

}  // namespace engine
