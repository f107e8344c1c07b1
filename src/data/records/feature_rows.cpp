#include "data/records/feature_rows.h"

namespace dance {

// Only scripts use this one: what each step of the red-packet recharge gives.

STRUCTURE(HongBaoRechargeCfg, Row, {1, i32, "gradeRMB"}, {2, i32, "gradeIB"}, {3, i32, "hongBaoItemNum"});

}  // namespace dance
