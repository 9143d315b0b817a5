#pragma once
#include "Settings.h"
#include "engine/platform/Application.h"

// The one class through which the engine starts the game and tells it that the app leaves the screen and comes back.
class AppEntry : public engine::Application {
public:
    std::string title() override { return settings().appTitle; }
    bool launched() override;
    void enteredBackground() override;
    void willEnterForeground() override;
};
