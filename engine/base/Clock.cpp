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
std::mutex mutex;                // workers read the clock too
std::optional<double> heldTime;  // replaces the system's time after holdDeviceTime(); only step() advances it
double shift = 0;                // what shiftDeviceTime() has added
double userChange = 0;           // what setClockForward() has added
double lastBootTime = 0;         // without userChange; not updated while the time is held
std::optional<std::mt19937> seeds, separateSeeds;  // none before seedRandom()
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
    return (heldTime ? *heldTime : systemTime()) + shift + userChange;
}

void shiftDeviceTime(double seconds) {
    std::lock_guard lock(mutex);
    shift += seconds;
}

void holdDeviceTime(double at) {
    std::lock_guard lock(mutex);
    heldTime = at;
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
