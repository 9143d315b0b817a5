#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// The game's entry point. The game defines one object of a subclass, and the engine calls it when the app starts, goes
// to the background and comes back. All calls are on the main thread.
class Application {
public:
    struct GLAttributes {
        int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
    };

    Application();
    virtual ~Application();
    virtual std::string title() { return ""; }  // the window's title on a desktop
    virtual std::string icon() { return ""; }   // the window's icon, one of the game's assets
    // The paths of the buttons that close a popup or lead back from a screen. Escape and a phone's back button tap the
    // first of them that a finger could reach.
    virtual std::vector<std::string> backButtons() { return {}; }
    virtual GLAttributes glAttributes() { return {}; }  // called before the view is opened
    virtual bool launched() = 0;                        // runs the first scene; false: the app cannot start
    // Called when the app goes to the background, and when it comes back. In between, the frame loop is stopped.
    virtual void enteredBackground() {}
    virtual void willEnterForeground() {}

    static Application* instance();  // null in a test without a game
};

// The settings of a reproducible run, for scripts and tests: only step() advances the clocks, and all randomness
// follows from the seed. launch() returns false when the game does not start.
struct SteppedRun {
    std::string assets, data;  // the folders that the game reads from and writes to
    std::uint32_t seed = 0;
    double clock = 1'711'940'400;  // a Monday noon in Japan
};
bool launch(const SteppedRun& run);

// The window and the driver call these when the app goes to the background and when it is about to come back.
void enterBackground();
void enterForeground();

// The screen may go off five minutes after the last touch, or after this call, for times when the player only watches.
void keepScreenOn();

// Shows the frame rate and the number of draw calls in the window's title.
void setShowingStatistics(bool showing);

}  // namespace engine
