#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

namespace engine {

// An argument or result of a call to the app's Java activity.
using JavaValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string>;

// Calls a static method of the activity, found by its name and the signature that the argument types imply. Returns the
// method's result, or `fallback` when the method is missing or throws. `fallback` also gives the result type.
JavaValue callJava(const char* method, const std::vector<JavaValue>& arguments, const JavaValue& fallback);

// javaCall<std::string>("getVerString"), javaCall("sendRanking", id, score). Without the method: false, 0 or "".
template <class Result = void, class... Arguments> Result javaCall(const char* method, const Arguments&... arguments) {
    if constexpr (std::is_void_v<Result>)
        callJava(method, {JavaValue(arguments)...}, {});
    else
        return std::get<Result>(callJava(method, {JavaValue(arguments)...}, Result()));
}

// Calls a void method. Returns false when the method is missing or throws.
bool tryJava(const char* method, const std::vector<JavaValue>& arguments);

// Calls a void method that answers later, through a function of the game. When the method is missing or throws, no
// answer will come: then `onFailure` is called in the next frame, and has to do what the answer would.
void askJava(const char* method, const std::vector<JavaValue>& arguments, std::function<void()> onFailure);

// Without a Java VM, as in most tests, a call goes to the stand-in registered under its name, or does nothing. An empty
// function removes the stand-in.
void setJavaStandIn(const std::string& method, std::function<JavaValue(const std::vector<JavaValue>&)> function);

}  // namespace engine
