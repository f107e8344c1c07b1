// Table rows for individual features.
#pragma once
#include "data/records/structure.h"

namespace dance {

// Declares one flat table row of numbers and texts, where the number before each field is both its
// id and, less one, the bit of its presence flag: 19 uses bit 18.
STRUCTURE(FashionCenter, Row,
    {1, i32, "ID"}, {2, text, "Name"}, {3, text, "Content"}, {4, i32, "Option"}, {5, text, "IconName"},
    {6, text, "SampleResource"}, {7, i32, "Classify"}, {8, i32, "Style"}, {9, text, "Resource"}, {10, i32, "IsRenew"},
    {11, i32, "RenewCash7Day"}, {12, i32, "RenewPrice7Day"}, {13, i32, "RenewCash30Day"}, {14, i32, "RenewPrice30Day"},
    {15, i32, "TriggerLimitType"}, {16, i32, "NewFlag"}, {17, text, "NewTimeStart"}, {18, text, "NewTimeEnd"},
    {19, i32, "IsRankAward"});

}  // namespace dance
