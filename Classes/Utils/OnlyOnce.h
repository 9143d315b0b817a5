#pragma once
#include "engine/base/Ref.h"
#include <memory>
#include <utility>

// For a request that several events can end, such as an answer and a time limit. `Function`: a std::function.
template <class Function> Function onlyOnce(Function callback) {
    auto shared = std::make_shared<Function>(std::move(callback));
    return [shared](auto... arguments) {
        const Function firstTime = std::exchange(*shared, nullptr);  // empty from the second call on
        engine::notify(firstTime, arguments...);
    };
}
