#pragma once
#include "engine/base/Geometry.h"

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
    virtual GLAttributes glAttributes() { return {}; }  // before the view exists
    virtual bool launched() = 0;                        // runs the first scene
    virtual void enteredBackground() {}
    virtual void willEnterForeground() {}

    static Application* instance();  // null in a test without a game
};

void setShowingStatistics(bool showing);

}  // namespace engine
