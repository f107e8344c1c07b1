// Classes that have one object, made when it is first asked for and kept to the end.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

/// The way of host code to the object, which scripts have as a property: HttpUtil::Instance->Update().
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

/// The same for plain classes, which scripts do not know.
template <class T>
class Sington {
 public:
  static T& Instance() {
    static T instance;
    return instance;
  }
};

}  // namespace dance
