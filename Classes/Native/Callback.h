#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <utility>

// Functions that wait for an answer from the Java side. All of them are stored and run on the main thread.
namespace NativeExt {

template <class... Args> using Callback = std::function<void(Args...)>;

// Runs it and keeps it for the next answer.
template <class... Args, class... Given> void runAndKeep(const Callback<Args...>& callback, Given&&... args) {
    engine::notify(callback, std::forward<Given>(args)...);
}

// Takes it out before it runs, so that it may already wait for the next answer.
template <class... Args, class... Given> void runOnce(Callback<Args...>& callback, Given&&... args) {
    if (auto taken = std::exchange(callback, nullptr)) taken(std::forward<Given>(args)...);
}

}  // namespace NativeExt
