#pragma once
#include "engine/base/Value.h"
#include <functional>
#include <string>
#include <type_traits>

struct _JavaVM;

namespace engine {

// ---- Calls to the app's activity ----
// javaCall<std::string>("getVerString"), javaCall("sendRanking", id, score): a static method, looked up by its name and
// the signature that the types give. A missing method, or one that throws, answers false, 0, "" or nothing. Without a
// Java machine the call goes to the stand-in of that name, or does nothing.
enum class JavaType : char { Void = 'V', Bool = 'Z', Int = 'I', Long = 'J', Float = 'F', Text = 'S' };

Value javaCall(const char* method, JavaType result, std::vector<std::pair<JavaType, Value>> arguments);

template <class T> constexpr JavaType javaType() {
    if constexpr (std::is_void_v<T>)
        return JavaType::Void;
    else if constexpr (std::is_same_v<T, bool>)
        return JavaType::Bool;
    else if constexpr (std::is_same_v<T, float> || std::is_same_v<T, double>)
        return JavaType::Float;
    else if constexpr (std::is_integral_v<T>)
        return sizeof(T) == 8 ? JavaType::Long : JavaType::Int;
    else
        return JavaType::Text;
}

template <class Result = void, class... Args> Result javaCall(const char* method, const Args&... args) {
    auto value = [](const auto& arg) -> Value {
        if constexpr (std::is_integral_v<std::decay_t<decltype(arg)>> && sizeof(arg) == 8)
            return static_cast<double>(arg);
        else
            return arg;
    };
    Value result = javaCall(method, javaType<Result>(), {{javaType<Args>(), value(args)}...});
    if constexpr (std::is_same_v<Result, bool>)
        return result.asBool();
    else if constexpr (std::is_floating_point_v<Result>)
        return static_cast<Result>(result.asDouble());
    else if constexpr (std::is_integral_v<Result>)
        return static_cast<Result>(result.asDouble());
    else if constexpr (!std::is_void_v<Result>)
        return result.asText();
}

// Answers in place of the activity where there is no Java machine. An empty function takes it away.
void setJavaStandIn(const std::string& method, std::function<Value(const Value::List&)> function);

// ---- Calls from the activity ----
// Texts cross as UTF-16, so that every character survives; a null text is an empty one.
std::string fromJava(void* env, void* text);
std::vector<std::string> textsFromJava(void* env, void* array);

}  // namespace engine
