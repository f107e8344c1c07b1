#include "data/records/feature_rows.h"
