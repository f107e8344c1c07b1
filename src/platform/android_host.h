// The phone's own side: Java classes that the client knows by name. Each is a table of method names and functions,
// declared beside the code that does the work:
//
//   const android_host::JavaClass report("com.brova.music.GameReport", {{"getCpu", [](auto&) { return "arm64"; }}});
//   ...
//   android_host::call("com.brova.music.GameReport", "getCpu").as<std::string>();
//
// A file describes what this machine doesn't have, such as the outside services: see read().
#pragma once
#include <functional>
#include <map>

#include "engine/binding/class_table.h"

namespace dance::android_host {

using Function = std::function<Any(const AnyList& arguments)>;
using Methods = std::map<std::string, Function, std::less<>>;

/// Adds a class to the host, or methods to one that exists.
struct JavaClass {
  JavaClass(std::string name, Methods methods);
};

/// An object of the Java side, as calls return it.
class JavaObject : public Object {
  PLAIN_CLASS(JavaObject, Object)
 public:
  explicit JavaObject(std::string javaClass) : javaClass(std::move(javaClass)) {}
  const std::string javaClass;
};

/// The engine's own class, whose static field "currentActivity" is the app's running activity. A field is read like a method
/// without arguments, and set like a method that takes the new value.
inline constexpr char player[] = "com.brova.engine.Player";

/// The engine's camera, which exists on every platform.
inline constexpr char cameraName[] = "com.brova.engine.Camera";

/// The static method that makes an object of its class.
inline constexpr char constructor[] = "<init>";

/// Finds a class by name. Throws when it is unknown, and on other platforms than Android for every class but the camera.
const Methods& methodsOf(std::string_view javaClass);
/// Calls a static method, which the class must have.
Any call(std::string_view javaClass, std::string_view method, const AnyList& arguments = {});
/// Calls a method of an object that an earlier call returned.
Any call(const JavaObject* object, std::string_view method, const AnyList& arguments = {});

/// Sends a message to the scene object with the name `object`, which receives it in this frame or the next, never during this
/// call. This is how the phone's side reports to the client. Any thread may call it.
void post(std::string object, std::string method, std::string text);

/// Adds the classes that a JSON file describes: for each class its methods, and for each method what a call returns.
///
///   {"com.brova.music.GameReport": {
///      "getCpu": "arm64",
///      "getManual": {"file": "manual.pdf"},
///      "getInstance": {"object": "com.brova.music.GameReport"},
///      "hasUserAuthorization": {"answers": {"Webcam": false}, "answer": true},
///      "requestUserAuthorization": {"answer": true, "settles": "hasUserAuthorization"},
///      "login": {"message": {"to": "SdkReceiver", "name": "OnSdkMsgCallback", "text": {"code": 0}}}}}
///
/// "object" returns an object of that class, "file" a path relative to this file, and "answers" depend on the call's first
/// argument. "settles" names another method, which from then on gives the same answer for that argument. A message is sent with
/// post(). Where a text is expected, an object or a list stands for its JSON. Mistakes are logged, and the rest of the file
/// still counts.
void read(const std::string& file);

/// All classes of the host, which read() and tests change.
std::map<std::string, Methods, std::less<>>& classes();

}  // namespace dance::android_host
