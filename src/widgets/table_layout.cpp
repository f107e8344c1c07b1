#include "widgets/table_layout.h"

namespace dance {

MEMBERS(TableLayout) { return {METHOD(Reposition)}; }

}  // namespace dance
