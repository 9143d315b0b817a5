#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <utility>

// Callbacks that wait for an answer from the Java side. They are all stored and run on the main thread.
namespace NativeExt {

template <class... Args> using Callback = std::function<void(Args...)>;

// Runs the callback and keeps it for the next answer.
template <class... Args, class... Given> void runAndKeep(const Callback<Args...>& callback, Given&&... args) {
    engine::notify(callback, std::forward<Given>(args)...);
}

// Clears the callback before running it, so that it can register one for the next answer.
template <class... Args, class... Given> void runOnce(Callback<Args...>& callback, Given&&... args) {
    if (auto taken = std::exchange(callback, nullptr)) taken(std::forward<Given>(args)...);
}

}  // namespace NativeExt
