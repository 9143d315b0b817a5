#pragma once

namespace engine {

// From now on, a crash on any thread names the game's calls that led there, with their lines, in place of Java's
// report. That takes addr2line, which comes with the compiler. Call it on the game's thread: only there does it also
// tell a recursion without an end.
void reportCrashes();

}  // namespace engine
