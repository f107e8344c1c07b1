// A row of a linked grid. Scripts make it as a table that has all methods of the class below:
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

  /// Which entry of the whole list the row stands for, from 0.
  int GetListIndex() const { return call<int>("GetListIndex"); }
  /// Tells the row that it now stands for another entry. Its data follow with FillData.
  void ClearToInit(int nameIndex) const { call("ClearToInit", nameIndex); }
  /// Tells the row that there is no entry for it.
  void Disable() const { call("Disable"); }
  /// Has the row show its entry's data. Returns whether it is the selected row.
  bool FillData() const { return call<bool>("FillData"); }
  /// The object that has the row's tab.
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
/// Rows belong to one grid, so its clones get none.
template <>
inline constexpr bool thunks::isData<LinkedItems> = false;

}  // namespace dance
