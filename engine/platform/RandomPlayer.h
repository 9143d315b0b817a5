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
    // `setServerFault` has to write its parameter to the file that controls the test servers. A line such as "/ = 500"
    // makes them fail, and "" lets them work again.
    RandomPlayer(std::uint32_t seed, std::function<void(const std::string& fault)> setServerFault);

    // A fault is an error in the log, input that stays disabled, or a screen that nothing leads out of.
    std::string play(double seconds);  // plays for so many seconds of game time; returns the first fault, or ""

private:
    void makeRandomMove();         // carries out one of the moves below
    void endServerFailureIfDue();  // lets the servers work again some seconds after simulateServerFailure()

    // Each of these is a move that makeRandomMove() can choose.
    void tap();                    // taps a widget that is chosen at random
    void tapTwice();               // taps a widget two times
    void tapWithTwoFingers();      // taps while another finger is on the screen
    void tapAnywhere();            // taps any point, also where there is no button
    void drag();                   // moves a finger quickly or slowly
    void dragAndDrop();            // holds something until it can be dragged, and drops it somewhere
    void pinch();                  // moves two fingers, as if to zoom
    void typeText();               // types into the text field that is being edited, if there is one
    void leaveAppAndReturn();      // uses another app for a while
    void simulateServerFailure();  // makes requests to the servers fail for some seconds

    const class Widget* pickWidget();  // returns a widget that a finger can reach, or null
    Vec2 pickWidgetPoint();            // returns the middle of such a widget; any point if there is none
    Vec2 randomPoint();                // returns any point of the screen
    void tapAt(Vec2 place);
    void moveFinger(Vec2 from, Vec2 to, double seconds, double restSeconds = 0);  // the finger first rests at `from`
    void wait(double seconds);                                                    // lets so much game time pass
    void watchScene();              // notes when the present scene began, and when the game last accepted touches
    std::string findFault() const;  // returns what is wrong with the game; "" if all is well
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
