#pragma once
#include "Settings.h"
#include "engine/platform/Application.h"

// The one class through which the engine starts the game and tells it that the app leaves the screen and comes back.
class AppEntry : public engine::Application {
public:
    std::string title() override { return settings().appTitle; }
    std::string icon() override { return "die_5.png"; }
    // Tapped by Escape or a phone's back button. "OK" only counts in messages, and the menu's button only while it
    // shows a cross, as the menu is open. "closes" marks buttons with other names.
    std::vector<std::string> backButtons() override {
        return {"//btn_close", "//btn_Return",           "//btn_return",     "//btn_cancel",
                "//btn_no",    "//CSPopupAlert//btn_ok", "//btn_menu/cross", "//closes"};
    }
    bool launched() override;
    void enteredBackground() override;
    void willEnterForeground() override;
};
