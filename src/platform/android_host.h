// The phone's own side: Java classes that the client knows by name. Each is a table of method names and functions,
// declared beside the code that does the work:
//
//   const android_host::JavaClass report("com.brova.music.GameReport", {{"getCpu", [](auto&) { return "arm64"; }}});
//   ...
//   android_host::call("com.brova.music.GameReport", "getCpu").as<std::string>();
//
// What is not on this machine, like the outside services, a file describes: see read().
#pragma once
#include <functional>
#include <map>

#include "engine/binding/class_table.h"

namespace dance::android_host {

using Function = std::function<Any(const AnyList& arguments)>;
using Methods = std::map<std::string, Function, std::less<>>;

/// Adds a class to the host, or methods to one that is there.
struct JavaClass {
  JavaClass(std::string name, Methods methods);
};

/// An object of the Java side, as a call answers it.
class JavaObject : public Object {
  PLAIN_CLASS(JavaObject, Object)
 public:
  explicit JavaObject(std::string javaClass) : javaClass(std::move(javaClass)) {}
  const std::string javaClass;
};

/// The engine's own class, whose static field "currentActivity" is the app's running activity. A field is asked like a
/// method without arguments, and set like one with its new value.
inline constexpr char player[] = "com.brova.engine.Player";

/// The engine's camera, which answers on every platform.
inline constexpr char cameraName[] = "com.brova.engine.Camera";

/// The static method that makes an object of its class.
inline constexpr char constructor[] = "<init>";

/// A class by name. An unknown one is a failure, and so is every one but the camera where no Android host runs.
const Methods& methodsOf(std::string_view javaClass);
/// A static method, which the class must have.
Any call(std::string_view javaClass, std::string_view method, const AnyList& arguments = {});
/// A method of an object that an earlier call answered.
Any call(const JavaObject* object, std::string_view method, const AnyList& arguments = {});

/// How the host reports: a message by name with one text, which the scene object receives in the next frame. Any thread
/// may post.
void post(std::string object, std::string method, std::string text);

/// Adds what a JSON file says of the phone: for each class its methods, and for each method what a call answers.
///
///   {"com.brova.music.GameReport": {
///      "getCpu": "arm64",
///      "getManual": {"file": "manual.pdf"},
///      "getInstance": {"object": "com.brova.music.GameReport"},
///      "hasUserAuthorization": {"answers": {"Webcam": false}, "answer": true},
///      "requestUserAuthorization": {"answer": true, "settles": "hasUserAuthorization"},
///      "login": {"message": {"to": "SdkReceiver", "name": "OnSdkMsgCallback", "text": {"code": 0}}}}}
///
/// "object" is the class of an object, "file" a path as seen from this file, and "answers" go by the call's first argument.
/// What a call settles, the other method answers from then on for that argument. A message reaches its scene object in the next
/// frame. Where a text belongs, an object or a list stands for its JSON. A fault is a line in the log; what else the file says
/// holds.
void read(const std::string& file);

/// Every class of the host, for a test to change.
std::map<std::string, Methods, std::less<>>& classes();

}  // namespace dance::android_host
