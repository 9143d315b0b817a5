#pragma once
#include <jni.h>
#include <string>
#include <vector>

// A function that the activity declares as native and calls, on any thread:
//     JAVA_EXPORT(void, cbAd)(JNIEnv*, jobject, jint code) { post([code] { ... }); }
// Its exported name follows the activity's package and class, which are a setting of the build.
#define JAVA_EXPORT(result, name) extern "C" JNIEXPORT result JNICALL JAVA_EXPORT_NAME(ACTIVITY_EXPORTS, name)
#define JAVA_EXPORT_NAME(prefix, name) JAVA_EXPORT_JOIN(prefix, name)
#define JAVA_EXPORT_JOIN(prefix, name) prefix##name

namespace engine {

// These convert Java's strings to UTF-8. A null string gives an empty text.
std::string fromJava(JNIEnv* env, jstring text);
std::vector<std::string> fromJava(JNIEnv* env, jobjectArray texts);

}  // namespace engine
