#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

namespace engine {

// What crosses to the app's activity and back: nothing, a truth, a number or a text.
using JavaValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string>;

// Calls a static method of the activity, found by its name and by the signature that the types give. Answers what the
// method does; `otherwise`, which also tells the type of the answer, when there is no such method or it throws.
JavaValue callJava(const char* method, const std::vector<JavaValue>& arguments, const JavaValue& otherwise);

// javaCall<std::string>("getVerString"), javaCall("sendRanking", id, score). Without the method: false, 0 or "".
template <class Result = void, class... Arguments> Result javaCall(const char* method, const Arguments&... arguments) {
    if constexpr (std::is_void_v<Result>)
        callJava(method, {JavaValue(arguments)...}, {});
    else
        return std::get<Result>(callJava(method, {JavaValue(arguments)...}, Result()));
}

// Calls a method that answers nothing. False when there is no such method or it throws.
bool tryJava(const char* method, const std::vector<JavaValue>& arguments);

// Where there is no Java machine, as in most tests, a call goes to the stand-in of that name, or does nothing. An empty
// function takes it away.
void setJavaStandIn(const std::string& method, std::function<JavaValue(const std::vector<JavaValue>&)> function);

}  // namespace engine
