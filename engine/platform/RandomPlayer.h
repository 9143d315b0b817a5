#pragma once
#include "engine/base/Geometry.h"
#include "engine/platform/Driver.h"
#include <map>
#include <memory>
#include <optional>
#include <random>

namespace engine {

// Plays at random, to find faults in the game. It taps whatever a finger can reach, drags, types, leaves the app, and
// makes the servers fail. The same seed always makes the same moves.
class RandomPlayer {
public:
    // `setServerFault` is called with a line for the control file of the servers, which makes them fail, or with "",
    // which ends that.
    RandomPlayer(std::uint32_t seed, std::function<void(const std::string&)> setServerFault);

    // Plays for `seconds` of game time. Returns what is wrong with the game: an error in the log, input that stays
    // disabled, or a screen that nothing leads out of. Returns "" if all is well.
    std::string play(double seconds);

private:
    void makeRandomMove();
    void mendServersIfDue();  // some time after breakServers()

    // The moves.
    void tap();  // on a widget
    void tapTwice();
    void tapWithTwoFingers();
    void tapAnywhere();  // also where there is nothing to tap
    void drag();         // a flick or a slow drag
    void carry();        // holds something until it can be dragged, and drops it somewhere
    void pinch();        // with two fingers, to zoom
    void typeText();
    void leaveApp();
    void breakServers();  // makes them fail for some seconds

    Vec2 pickTarget();  // the middle of a widget that a finger can reach
    Vec2 anywhere();    // any point of the screen
    void slide(Vec2 from, Vec2 to, double seconds, double rest = 0);
    void wait(double seconds);
    std::string findFault();
    template <class T> T oneOf(std::initializer_list<T> choices) { return choices.begin()[_chance() % choices.size()]; }

    Driver _driver;
    std::mt19937 _chance;
    std::function<void(const std::string&)> _setServerFault;
    std::map<std::string, int> _tries;     // how often a node was chosen, by the names of its scene and the node
    std::weak_ptr<void> _scene;            // the lifeToken() of the present scene
    double _now = 0;                       // how many seconds have been played; the times below count in the same way
    double _sceneStart = 0;                // when the present scene began
    double _lastInputTime = 0;             // when input was last enabled
    std::optional<double> _serversMendAt;  // when a fault of the servers ends; nullopt while they work
};

}  // namespace engine
