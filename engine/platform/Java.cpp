#include "engine/platform/Java.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/io/Files.h"
#include "engine/platform/JavaExport.h"
#include <map>
#include <optional>

namespace engine {

namespace {

JavaVM* machine = nullptr;  // null in a run without Java, such as most tests
jclass activity = nullptr;  // has the methods that the game calls
// In tests without Java, these replace the activity's methods with the same names.
auto& standIns = *new std::map<std::string, std::function<JavaValue(const std::vector<JavaValue>&)>>;

// Each thread needs an environment of its own to call Java. A thread that Java does not know yet is attached to the VM
// until it ends.
JNIEnv* environment() {
    void* env = nullptr;
    const bool isAttached = machine->GetEnv(&env, JNI_VERSION_1_8) == JNI_OK;
    if (isAttached) return static_cast<JNIEnv*>(env);
    struct Attachment {
        void* env = nullptr;
        Attachment() { machine->AttachCurrentThreadAsDaemon(&env, nullptr); }
        ~Attachment() { machine->DetachCurrentThread(); }
    };
    thread_local Attachment attachment;
    return static_cast<JNIEnv*>(attachment.env);
}

jstring toJava(JNIEnv* env, const std::string& text) {
    std::u16string letters = toUtf16(text);
    return env->NewString(reinterpret_cast<const jchar*>(letters.data()), static_cast<jsize>(letters.size()));
}

constexpr char voidType[] = "V";

const char* signatureOf(const JavaValue& value) {
    constexpr const char* signatures[] = {"V", "Z", "I", "J", "F", "Ljava/lang/String;"};  // in the order of JavaValue
    return signatures[value.index()];
}

jvalue toArgument(JNIEnv* env, const JavaValue& value) {
    if (auto* flag = std::get_if<bool>(&value)) return {.z = *flag};
    if (auto* number = std::get_if<std::int32_t>(&value)) return {.i = *number};
    if (auto* number = std::get_if<std::int64_t>(&value)) return {.j = *number};
    if (auto* number = std::get_if<float>(&value)) return {.f = *number};
    if (auto* text = std::get_if<std::string>(&value)) return {.l = toJava(env, *text)};
    return {};  // not reached: std::monostate is no argument
}

JavaValue callStaticMethod(JNIEnv* env, jmethodID method, const jvalue* arguments, const std::string& resultType) {
    if (resultType == "Z") return env->CallStaticBooleanMethodA(activity, method, arguments) == JNI_TRUE;
    if (resultType == "I") return env->CallStaticIntMethodA(activity, method, arguments);
    if (resultType == "J") return env->CallStaticLongMethodA(activity, method, arguments);
    if (resultType == "F") return env->CallStaticFloatMethodA(activity, method, arguments);
    if (resultType == voidType) {
        env->CallStaticVoidMethodA(activity, method, arguments);
        return {};
    }
    // The only other result is a text.
    auto text = static_cast<jstring>(env->CallStaticObjectMethodA(activity, method, arguments));
    return env->ExceptionCheck() ? "" : fromJava(env, text);
}

// In a test without Java, functions of the test replace Java's methods. If one is missing, the call fails.
std::optional<JavaValue> callStandIn(const char* method, const std::vector<JavaValue>& arguments,
                                     const std::string& resultType) {
    auto standIn = standIns.find(method);
    if (standIn == standIns.end()) return std::nullopt;
    JavaValue result = standIn->second(arguments);
    if (resultType == voidType) return JavaValue();
    if (resultType == signatureOf(result)) return result;
    logError("The stand-in for %s() answers %s, not %s", method, signatureOf(result), resultType.c_str());
    return std::nullopt;
}

// Nullopt, with the reason in the log, if the method is missing or throws. The caller has to clear Java's exception.
std::optional<JavaValue> callMethod(JNIEnv* env, const char* method, const std::vector<JavaValue>& arguments,
                                    const std::string& resultType) {
    std::string argumentTypes;
    std::vector<jvalue> values;
    for (auto& argument : arguments) {
        argumentTypes += signatureOf(argument);
        values.push_back(toArgument(env, argument));
    }
    const std::string signature = "(" + argumentTypes + ")" + resultType;  // for example "(IZ)V"

    jmethodID id = env->GetStaticMethodID(activity, method, signature.c_str());
    if (!id) {
        logWarning("The activity has no method %s%s", method, signature.c_str());
        return std::nullopt;
    }
    JavaValue result = callStaticMethod(env, id, values.data(), resultType);
    if (!env->ExceptionCheck()) return result;
    env->ExceptionDescribe();
    return std::nullopt;
}

// Nullopt if the method is missing or fails.
std::optional<JavaValue> call(const char* method, const std::vector<JavaValue>& arguments,
                              const std::string& resultType) {
    if (!machine) return callStandIn(method, arguments, resultType);  // in a test without Java
    JNIEnv* env = environment();
    // PopLocalFrame() frees all references that are made from here on.
    env->PushLocalFrame(static_cast<jint>(arguments.size()) + 1);
    std::optional<JavaValue> result = callMethod(env, method, arguments, resultType);
    env->ExceptionClear();  // if the method is missing, or has thrown one
    env->PopLocalFrame(nullptr);
    return result;
}

}  // namespace

JavaValue callJava(const char* method, const std::vector<JavaValue>& arguments, const JavaValue& fallback) {
    return call(method, arguments, signatureOf(fallback)).value_or(fallback);
}

bool tryJava(const char* method, const std::vector<JavaValue>& arguments) {
    return call(method, arguments, voidType).has_value();
}

void askJava(const char* method, const std::vector<JavaValue>& arguments, std::function<void()> onFailure) {
    const bool isCalled = tryJava(method, arguments);
    if (!isCalled) post(std::move(onFailure));
}

void setJavaStandIn(const std::string& method, std::function<JavaValue(const std::vector<JavaValue>&)> function) {
    if (function)
        standIns[method] = std::move(function);
    else
        standIns.erase(method);
}

std::string fromJava(JNIEnv* env, jstring text) {
    if (!text) return "";
    std::u16string letters(static_cast<std::size_t>(env->GetStringLength(text)), u'\0');
    env->GetStringRegion(text, 0, static_cast<jsize>(letters.size()), reinterpret_cast<jchar*>(letters.data()));
    return toUtf8(letters);
}

std::vector<std::string> fromJava(JNIEnv* env, jobjectArray texts) {
    std::vector<std::string> result;
    const jsize count = texts ? env->GetArrayLength(texts) : 0;
    for (jsize i = 0; i < count; ++i) {
        auto text = static_cast<jstring>(env->GetObjectArrayElement(texts, i));
        result.push_back(fromJava(env, text));
        env->DeleteLocalRef(text);
    }
    return result;
}

}  // namespace engine

