#pragma once
#include "engine/base/Frame.h"

// Keeps a double tap from skipping a page or a line of text: each stays for at least half a second. Call begin() when
// you show one, and ignore taps until isOver(). `reader` is any object that lives as long as the text is shown.
struct ReadingTime {
    static void begin(engine::Ref* reader) { engine::scheduleOnce(reader, timer, 0.5f, {}); }
    static bool isOver(const engine::Ref* reader) { return !engine::isScheduled(reader, timer); }

private:
    static constexpr const char* timer = "preventTapWhile";
};
