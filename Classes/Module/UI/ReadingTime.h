#pragma once
#include "engine/base/Frame.h"

// Shows each page or line of text for at least half a second, else a double tap would skip a text before the player can
// read it. Call begin() when a text appears, and ignore taps until isOver(). `reader` is any object that lives as long
// as the text is shown.
struct ReadingTime {
    static void begin(engine::Ref* reader) { engine::scheduleOnce(reader, timer, 0.5f, {}); }
    static bool isOver(const engine::Ref* reader) { return !engine::isScheduled(reader, timer); }

private:
    static constexpr const char* timer = "preventTapWhile";
};
