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
    // `setServerFault` has to write its parameter to the file that controls the servers. A line such as "/ = 500" makes
    // them fail, and "" lets them work again.
    RandomPlayer(std::uint32_t seed, std::function<void(const std::string&)> setServerFault);

    // Plays for `seconds` of game time. Returns what is wrong with the game: an error in the log, input that stays
    // disabled, or a screen that nothing leads out of. Returns "" if all is well.
    std::string play(double seconds);

private:
    void makeRandomMove();
    void mendServersIfDue();  // lets the servers work again some seconds after breakServers()

    // Each of these is a move that makeRandomMove() can choose.
    void tap();  // taps a widget
    void tapTwice();
    void tapWithTwoFingers();
    void tapAnywhere();  // taps any point, also where there is no button
    void drag();         // moves a finger quickly or slowly
    void dragAndDrop();  // holds something until it can be dragged, and drops it somewhere
    void pinch();        // moves two fingers, as if to zoom
    void typeText();
    void leaveApp();
    void breakServers();  // makes requests to the servers fail for some seconds

    Vec2 pickWidgetPoint();  // returns the middle of a widget that a finger can reach
    Vec2 randomPoint();
    void moveFinger(Vec2 from, Vec2 to, double seconds, double restSeconds = 0);  // the finger first rests at `from`
    void wait(double seconds);
    std::string findFault();  // returns what is wrong with the game; "" if all is well
    template <class T> T pickOne(std::initializer_list<T> choices) {
        return choices.begin()[_chance() % choices.size()];
    }

    Driver _driver;
    std::mt19937 _chance;
    std::function<void(const std::string&)> _setServerFault;
    std::map<std::string, int> _tries;  // how often each widget was touched, by the names of its scene and the widget
    std::weak_ptr<void> _scene;         // expires when the present scene is destroyed
    double _now = 0;                    // how many seconds of game time have been played
    double _sceneStart = 0;             // the value of _now when the present scene began
    double _lastInputTime = 0;          // the value of _now when the game last accepted touches
    std::optional<double> _serversMendAt;  // the value of _now at which the servers work again; nullopt while they work
};

}  // namespace engine
