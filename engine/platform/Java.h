#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

namespace engine {

// std::monostate: the result of a void method.
using JavaValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string>;

// Calls a static method of the Java activity, whose signature follows from the types of the arguments and of
// `fallback`. Returns `fallback` if the method is missing or throws.
JavaValue callJava(const char* method, const std::vector<JavaValue>& arguments, const JavaValue& fallback);

// A shorter callJava(), such as javaCall<std::string>("getVerString") or javaCall("sendRanking", id, score). If the
// method is missing or throws, the result is false, 0 or "".
template <class Result = void, class... Arguments> Result javaCall(const char* method, const Arguments&... arguments) {
    if constexpr (std::is_void_v<Result>)
        callJava(method, {JavaValue(arguments)...}, {});
    else
        return std::get<Result>(callJava(method, {JavaValue(arguments)...}, Result()));
}

// For a method without a result. False if it is missing or throws.
bool tryJava(const char* method, const std::vector<JavaValue>& arguments);

// For a Java method that later passes its answer to a C++ function of the game. If it is missing or throws, `onFailure`
// is called in the next frame.
void askJava(const char* method, const std::vector<JavaValue>& arguments, std::function<void()> onFailure);

// For tests without Java: `function` replaces the method from now on; an empty one restores it.
void setJavaStandIn(const std::string& method, std::function<JavaValue(const std::vector<JavaValue>&)> function);

}  // namespace engine
