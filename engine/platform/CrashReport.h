#pragma once

namespace engine {

// From now on, a crash prints the functions that led to it, with line numbers, in place of Java's report. This needs
// addr2line, which comes with the compiler. Call it on the game's thread: an endless recursion is only reported for the
// thread that has called this.
void reportCrashes();

}  // namespace engine
