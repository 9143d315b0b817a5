#pragma once
#include <functional>

namespace engine {

// Runs long jobs (hashing, unpacking, encoding) on a background thread, one at a time and in order. A job delivers its
// result with post(); a stepped run waits for it.
void runInBackground(std::function<void()> work);

}  // namespace engine
