// Events that are known by their payload: a handler of a class hears every object of that class that is sent.
#pragma once
#include <algorithm>

#include "foundation/singleton.h"

namespace dance {

class Frame : public Sington<Frame> {
 public:
  template <class T>
  using EventCallback = Callback<void(T*)>;

  /// Each callback is kept once.
  template <class T>
  void RegisterEvent(EventCallback<T> callback) {
    auto& list = callbacks<T>;
    if (callback && std::find(list.begin(), list.end(), callback) == list.end()) list.push_back(std::move(callback));
  }
  template <class T>
  void UnRegisterEventCallBack(const EventCallback<T>& callback) {
    std::erase(callbacks<T>, callback);
  }
  template <class T>
  void RemoveEventType() {
    callbacks<T>.clear();
  }
  /// Callbacks may come and go meanwhile; that counts from the next event on.
  template <class T>
  void DispatchEvent(Shared<T> data) {
    for (auto& callback : std::vector(callbacks<T>)) callback(data.get());
  }

 private:
  template <class T>
  inline static std::vector<EventCallback<T>> callbacks;
};

}  // namespace dance
