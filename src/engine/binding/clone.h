// Cloning a tree of scene objects copies the listed fields. References within the tree then refer to the copies, while
// references to anything outside stay as they are.
#pragma once
#include <unordered_map>
#include <vector>

#include "engine/binding/object.h"

namespace dance {

/// A record that a designer fills in; it belongs to the object that holds it, so a clone gets its own.
class Record : public Object {
 public:
  using Self = Record;
  using Super = Object;
  static constexpr bool replaceable = false;
  virtual void copyFrom(const Record& original, const class CloneMap& map);
};

class CloneMap {
 public:
  void add(const Object& original, Object& copy) { copies_[&original] = &copy; }

  template <class T>
  void turn(T&) const {}
  template <class T>
  void turn(Handle<T>& reference) const {
    if (Object* copy = find(reference.get())) reference = static_cast<T*>(copy);
  }
  template <class T>
  void turn(Shared<T>& reference) const {
    if constexpr (std::is_base_of_v<Record, T>)
      if (reference) reference = static_cast<T*>(copyRecord(*reference).get());
  }
  template <class T>
  void turn(std::vector<T>& list) const {
    for (auto&& each : list) turn(each);
  }
  void turn(class Any& value) const;

 private:
  Object* find(const Object* original) const {
    const auto it = copies_.find(original);
    return it == copies_.end() ? nullptr : it->second;
  }
  Shared<Record> copyRecord(const Record& original) const;

  std::unordered_map<const Object*, Object*> copies_;
};

}  // namespace dance
