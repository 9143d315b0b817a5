#include "engine/base/Clock.h"
#include "engine/base/FrameParts.h"
#include <atomic>
#include <chrono>
#include <mutex>
#include <optional>
#include <random>

namespace engine {

namespace {
std::mutex mutex;  // workers read the clock too
double shift = 0;
std::optional<double> held;
std::optional<std::mt19937> seeds;
}  // namespace

double deviceTime() {
    std::lock_guard lock(mutex);
    if (held) return *held + shift;
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration<double>(now).count() + shift;
}

void shiftDeviceTime(double seconds) {
    std::lock_guard lock(mutex);
    shift += seconds;
}

void holdDeviceTime(double at) {
    std::lock_guard lock(mutex);
    held = at;
    shift = 0;
}

void moveHeldClock(float seconds) {
    std::lock_guard lock(mutex);
    if (held) *held += seconds;
}

std::uint32_t randomSeed() {
    std::lock_guard lock(mutex);
    return seeds ? static_cast<std::uint32_t>((*seeds)()) : std::random_device{}();
}

void seedRandom(std::uint32_t seed) {
    std::lock_guard lock(mutex);
    seeds.emplace(seed);
}

}  // namespace engine
