#pragma once
#include "Settings.h"
#include "engine/platform/Application.h"

// The engine's interface to the game: starts it, and tells it when the app goes to the background and comes back.
class AppEntry : public engine::Application {
public:
    std::string title() override { return settings().appTitle; }
    std::string icon() override { return "die_5.png"; }
    // The phone's back button, or Escape, taps the first of these nodes that is on the screen. A button with another
    // name needs a child named "closes".
    std::vector<std::string> backButtons() override {
        return {"//btn_close", "//btn_Return",           "//btn_return",     "//btn_cancel",
                "//btn_no",    "//CSPopupAlert//btn_ok", "//btn_menu/cross", "//closes"};
    }
    bool launched() override;
    void enteredBackground() override;
    void willEnterForeground() override;
};
