#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// Connects the game with the engine. The game defines one object of a subclass. The engine calls its functions on the
// main thread, when the app starts, goes to the background and comes back.
class Application {
public:
    struct GLAttributes {
        int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
    };

    Application();
    virtual ~Application();
    virtual std::string title() { return ""; }  // the window's title on a desktop
    virtual std::string icon() { return ""; }   // the window's icon, one of the game's assets
    // The paths of all buttons that close a popup or lead back from a screen. The Escape key and a phone's back button
    // tap the first of them that a finger could reach at present.
    virtual std::vector<std::string> backButtons() { return {}; }
    virtual GLAttributes glAttributes() { return {}; }  // the depth of colours and buffers
    virtual bool launched() = 0;                        // begins the first scene; false if the app cannot start
    // Called when the app goes to the background, and when it comes back. Between these calls, no frames run.
    virtual void enteredBackground() {}
    virtual void willEnterForeground() {}

    static Application* instance();  // null in a test of the engine alone
};

// With the same settings, the game always plays in the same way: only step() advances the clock, and all random numbers
// follow from the seed.
struct SteppedRun {
    std::string assets;  // the folder with the files that come with the game
    std::string data;    // the folder that the game writes to
    std::uint32_t seed = 0;
    double clock = 1'711'940'400;  // the device's time at the start: a Monday noon in Japan
};
bool launch(const SteppedRun& run);  // false when the game cannot start

// The window calls these functions when the app goes to the background, and when it comes back. In a test or script,
// the Driver calls them.
void enterBackground();
void enterForeground();

// The screen goes off some minutes after the last touch. Call this while the player only watches, for example a film:
// the screen then stays on for another five minutes.
void keepScreenOn();

// In the window's title: the frame rate and the number of draw calls.
void setShowingStatistics(bool showing);

}  // namespace engine
