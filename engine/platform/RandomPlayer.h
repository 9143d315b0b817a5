#pragma once
#include "engine/base/Geometry.h"
#include "engine/platform/Driver.h"
#include <map>
#include <memory>
#include <optional>
#include <random>

namespace engine {

// Plays at random, to find faults in the game: taps, drags, types, leaves the app, and makes the servers fail. The same
// seed always makes the same moves.
class RandomPlayer {
public:
    // `setServerFault` writes a line for the test servers, such as "/ = 500", which makes them fail. With "", they work
    // again.
    RandomPlayer(std::uint32_t seed, std::function<void(const std::string& fault)> setServerFault);

    // A fault is an error in the log, input that stays disabled, or a screen that nothing leads out of.
    std::string play(double seconds);  // of game time; returns the first fault, or ""

private:
    void makeRandomMove();
    void endServerFailureIfDue();

    // ---- Moves, for makeRandomMove() ----
    void tap();
    void tapTwice();
    void tapWithTwoFingers();
    void tapAnywhere();
    void drag();
    void dragAndDrop();
    void pinch();
    void typeText();
    void pressBackButton();
    void leaveAppAndReturn();
    void simulateServerFailure();

    Vec2 pickNodePoint();  // where a button, for instance, can be touched
    Vec2 pointOn(const Node* node);
    Vec2 randomPoint();
    void tapAt(Vec2 place);
    void moveFinger(Vec2 from, Vec2 to, double seconds, double restSeconds = 0);  // first rests at `from`
    void wait(double seconds);
    void watchScene();
    std::string findFault() const;  // "" if all is well
    template <class T> T pickOne(std::initializer_list<T> choices) {
        return choices.begin()[_chance() % choices.size()];
    }

    Driver _driver;
    std::mt19937 _chance;
    std::function<void(const std::string&)> _setServerFault;
    std::map<std::string, int> _tries;  // how often each node was touched, by the scene's title and the node's path
    std::weak_ptr<void> _scene;
    double _now = 0;  // seconds of game time
    double _sceneStart = 0;
    double _lastInputTime = 0;             // when touches were last possible
    std::optional<double> _serversMendAt;  // nullopt while they work
};

}  // namespace engine
