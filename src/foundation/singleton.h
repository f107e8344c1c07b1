// Classes with a single object, which is made when it is first needed and kept until the process ends.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

/// How host code gets to the object: HttpUtil::Instance->Update(). Scripts have a property of the same name.
template <class T>
struct InstanceOf {
  T* operator->() const { return T::get_Instance(); }
};

template <class T>
class BrovaSingleton : public Object {
  CLASS(BrovaSingleton, Object)
 public:
  BrovaSingleton() { HOTFIX_NEW(); }
  static T* get_Instance() {
    HOTFIX_STATIC(get_Instance);
    static const auto instance = make<T>();
    return instance;
  }
};
template <class T>
MemberList BrovaSingleton<T>::members() {
  return {READONLY(Instance), HOST_CONSTRUCTOR};
}

/// The same for plain classes, which scripts don't know.
template <class T>
class Sington {
 public:
  static T& Instance() {
    static T instance;
    return instance;
  }
};

}  // namespace dance