using namespace engine;

// Java calls this when it loads the game. From then on, the game can call Java's methods.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    machine = vm;
    JNIEnv* env = environment();
    jclass localClass = env->FindClass(ACTIVITY_PATH);
    if (!localClass) return JNI_ERR;
    activity = static_cast<jclass>(env->NewGlobalRef(localClass));  // `localClass` is only valid in this function
    return JNI_VERSION_1_8;
}

// Lets Java run something later: on the background thread, after so many seconds of game time. In tests and scripts,
// the game waits until it is done.
JAVA_EXPORT(void, after)(JNIEnv* env, jclass, jdouble seconds, jobject runnable) {
    jobject work = env->NewGlobalRef(runnable);
    // Looked up here, since Java frees the reference from GetObjectClass() when this native function returns. In
    // runWork(), on the background thread, such references would pile up.
    jmethodID run = env->GetMethodID(env->GetObjectClass(runnable), "run", "()V");
    auto runWork = [work, run] {
        JNIEnv* threadEnv = environment();
        threadEnv->CallVoidMethod(work, run);
        if (threadEnv->ExceptionCheck()) threadEnv->ExceptionDescribe();
        threadEnv->DeleteGlobalRef(work);
    };
    postAfter(seconds, [runWork] { runInBackground(runWork); });
}

JAVA_EXPORT(jstring, fullPath)(JNIEnv* env, jclass, jstring file) { return toJava(env, fullPath(fromJava(env, file))); }
JAVA_EXPORT(jstring, writablePath)(JNIEnv* env, jclass) { return toJava(env, writablePath()); }
JAVA_EXPORT(jdouble, time)(JNIEnv*, jclass) { return deviceTime(); }
