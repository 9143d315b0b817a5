#pragma once
#include "engine/base/Frame.h"

// Keeps a double tap from skipping a text that nobody has read: call begin() when a text appears, and ignore taps until
// isOver(), half a second later. `reader`: any object that lives as long as the text is shown.
struct ReadingTime {
    static void begin(engine::Ref* reader) { engine::scheduleOnce(reader, timer, 0.5f, {}); }
    static bool isOver(const engine::Ref* reader) { return !engine::isScheduled(reader, timer); }

private:
    static constexpr const char* timer = "preventTapWhile";
};
