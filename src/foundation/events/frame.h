// Events that are told apart by the class of their payload: a handler receives every object of its class that is sent.
#pragma once
#include <algorithm>

#include "foundation/singleton.h"

namespace dance {

class Frame : public Sington<Frame> {
 public:
  template <class T>
  using EventCallback = Callback<void(T*)>;

  /// Adds the callback, unless it is already registered.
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
  /// Callbacks may be added and removed meanwhile. That takes effect with the next event.
  template <class T>
  void DispatchEvent(Shared<T> data) {
    for (auto& callback : std::vector(callbacks<T>)) callback(data.get());
  }

 private:
  template <class T>
  inline static std::vector<EventCallback<T>> callbacks;
};

}  // namespace dance
