#include "engine/base/Clock.h"
#include "engine/base/DeviceStart.h"
#include "engine/base/FrameParts.h"
#include <chrono>
#include <ctime>
#include <mutex>
#include <optional>
#include <random>

namespace engine {

namespace {
std::mutex mutex;                // for all that follows
std::optional<double> heldTime;  // from holdDeviceTime(); replaces the system's time
double shift = 0;
double userChange = 0;  // from setClockForward()
double lastBootTime = 0;

// `secondSeeds` is for threads with a ScopedRandomSequence. Both are empty until seedRandom() is called.
std::optional<std::mt19937> seeds, secondSeeds;
thread_local bool usesSecondSequence = false;
}  // namespace

static double systemTime() {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// In seconds since the device was switched on, including the time while it slept.
static double upTime() {
    std::timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

double deviceTime() {
    std::lock_guard lock(mutex);
    return (heldTime ? *heldTime : systemTime()) + shift + userChange;
}

void shiftDeviceTime(double seconds) {
    std::lock_guard lock(mutex);
    shift += seconds;
}

void holdDeviceTime(double time) {
    std::lock_guard lock(mutex);
    heldTime = time;
    shift = 0;
}

double deviceBootTime() {
    std::lock_guard lock(mutex);
    if (!heldTime) lastBootTime = systemTime() - upTime();
    return lastBootTime + userChange;
}

void setClockForward(double seconds) {
    std::lock_guard lock(mutex);
    userChange += seconds;
}

void advanceHeldClock(float seconds) {
    std::lock_guard lock(mutex);
    if (heldTime) *heldTime += seconds;
}

std::uint32_t randomSeed() {
    std::lock_guard lock(mutex);
    auto& sequence = usesSecondSequence ? secondSeeds : seeds;
    return sequence ? static_cast<std::uint32_t>((*sequence)()) : std::random_device{}();
}

void seedRandom(std::uint32_t seed) {
    std::lock_guard lock(mutex);
    seeds.emplace(seed);
    secondSeeds.emplace(~seed);
}

ScopedRandomSequence::ScopedRandomSequence() : _wasInSecondSequence(usesSecondSequence) { usesSecondSequence = true; }
ScopedRandomSequence::~ScopedRandomSequence() { usesSecondSequence = _wasInSecondSequence; }

}  // namespace engine
