#pragma once
#include <jni.h>
#include <string>
#include <vector>

// Defines a function that the Java activity can call, on any thread:
//     JAVA_EXPORT(void, cbAd)(JNIEnv*, jobject, jint code) { post([code] { ... }); }
// The activity has to declare it as native. The function's name in the library begins with the activity's package and
// class, which are settings of the build.
#define JAVA_EXPORT(result, name) extern "C" JNIEXPORT result JNICALL JAVA_EXPORT_NAME(ACTIVITY_EXPORTS, name)
#define JAVA_EXPORT_NAME(prefix, name) JAVA_EXPORT_JOIN(prefix, name)
#define JAVA_EXPORT_JOIN(prefix, name) prefix##name

namespace engine {

// "" for null.
std::string fromJava(JNIEnv* env, jstring text);
std::vector<std::string> fromJava(JNIEnv* env, jobjectArray texts);

}  // namespace engine
