/*
 * Stands in for the Java side with C++ functions. Static JavaClass objects register their methods
 * by class name, and `call` finds them there, for an object by the class name it carries. In the
 * other direction, `post` queues messages for scene objects, and the engine's HostNews step
 * delivers them.
 */
#include "platform/android_host.h"

#include <mutex>

#include "engine/engine.h"
#include "engine/system_facts.h"

namespace dance::android_host {

namespace {

struct Message {
  std::string object, method, text;
};
std::mutex lock;
std::vector<Message> posted;

void deliver() {
  std::vector<Message> messages;
  {
    const std::lock_guard guard(lock);
    // Takes the whole batch so that the lock is free while the receivers run. A receiver that
    // posts again would otherwise block on the mutex; its message now waits for the next delivery.
    messages.swap(posted);
  }
  for (auto& [name, method, text] : messages)
    if (auto* object = SceneObject::find(name))
      object->send(method, text, true);
    else
      engine_log::error("no object " + name + " for the message " + method);
}
// The variable exists for its initializer, which hooks `deliver` into the engine at program start.
const bool delivered = (Engine::at(Engine::HostNews, deliver), true);

}  // namespace

// Static objects of several source files register here, in no fixed order. The local static makes
// sure that the map exists at its first use.
std::map<std::string, Methods, std::less<>>& classes() {
  static std::map<std::string, Methods, std::less<>> all;
  return all;
}

// Several definitions of one class add up. `merge` doesn't overwrite, so the method that was
// registered first stays.
JavaClass::JavaClass(std::string name, Methods methods) { classes()[std::move(name)].merge(methods); }

const Methods& methodsOf(std::string_view javaClass) {
  // The camera class is the one that may be called on other platforms too.
  if (systemFacts.platform != RunningPlatform::Android && javaClass != cameraName)
    throw std::runtime_error("no Android host runs here");
  const auto found = classes().find(javaClass);
  if (found == classes().end()) throw std::runtime_error("no Java class " + std::string(javaClass));
  return found->second;
}

Any call(std::string_view javaClass, std::string_view method, const AnyList& arguments) {
  const Methods& methods = methodsOf(javaClass);
  const auto found = methods.find(method);
  if (found == methods.end()) throw std::runtime_error("no Java method " + std::string(javaClass) + "." + std::string(method));
  return found->second(arguments);
}

Any call(const JavaObject* object, std::string_view method, const AnyList& arguments) {
  if (!object) throw std::runtime_error("no Java object for the method " + std::string(method));
  return call(object->javaClass, method, arguments);
}

void post(std::string object, std::string method, std::string text) {
  const std::lock_guard guard(lock);
  posted.push_back({std::move(object), std::move(method), std::move(text)});
}

MEMBERS(JavaObject) { return {}; }

}  // namespace dance::android_host
