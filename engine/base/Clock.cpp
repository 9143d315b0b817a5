#include "engine/base/Clock.h"
#include "engine/base/DeviceStart.h"
#include "engine/base/FrameParts.h"
#include <chrono>
#include <ctime>
#include <mutex>
#include <optional>
#include <random>
#include <utility>

namespace engine {

namespace {
std::mutex mutex;  // workers read the clock too
double shift = 0, setForward = 0, switchedOn = 0;
std::optional<double> held;
std::optional<std::mt19937> seeds, separateSeeds;
thread_local bool isSeparate = false;
}  // namespace

static double systemTime() {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// Seconds for which the device has been on, asleep or awake.
static double upTime() {
    std::timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

double deviceTime() {
    std::lock_guard lock(mutex);
    return (held ? *held : systemTime()) + shift + setForward;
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

double switchedOnAt() {
    std::lock_guard lock(mutex);
    if (!held) switchedOn = systemTime() - upTime();
    return switchedOn + setForward;
}

void setClockForward(double seconds) {
    std::lock_guard lock(mutex);
    setForward += seconds;
}

void moveHeldClock(float seconds) {
    std::lock_guard lock(mutex);
    if (held) *held += seconds;
}

std::uint32_t randomSeed() {
    std::lock_guard lock(mutex);
    auto& sequence = isSeparate ? separateSeeds : seeds;
    return sequence ? static_cast<std::uint32_t>((*sequence)()) : std::random_device{}();
}

void seedRandom(std::uint32_t seed) {
    std::lock_guard lock(mutex);
    seeds.emplace(seed);
    separateSeeds.emplace(~seed);
}

SeparateRandomness::SeparateRandomness() : _wasSeparate(std::exchange(isSeparate, true)) {}
SeparateRandomness::~SeparateRandomness() { isSeparate = _wasSeparate; }

}  // namespace engine
