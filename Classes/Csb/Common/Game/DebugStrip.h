#pragma once
#include "engine/ui/Text.h"

// Shortcuts for developers at the lower edge of a screen, in two columns. A small box, which is always visible, opens
// and closes the strip.
class DebugStrip : public engine::Node {
public:
    enum Column { Left, Right };

    explicit DebugStrip(float height) : _height(height) {}
    bool init() override;
    engine::Text* addEntry(const std::string& title, Column column, float y, std::function<void()> tapped = {});

private:
    float _height;
};
