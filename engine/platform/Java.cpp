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

JavaVM* machine = nullptr;  // null without Java
jclass activity = nullptr;
auto& standIns = *new std::map<std::string, std::function<JavaValue(const std::vector<JavaValue>&)>>;

// The JNI environment of the calling thread, which is attached to the VM, if need be, until it ends.
JNIEnv* environment() {
    void* known = nullptr;
    if (machine->GetEnv(&known, JNI_VERSION_1_8) == JNI_OK) return static_cast<JNIEnv*>(known);
    struct Guest {
        void* env = nullptr;
        Guest() { machine->AttachCurrentThreadAsDaemon(&env, nullptr); }
        ~Guest() { machine->DetachCurrentThread(); }
    };
    thread_local Guest guest;
    return static_cast<JNIEnv*>(guest.env);
}

jstring toJava(JNIEnv* env, const std::string& text) {
    std::u16string letters = toUtf16(text);
    return env->NewString(reinterpret_cast<const jchar*>(letters.data()), static_cast<jsize>(letters.size()));
}

const char* signatureOf(const JavaValue& value) {
    constexpr const char* kinds[] = {"V", "Z", "I", "J", "F", "Ljava/lang/String;"};
    return kinds[value.index()];
}

// The argument in the form that a Java call takes.
struct ToArgument {
    JNIEnv* env;
    jvalue operator()(std::monostate) const { return {}; }
    jvalue operator()(bool value) const { return {.z = value}; }
    jvalue operator()(std::int32_t value) const { return {.i = value}; }
    jvalue operator()(std::int64_t value) const { return {.j = value}; }
    jvalue operator()(float value) const { return {.f = value}; }
    jvalue operator()(const std::string& value) const { return {.l = toJava(env, value)}; }
};

// A visitor that makes the JNI call for the result type of the visited value.
struct Call {
    JNIEnv* env;
    jmethodID method;
    const jvalue* arguments;
    JavaValue operator()(std::monostate) const {
        env->CallStaticVoidMethodA(activity, method, arguments);
        return {};
    }
    JavaValue operator()(bool) const { return env->CallStaticBooleanMethodA(activity, method, arguments) == JNI_TRUE; }
    JavaValue operator()(std::int32_t) const { return env->CallStaticIntMethodA(activity, method, arguments); }
    JavaValue operator()(std::int64_t) const { return env->CallStaticLongMethodA(activity, method, arguments); }
    JavaValue operator()(float) const { return env->CallStaticFloatMethodA(activity, method, arguments); }
    JavaValue operator()(const std::string&) const {
        auto text = static_cast<jstring>(env->CallStaticObjectMethodA(activity, method, arguments));
        return env->ExceptionCheck() ? "" : fromJava(env, text);
    }
};

std::optional<JavaValue> callStandIn(const char* method, const std::vector<JavaValue>& arguments,
                                     const JavaValue& otherwise) {
    auto standIn = standIns.find(method);
    if (standIn == standIns.end()) return std::nullopt;
    JavaValue answer = standIn->second(arguments);
    if (answer.index() == otherwise.index()) return answer;
    if (otherwise.index() != 0)
        logError("The stand-in for %s() answers %s, not %s", method, signatureOf(answer), signatureOf(otherwise));
    return otherwise;
}

std::optional<JavaValue> call(const char* method, const std::vector<JavaValue>& arguments, const JavaValue& otherwise) {
    if (!machine) return callStandIn(method, arguments, otherwise);

    JNIEnv* env = environment();
    env->PushLocalFrame(static_cast<jint>(arguments.size()) + 1);
    std::string signature = "(";
    std::vector<jvalue> values;
    for (auto& argument : arguments) {
        signature += signatureOf(argument);
        values.push_back(std::visit(ToArgument{env}, argument));
    }
    signature = signature + ")" + signatureOf(otherwise);

    std::optional<JavaValue> answer;
    if (jmethodID id = env->GetStaticMethodID(activity, method, signature.c_str())) {
        JavaValue answered = std::visit(Call{env, id, values.data()}, otherwise);
        if (!env->ExceptionCheck())
            answer = std::move(answered);
        else
            env->ExceptionDescribe();
    } else {
        logWarning("The activity has no method %s%s", method, signature.c_str());
    }
    env->ExceptionClear();
    env->PopLocalFrame(nullptr);
    return answer;
}

}  // namespace

JavaValue callJava(const char* method, const std::vector<JavaValue>& arguments, const JavaValue& otherwise) {
    return call(method, arguments, otherwise).value_or(otherwise);
}

bool tryJava(const char* method, const std::vector<JavaValue>& arguments) {
    return call(method, arguments, {}).has_value();
}

void askJava(const char* method, const std::vector<JavaValue>& arguments, std::function<void()> failed) {
    if (!tryJava(method, arguments)) post(std::move(failed));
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
    for (jsize i = 0, count = texts ? env->GetArrayLength(texts) : 0; i < count; ++i) {
        auto text = static_cast<jstring>(env->GetObjectArrayElement(texts, i));
        result.push_back(fromJava(env, text));
        env->DeleteLocalRef(text);
    }
    return result;
}

}  // namespace engine

using namespace engine;

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    machine = vm;
    JNIEnv* env = environment();
    jclass found = env->FindClass(ACTIVITY_PATH);
    if (!found) return JNI_ERR;
    activity = static_cast<jclass>(env->NewGlobalRef(found));
    return JNI_VERSION_1_8;
}

// Runs the work on a thread of its own after so many seconds of game time. A stepped run waits for it.
JAVA_EXPORT(void, after)(JNIEnv* env, jclass, jdouble seconds, jobject work) {
    jobject held = env->NewGlobalRef(work);
    // Looked up here, since Java frees the reference to the class when this returns. The worker never returns there.
    jmethodID run = env->GetMethodID(env->GetObjectClass(work), "run", "()V");
    postAfter(seconds, [held, run] {
        runInBackground([held, run] {
            JNIEnv* env = environment();
            env->CallVoidMethod(held, run);
            if (env->ExceptionCheck()) env->ExceptionDescribe();
            env->DeleteGlobalRef(held);
        });
    });
}

// These give the activity the game's file paths and clock.
JAVA_EXPORT(jstring, fullPath)(JNIEnv* env, jclass, jstring file) { return toJava(env, fullPath(fromJava(env, file))); }
JAVA_EXPORT(jstring, writablePath)(JNIEnv* env, jclass) { return toJava(env, writablePath()); }
JAVA_EXPORT(jdouble, time)(JNIEnv*, jclass) { return deviceTime(); }
