#pragma once

namespace engine {

// Installs signal handlers: a crash on any thread then prints the game's part of the stack trace, with line numbers, in
// place of Java's report. This needs addr2line, which comes with the compiler. Call it on the game's thread: stack
// overflows are reported only for the thread that calls it.
void reportCrashes();

}  // namespace engine
