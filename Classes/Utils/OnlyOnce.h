#pragma once
#include "engine/base/Ref.h"
#include <memory>
#include <utility>

// Returns a function that calls `callback` the first time, and does nothing after that. Use this where several events
// can end the same request, such as an answer and a time limit. `Function` is a kind of std::function.
template <class Function> Function onlyOnce(Function callback) {
    auto shared = std::make_shared<Function>(std::move(callback));
    return [shared](auto... arguments) {
        const Function firstTime = std::exchange(*shared, nullptr);  // empty from the second call on
        engine::notify(firstTime, arguments...);
    };
}
