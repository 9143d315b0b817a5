#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// Connects the game with the engine: the game defines one object of a subclass, which is called on the main thread.
class Application {
public:
    struct GLAttributes {
        int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
    };

    Application();
    virtual ~Application();
    virtual std::string title() { return ""; }  // of the window on a desktop
    virtual std::string icon() { return ""; }   // one of the game's assets
    // All buttons that close a popup or lead back from a screen. The Escape key and a phone's back button tap the first
    // that a finger could reach.
    virtual std::vector<std::string> backButtons() { return {}; }
    virtual GLAttributes glAttributes() { return {}; }
    virtual bool launched() = 0;  // begins the first scene; false if the app cannot start
    // Between these two calls, no frames run.
    virtual void enteredBackground() {}
    virtual void willEnterForeground() {}

    static Application* instance();  // null in a test of the engine alone
};

// With the same settings, the game always plays in the same way: only step() advances its clock, and all random numbers
// follow from the seed.
struct SteppedRun {
    std::string assets;
    std::string data;  // what the game writes
    std::uint32_t seed = 0;
    double clock = 1'711'940'400;  // at the start: a Monday noon in Japan
};
bool launch(const SteppedRun& run);

// Called by the window, or by the Driver in a test or script.
void enterBackground();
void enterForeground();

void goBack();

// Call this while the player only watches, such as a film: the screen stays on for five minutes.
void keepScreenOn();

// Shows the frame rate and the number of draw calls in the window's title.
void setShowingStatistics(bool showing);

}  // namespace engine
