#include "data/records/feature_rows.h"

namespace dance {

// Scripts alone know this one: what a step of the red-packet recharge gives.

STRUCTURE(HongBaoRechargeCfg, Row, {1, i32, "gradeRMB"}, {2, i32, "gradeIB"}, {3, i32, "hongBaoItemNum"});

}  // namespace dance
