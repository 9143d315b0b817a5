#pragma once
#include <functional>

namespace engine {

// Runs a long job, such as unpacking a file, on the background thread: one job at a time, in order. The job passes its
// result to post(). Tests and scripts wait for the job.
void runInBackground(std::function<void()> work);

}  // namespace engine
