#pragma once
#include "engine/ui/Text.h"

// A dark strip at the lower edge of a screen with shortcuts for developers, in two columns. A small box on the strip's
// upper edge is always visible, and opens and closes the strip.
class DebugStrip : public engine::Node {
public:
    enum Column { Left, Right };

    explicit DebugStrip(float height) : _height(height) {}
    bool init() override;
    engine::Text* addEntry(const std::string& title, Column column, float y, std::function<void()> tapped = {});

private:
    float _height;
};
