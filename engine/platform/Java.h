#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

namespace engine {

// An argument or result of a call to the app's Java activity. A method without a result returns std::monostate.
using JavaValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string>;

// Calls a static method of the Java activity. The types of the arguments and of `fallback` must be those of its
// parameters and its result. Returns the method's result, or `fallback` when the method is missing or throws.
JavaValue callJava(const char* method, const std::vector<JavaValue>& arguments, const JavaValue& fallback);

// Calls a method in a shorter way: javaCall<std::string>("getVerString") or javaCall("sendRanking", id, score). If the
// method is missing or throws, the result is false, 0 or "".
template <class Result = void, class... Arguments> Result javaCall(const char* method, const Arguments&... arguments) {
    if constexpr (std::is_void_v<Result>)
        callJava(method, {JavaValue(arguments)...}, {});
    else
        return std::get<Result>(callJava(method, {JavaValue(arguments)...}, Result()));
}

// For a method without a result. Returns false when the method is missing or throws.
bool tryJava(const char* method, const std::vector<JavaValue>& arguments);

// Calls a Java method that does not return its answer, but later passes it to a C++ function of the game. When the
// method is missing or throws, there will be no answer, so `onFailure` is called in the next frame.
void askJava(const char* method, const std::vector<JavaValue>& arguments, std::function<void()> onFailure);

// For tests, which run without Java: from now on, `function` is called in place of the method. An empty function
// removes the one that was set before.
void setJavaStandIn(const std::string& method, std::function<JavaValue(const std::vector<JavaValue>&)> function);

}  // namespace engine
