#include "engine/platform/RandomPlayer.h"
#include "engine/draw/View.h"
#include "engine/platform/Application.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TextField.h"
#include <algorithm>
#include <cstdio>

namespace engine {

namespace {

constexpr float frame = 1 / 30.f;
constexpr double maxSecondsWithoutInput = 60, maxSecondsInScene = 900;
constexpr double patience = 300;  // after so many seconds in a scene, the player tries to leave it

// Also adds nodes that a finger cannot reach.
void collectTouchable(Node* node, std::vector<Node*>& found) {
    if (!node->isVisible()) return;
    auto* widget = dynamic_cast<Widget*>(node);
    const bool isTouchable = node->touchListener() || (widget && widget->isEnabled() && widget->isTouchEnabled());
    if (isTouchable) found.push_back(node);
    for (auto& child : node->children()) collectTouchable(child, found);
}

// From the scene down, since many popups have a button with the same name.
std::string pathOf(const Node* node) { return node ? pathOf(node->parent()) + "/" + node->name() : ""; }

bool isReachable(const Node* node, Vec2 point) {
    const bool isOnScreen = Rect{0, 0, viewSize().width, viewSize().height}.contains(point);
    return isOnScreen && std::ranges::count(nodesAt(point), node) > 0;
}

}  // namespace

RandomPlayer::RandomPlayer(std::uint32_t seed, std::function<void(const std::string&)> setServerFault)
    : _driver(frame), _chance(seed), _setServerFault(std::move(setServerFault)) {}

// Returns the first fault of the game, such as an error in its log. Failures of the servers are no such faults: some of
// the random moves cause them, to see how the game copes.
std::string RandomPlayer::play(double seconds) {
    const double end = _now + seconds;
    std::string fault;
    while (_now < end && fault.empty()) {
        // If random moves have not led out of a scene for some minutes, the back button may.
        const bool isHeld = _now - _sceneStart > patience;
        if (isHeld && pickOne({true, false}))
            pressBackButton();
        else
            makeRandomMove();
        wait(pickOne({0., 0.1, 0.2, 0.3, 0.6, 0.6, 0.6, 1.2}));
        endServerFailureIfDue();
        watchScene();
        fault = findFault();
    }
    _setServerFault("");  // if a random move has made the servers fail, they work again
    return fault;
}

// Taps are the most frequent, since they lead to other screens.
void RandomPlayer::makeRandomMove() {
    constexpr struct {
        unsigned perMille;
        void (RandomPlayer::*make)();
    } moves[] = {
        {550, &RandomPlayer::tap},
        {110, &RandomPlayer::tapTwice},
        {70, &RandomPlayer::tapWithTwoFingers},
        {70, &RandomPlayer::tapAnywhere},
        {95, &RandomPlayer::drag},
        {60, &RandomPlayer::dragAndDrop},
        {10, &RandomPlayer::pinch},
        {10, &RandomPlayer::typeText},
        {10, &RandomPlayer::pressBackButton},
        {7, &RandomPlayer::leaveAppAndReturn},
        {8, &RandomPlayer::simulateServerFailure},
    };
    // All `perMille` add up to 1000.
    auto number = _chance() % 1000;
    for (const auto& move : moves) {
        const bool isChosen = number < move.perMille;
        if (isChosen) return (this->*move.make)();
        number -= move.perMille;
    }
}

void RandomPlayer::endServerFailureIfDue() {
    const bool isDue = _serversMendAt && _now > *_serversMendAt;
    if (!isDue) return;
    _serversMendAt.reset();
    _setServerFault("");
    leaveAppAndReturn();  // like a player who waits until the servers work again
}

// Keeps the times by which findFault() notices that the game is stuck. Also prints the title of each new scene, to show
// on which way a fault was reached.
void RandomPlayer::watchScene() {
    if (isInputEnabled()) _lastInputTime = _now;
    Scene* scene = runningScene();
    // Does not compare the addresses: a new scene may have that of the one before.
    const bool isNewScene = _scene.lock() != scene->lifeToken().lock();
    if (!isNewScene) return;
    _scene = scene->lifeToken();
    _sceneStart = _now;
    const bool isTransition = dynamic_cast<TransitionScene*>(scene);
    if (!isTransition) std::printf("%.0f s: %s\n", _now, scene->title().c_str());
}

std::string RandomPlayer::findFault() const {
    if (!_driver.error().empty()) return _driver.error();
    const std::string title = runningScene()->title();
    if (_now - _lastInputTime > maxSecondsWithoutInput) return "the input stays off (scene " + title + ")";
    if (_now - _sceneStart > maxSecondsInScene) return "nothing leads out of " + title;
    return "";
}

// ---- Moves ----

void RandomPlayer::tap() { tapAt(pickNodePoint()); }

void RandomPlayer::tapTwice() {
    const Vec2 place = pickNodePoint();
    tapAt(place);
    wait(pickOne({0., 0.1, 0.2, 0.55}));
    tapAt(place);
}

// Holds one finger down, and taps with another one meanwhile. In half of all cases, both touch the same place: a button
// must not take that for two taps, for example.
void RandomPlayer::tapWithTwoFingers() {
    const Vec2 held = pickNodePoint(), other = pickNodePoint();
    const Vec2 tapped = pickOne({held, other});
    feedTouch(/*finger=*/1, TouchPhase::Began, held);
    tapAt(tapped);
    const double holdSeconds = pickOne({0., 0., 0.3, 0.7});  // often lifted at once
    wait(holdSeconds);
    feedTouch(/*finger=*/1, TouchPhase::Ended, held);
    wait(frame);
}

void RandomPlayer::tapAnywhere() { tapAt(randomPoint()); }

// Drags quickly, as if to flick a list, or slowly.
void RandomPlayer::drag() {
    Vec2 from = pickOne({pickNodePoint(), randomPoint()}), to = randomPoint();
    moveFinger(from, to, pickOne({0.1, 0.5}));
}

void RandomPlayer::dragAndDrop() {
    constexpr double longPress = 1;  // seconds
    const Vec2 from = pickNodePoint(), to = randomPoint();
    const Size screen = viewSize();
    moveFinger(from, {pickOne({0.f, to.x, screen.width - 1}), pickOne({0.f, to.y, screen.height - 1})}, 0.5, longPress);
}

void RandomPlayer::pinch() {
    Vec2 held = randomPoint(), from = randomPoint(), to = randomPoint();
    feedTouch(/*finger=*/1, TouchPhase::Began, held);
    moveFinger(from, to, 0.3);
    feedTouch(/*finger=*/1, TouchPhase::Ended, held);
    wait(frame);
}

void RandomPlayer::typeText() { TextField::type(pickOne({"1", "たびびと\n", "%s'\"<\n", "\n"})); }

void RandomPlayer::pressBackButton() {
    goBack();
    wait(frame);
}

void RandomPlayer::leaveAppAndReturn() { _driver.sendToBackground(pickOne({1., 5., 60., 600., 7200., 90'000.})); }

// Each text is a line for the file that controls the servers.
void RandomPlayer::simulateServerFailure() {
    if (_serversMendAt) return;
    _setServerFault(pickOne({"/ = refuse 1", "/ = silent 2", "/ = cut 1", "/ = page 1", "/ = 500", "/api/sp = silent",
                             "/api/fc = empty", "/api/vd = 500", "maintenance = 1"}));
    _serversMendAt = _now + pickOne({5., 20., 40.});
}

// ---- Aiming and touching ----

// Returns a point on a random node. So that every node is tried some time, takes three that a finger can reach, and
// chooses the one that was chosen least often before.
Vec2 RandomPlayer::pickNodePoint() {
    std::vector<Node*> nodes;
    collectTouchable(runningScene(), nodes);
    std::ranges::shuffle(nodes, _chance);
    constexpr std::size_t maxCandidates = 3;
    struct Candidate {
        int* tries;  // the node's counter in _tries
        Vec2 point;
    };
    std::vector<Candidate> candidates;
    for (const Node* node : nodes) {
        const Vec2 point = pointOn(node);
        if (candidates.size() < maxCandidates && isReachable(node, point))
            candidates.push_back({&_tries[runningScene()->title() + pathOf(node)], point});
    }
    if (candidates.empty()) return randomPoint();
    const Candidate chosen = *std::ranges::min_element(candidates, /*comp=*/{}, [](auto& each) { return *each.tries; });
    ++*chosen.tries;
    return chosen.point;
}

// The middle of a widget. Other nodes, such as those that turn a story's page, take touches on the whole screen.
Vec2 RandomPlayer::pointOn(const Node* node) {
    const auto* widget = dynamic_cast<const Widget*>(node);
    return widget ? widget->toWorld({widget->size().width / 2, widget->size().height / 2}) : randomPoint();
}

Vec2 RandomPlayer::randomPoint() {
    auto randomBelow = [this](float end) { return static_cast<float>(_chance() % static_cast<unsigned>(end)); };
    return {randomBelow(viewSize().width), randomBelow(viewSize().height)};
}

void RandomPlayer::tapAt(Vec2 place) { moveFinger(place, place, /*seconds=*/0); }

void RandomPlayer::moveFinger(Vec2 from, Vec2 to, double seconds, double restSeconds) {
    feedTouch(/*finger=*/0, TouchPhase::Began, from);
    wait(frame + restSeconds);
    for (double passed = frame; passed < seconds; passed += frame) {
        feedTouch(/*finger=*/0, TouchPhase::Moved, from + (to - from) * static_cast<float>(passed / seconds));
        wait(frame);
    }
    const bool isCancelled = _chance() % 50 == 0;  // as when a phone call comes in
    feedTouch(/*finger=*/0, isCancelled ? TouchPhase::Cancelled : TouchPhase::Ended, to);
    wait(frame);
}

void RandomPlayer::wait(double seconds) {
    _driver.wait(seconds);
    _now += seconds;
}

}  // namespace engine
