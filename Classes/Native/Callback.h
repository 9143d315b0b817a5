#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <utility>

// The game's Java code answers requests by these callbacks. They are called on the main thread.
namespace NativeExt {

template <class... Args> using Callback = std::function<void(Args...)>;

template <class... Args, class... Given> void runAndKeep(const Callback<Args...>& callback, Given&&... args) {
    engine::notify(callback, std::forward<Given>(args)...);
}

// Empties `callback` first, as the call may set the next one.
template <class... Args, class... Given> void runOnce(Callback<Args...>& callback, Given&&... args) {
    const Callback<Args...> once = std::exchange(callback, nullptr);
    if (once) once(std::forward<Given>(args)...);
}

}  // namespace NativeExt
