#pragma once

namespace engine {

// From now on, a crash on any thread prints the game's part of the stack trace, with line numbers, in place of Java's
// report. That takes addr2line, which comes with the compiler. Call it on the game's thread: only its stack overflows
// are reported.
void reportCrashes();

}  // namespace engine
