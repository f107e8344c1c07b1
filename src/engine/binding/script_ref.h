// References from host code to script values. They keep the value alive and are cheap to copy.
#pragma once
#include <utility>

#include "engine/binding/vm.h"

namespace dance {

class ScriptRef {
 public:
  ScriptRef() = default;
  /// Takes the value at the position; nil gives an empty reference.
  ScriptRef(lua_State* L, int i);
  ScriptRef(const ScriptRef& other) : cell_(other.cell_) {
    if (cell_) ++cell_->holders;
  }
  ScriptRef(ScriptRef&& other) noexcept : cell_(std::exchange(other.cell_, nullptr)) {}
  ~ScriptRef() { release(); }
  ScriptRef& operator=(ScriptRef other) noexcept {
    std::swap(cell_, other.cell_);
    return *this;
  }
  void release();
  explicit operator bool() const { return cell_ && cell_->generation == vm::generation; }
  void push(lua_State* L) const {
    if (*this)
      lua_rawgeti(L, LUA_REGISTRYINDEX, cell_->key);
    else
      lua_pushnil(L);
  }
  /// Whether both refer to the same script value.
  friend bool operator==(const ScriptRef& a, const ScriptRef& b);

 private:
  struct Cell {
    int key;
    int holders;
    unsigned generation;
  };
  Cell* cell_ = nullptr;
};

}  // namespace dance
