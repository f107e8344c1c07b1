// A row of a linked grid. Scripts make it: a table with these methods.
//
//   local Row = {}
//   function Row:GetListIndex() return self.index end
//   function Row:ClearToInit(index) ... end
#pragma once
#include "engine/scene_object.h"

namespace dance {

class ILinkedItem : public LuaTableRef {
 public:
  using LuaTableRef::LuaTableRef;

  /// What it stands for in the whole list, from 0.
  int GetListIndex() const { return call<int>("GetListIndex"); }
  /// It stands for another now, whose data come later.
  void ClearToInit(int nameIndex) const { call("ClearToInit", nameIndex); }
  /// There is nothing that it could stand for.
  void Disable() const { call("Disable"); }
  /// Answers whether it is the selected one.
  bool FillData() const { return call<bool>("FillData"); }
  /// What has its tab.
  SceneObject* GetClickObj() const { return call<SceneObject*>("GetClickObj"); }
  void Destroy() const { call("Destroy"); }

 private:
  template <class R = void, class... A>
  R call(const char* method, const A&... arguments) const {
    return Get<LuaFunctionRef>(method).template operator()<R>(*this, arguments...);
  }
};

template <>
struct Type<ILinkedItem> : Type<LuaTableRef> {
  static ILinkedItem get(lua_State* L, int i) { Type<LuaTableRef>::get(L, i); return {L, i}; }
};

using LinkedItems = Shared<List<ILinkedItem>>;
/// They belong to one grid, not to its clones.
template <>
constexpr bool thunks::isData<LinkedItems> = false;

}  // namespace dance
