// Table rows of dance animations and stage cameras.
#pragma once
#include "data/records/structure.h"

namespace dance {

// The ids have to ascend, as Structure sizes its storage by the id of the last field.
STRUCTURE(CommonAnimList, Row,
    {1, i16, "m_wId"}, {2, text, "m_szMale"}, {3, text, "m_szFemale"}, {4, boolean, "Fusion"}, {5, real, "Time"},
    {6, i32, "MicHand"}, {7, i32, "FlyHeight"}, {8, text, "KeyFrameMale"}, {9, text, "KeyFrameFemale"});
STRUCTURE(CommonAnimListArray, Row, {1, list(record<CommonAnimList>), "vCommonAnimList"});

STRUCTURE(CameraList, Row,
    {1, i16, "ID"}, {2, i32, "Direction"}, {3, i32, "Distance"}, {4, i32, "GroupID"}, {5, text, "CameraGroup"},
    {6, text, "Camera"}, {7, text, "Target"}, {8, text, "TargetBones"}, {9, i32, "TargetMove"}, {10, i32, "Type"});
// The keys may arrive as any of I16, I32 and I64, but the row's own ID is read only if it arrives
// as I16.
STRUCTURE(CameraListArray, Row, {1, map(i16, record<CameraList>), "vCameraList"});

}  // namespace dance
