#pragma once
#include "Settings.h"
#include "engine/platform/Application.h"

// The one class through which the engine starts the game and tells it that the app leaves the screen and comes back.
class AppEntry : public engine::Application {
public:
    std::string title() override { return settings().appTitle; }
    std::string icon() override { return "die_5.png"; }
    std::vector<std::string> backButtons() override { return {"//btn_close", "//btn_Return"}; }
    bool launched() override;
    void enteredBackground() override;
    void willEnterForeground() override;
};
