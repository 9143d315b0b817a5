#pragma once
#include "engine/base/Frame.h"

// What a tap has shown stays for half a second at least: a double tap turns one page, not two. Begin it with each page
// or line, and let no tap go on before it is over.
struct ReadingTime {
    static void begin(engine::Ref* reader) { engine::scheduleOnce(reader, timer, 0.5f, {}); }
    static bool isOver(const engine::Ref* reader) { return !engine::isScheduled(reader, timer); }

private:
    static constexpr const char* timer = "preventTapWhile";
};
