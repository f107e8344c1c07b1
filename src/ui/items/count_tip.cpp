#include "ui/items/count_tip.h"

#include "engine/binding/while_there.h"

namespace dance {

MEMBERS(CountTip) {
  Member visible = PROPERTY(Visible);  // once the badge is destroyed, this is false and can't be set
  visible.call = thunks::whileThere<&Self::get_Visible>;
  visible.set = thunks::whileThere<&Self::set_Visible>;
  return {visible, PROPERTY(Count), DESIGNED_FIELD(txtCount), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript),
          HIDDEN(InitLuaFunc), BASE_CALL(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(Dispose), HOST_CONSTRUCTOR};
}

}  // namespace dance
