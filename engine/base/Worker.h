#pragma once
#include <functional>

namespace engine {

// Runs one job at a time, in order, on a thread of its own. To continue on the main thread, the job calls post(). In
// tests and scripts, the next frame waits for it.
void runInBackground(std::function<void()> work);

}  // namespace engine
