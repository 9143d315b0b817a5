#pragma once
#include <cstdint>
#include <string>

namespace engine {

// How the game meets the engine: it defines one object of a class derived from this, and is told when the app starts,
// leaves the screen and comes back. All on the main thread.
class Application {
public:
    struct GLAttributes {
        int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
    };

    Application();
    virtual ~Application();
    virtual std::string title() { return ""; }          // of the window, on a desktop
    virtual GLAttributes glAttributes() { return {}; }  // before the view exists
    virtual bool launched() = 0;                        // runs the first scene; false: the app cannot start
    // The frame loop stands still in between.
    virtual void enteredBackground() {}
    virtual void willEnterForeground() {}

    static Application* instance();  // null in a test without a game
};

// Starts the game so that it repeats exactly: nothing but steps moves its clocks, and chance follows from the seed. For
// scripts and tests. False when the game does not start.
struct SteppedRun {
    std::string assets, data;  // the folders of what it reads and of what it writes
    std::uint32_t seed = 0;
    double clock = 1'711'940'400;  // a Monday noon in Japan
};
bool launch(const SteppedRun& run);

// The app has left the screen, or is about to come back: for the window and the driver.
void leaveScreen();
void returnToScreen();

// Frames a second and draw calls, in the title of the window.
void setShowingStatistics(bool showing);

}  // namespace engine
