#pragma once

namespace engine {

// From now on, a crash prints the C++ functions that led to it, with line numbers, in place of the Java VM's report.
// This needs addr2line, which comes with the compiler. Call it on the game's thread: only there, an endless recursion
// is reported, too.
void reportCrashes();

}  // namespace engine
