#pragma once
#include "Settings.h"
#include "engine/platform/Application.h"

// The one class through which the engine starts the game and tells it that the app leaves the screen and comes back.
class AppEntry : public engine::Application {
public:
    std::string title() override { return settings().appTitle; }
    std::string icon() override { return "die_5.png"; }
    // A message's "OK" only confirms that it was read. The menu's button bears a cross while the menu is open. Where
    // the button that closes is called otherwise, a node in it bears the name "closes".
    std::vector<std::string> backButtons() override {
        return {"//btn_close", "//btn_Return",           "//btn_return",     "//btn_cancel",
                "//btn_no",    "//CSPopupAlert//btn_ok", "//btn_menu/cross", "//closes"};
    }
    bool launched() override;
    void enteredBackground() override;
    void willEnterForeground() override;
};
