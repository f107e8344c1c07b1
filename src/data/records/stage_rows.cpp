/*
 * Declares rows and, for some of them, an array structure that holds the whole table in its single
 * field; each line defines a class and registers it.
 */
#include "data/records/stage_rows.h"

namespace dance {

// Only scripts use these.

STRUCTURE(AnnouncePhotoCameraListCfg, Row, {1, i32, "Type"}, {2, list(i32), "CameraList"});
STRUCTURE(AnnouncePhotoCameraListCfgArray, Row, {1, list(record<AnnouncePhotoCameraListCfg>), "vAnnouncePhotoCameraListCfg"});

STRUCTURE(GroundRoomCoordinate, Row, {1, i32, "ID"}, {2, real, "X"}, {3, real, "Y"}, {4, real, "Z"});
STRUCTURE(GroundRoomCoordinateArray, Row, {1, list(record<GroundRoomCoordinate>), "vGroundRoomCoordinate"});

STRUCTURE(PointGroupDouble, Row, {1, real, "X"}, {2, real, "Y"}, {3, real, "Z"});
STRUCTURE(MapPointGroup, Row, {1, i32, "PointGroupID"}, {2, list(record<PointGroupDouble>), "SquareMapPoint"});
// The map's key travels apart from the PointGroupID inside each row, and nothing here compares the
// two.
STRUCTURE(MapPointGroupArray, Row, {1, map(i32, record<MapPointGroup>), "vMapPointGroup"});

// Encoded rows identify fields by these numbers, not by name or order.
STRUCTURE(PostureInfo, Row,
    {1, i32, "weight"}, {2, i32, "firstbones"}, {3, i32, "seconbones"}, {4, i32, "midbones"}, {5, i32, "accuracy"});
STRUCTURE(SceneTransformTimes, Row, {1, i32, "Level"}, {2, i32, "Times"});
STRUCTURE(GameTransformTimes, Row, {1, i32, "Level"}, {2, i32, "Times"});

}  // namespace dance
