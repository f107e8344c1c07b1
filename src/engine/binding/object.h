// Objects that host code and scripts share, and the two ways to refer to one.
//
//   Handle<T>  a reference to something that another owner may destroy (scene objects, components). It becomes null the
//              moment the object is destroyed.
//   Shared<T>  a counted reference that keeps its object alive (pictures, records, lists). It becomes null if the
//              object is destroyed on purpose.
//
// Plain pointers are only for the length of a call. All of this belongs to the main thread.
#pragma once
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <type_traits>
#include <utility>

namespace dance {

struct ClassInfo;
struct Twin;

class Object {
 public:
  using Self = Object;
  using Super = void;
  /// The name that errors use for classes that scripts can't name.
  static constexpr std::string_view typeName = "object";
  /// Objects owned by a scene are held by Handle, all others by Shared.
  static constexpr bool sceneOwned = false;

  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object();

  const ClassInfo& classInfo() const { return *class_; }
  bool alive() const { return alive_; }
  /// From now on every reference to the object counts as null, in C++ and in scripts.
  void retire();

 protected:
  Object();

 private:
  template <class>
  friend class Shared;
  friend struct Maker;
  friend struct HandleTable;
  friend struct ScriptTwins;
  friend struct FieldLists;

  const ClassInfo* class_;
  std::uint32_t place_ = 0;  // in the handle table, 0 until the first handle
  mutable std::uint32_t holders_ = 1;  // the constructor counts as one: a script may see the object meanwhile, and drop it
  bool alive_ = true;
  bool lends_ = false;  // scripts have got a list that stands for one of its fields
  Twin* twin_ = nullptr;  // the twin of the script value that stands for this object
};

/// Makes objects. The class record is set before any constructor runs, since classes that are only rows of
/// data share one C++ type, and a base constructor must already know the true class.
struct Maker {
  inline static const ClassInfo* making = nullptr;
  template <class T, class... A>
  static T* make(const ClassInfo& info, A&&... a) {
    making = &info;
    T* const made = new T(std::forward<A>(a)...);
    --static_cast<Object*>(made)->holders_;
    return made;
  }
};

struct HandleTable {
  struct Place {
    Object* object;
    std::uint32_t generation;
  };
  static Place at(std::uint32_t index) { return places[index]; }
  static std::uint32_t placeOf(Object& object);
  static void release(Object& object);

 private:
  inline static Place none{nullptr, 0};
  inline static Place* places = &none;
};

template <class T>
constexpr ClassInfo& classOf();
[[noreturn]] void failMissing(const ClassInfo& type);
/// Throws when the object is missing. Like any other failure, this is logged and doesn't end the game.
template <class T>
T& present(T* object) {
  if (!object) [[unlikely]]
    failMissing(classOf<std::remove_const_t<T>>());
  return *object;
}

template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}
  Handle(T* object) {
    if (object && object->alive()) {
      index_ = HandleTable::placeOf(const_cast<std::remove_const_t<T>&>(*object));
      generation_ = HandleTable::at(index_).generation;
    }
  }
  T* get() const {
    const auto place = HandleTable::at(index_);
    return place.generation == generation_ ? static_cast<T*>(place.object) : nullptr;
  }
  T* operator->() const { return &present(get()); }
  T& operator*() const { return present(get()); }
  explicit operator bool() const { return get() != nullptr; }
  operator T*() const { return get(); }
  /// Two missing objects are equal, however they went missing.
  friend bool operator==(const Handle& a, const Handle& b) { return a.get() == b.get(); }
  friend bool operator==(const Handle& a, std::nullptr_t) { return !a.get(); }
  friend bool operator==(const Handle& a, T* b) { return a.get() == b; }

 private:
  std::uint32_t index_ = 0;
  std::uint32_t generation_ = 0;
};

template <class T>
class Shared {
 public:
  Shared() = default;
  Shared(std::nullptr_t) {}
  Shared(T* object) : object_(object) { hold(); }
  Shared(const Shared& other) : object_(other.object_) { hold(); }
  Shared(Shared&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Shared(const Shared<U>& other) : Shared(other.object_) {}
  ~Shared() { drop(); }
  Shared& operator=(Shared other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }
  T* get() const { return object_ && object_->alive() ? object_ : nullptr; }
  T* operator->() const { return &present(get()); }
  T& operator*() const { return present(get()); }
  explicit operator bool() const { return get() != nullptr; }
  operator T*() const { return get(); }
  friend bool operator==(const Shared& a, const Shared& b) { return a.get() == b.get(); }
  friend bool operator==(const Shared& a, std::nullptr_t) { return !a.get(); }
  friend bool operator==(const Shared& a, T* b) { return a.get() == b; }

 private:
  template <class>
  friend class Shared;
  void hold() {
    if (!object_) return;
    static_assert(!T::sceneOwned, "a scene owns this object: refer to it by Handle");
    ++static_cast<const Object*>(object_)->holders_;
  }
  void drop() {
    if (object_ && --static_cast<const Object*>(object_)->holders_ == 0) delete object_;
  }
  T* object_ = nullptr;
};

}  // namespace dance
