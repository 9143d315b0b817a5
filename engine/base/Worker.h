#pragma once
#include <functional>

namespace engine {

// Runs a long job on the background thread: one job at a time, in order. To continue on the main thread, the job calls
// post(). In tests and scripts, the next frame waits until the job has ended.
void runInBackground(std::function<void()> work);

}  // namespace engine
