#pragma once
#include <functional>

namespace engine {

// Runs long work (hashing, unpacking, encoding) beside the main thread, one piece after the other, in order. The work
// posts what it found out; a stepped run waits for it.
void runInBackground(std::function<void()> work);

}  // namespace engine
