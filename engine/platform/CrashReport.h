#pragma once

namespace engine {

// From now on, a crash prints the C++ functions that led to it, with line numbers, in place of the report of the Java
// VM in which the game runs. This needs addr2line, which comes with the compiler. Call reportCrashes() on the game's
// thread: an endless recursion is only reported for the thread that has called it.
void reportCrashes();

}  // namespace engine
