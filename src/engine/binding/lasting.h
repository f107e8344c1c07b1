// A value in static storage that is made when it is first used, and lasts as long as the process. It has no destructor: that
// would have to be registered in each of the many files that name the class or enumeration it belongs to.
#pragma once

namespace dance {

template <class T>
class Lasting {
 public:
  T& operator*() const { return value_ ? *value_ : *(value_ = new T); }
  T* operator->() const { return &**this; }

 private:
  mutable T* value_ = nullptr;
};

}  // namespace dance
