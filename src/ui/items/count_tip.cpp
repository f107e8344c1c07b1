#include "ui/items/count_tip.h"

namespace dance {

/// Scripts still ask badges that are gone: those are not seen, and stay so.
template <auto go>
static int whileThere(lua_State* L) {
  const Box* badge = vm::boxAt(L, 1);
  return badge && badge->type->sceneOwned && !badge->object() ? push(L, false), 1 : go(L);
}

MEMBERS(CountTip) {
  Member visible = PROPERTY(Visible);
  visible.call = whileThere<&thunks::call<&CountTip::get_Visible>>;
  visible.set = whileThere<&thunks::call<&CountTip::set_Visible>>;
  return {visible, PROPERTY(Count), DESIGNED_FIELD(txtCount), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HOST_CONSTRUCTOR};
}

}  // namespace dance
