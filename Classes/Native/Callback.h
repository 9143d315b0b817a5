#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <utility>

// Callbacks for answers from the Java side. They are called on the main thread.
namespace NativeExt {

template <class... Args> using Callback = std::function<void(Args...)>;

// Runs the callback, if there is one. The next answer will run it again.
template <class... Args, class... Given> void runAndKeep(const Callback<Args...>& callback, Given&&... args) {
    engine::notify(callback, std::forward<Given>(args)...);
}

// Runs the callback, if there is one, and only once. Empties it before the call, in which the next callback may be set.
template <class... Args, class... Given> void runOnce(Callback<Args...>& callback, Given&&... args) {
    const Callback<Args...> once = std::exchange(callback, nullptr);
    if (once) once(std::forward<Given>(args)...);
}

}  // namespace NativeExt
