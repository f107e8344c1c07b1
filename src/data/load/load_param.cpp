/*
 * Lists the fields, methods and constructors of the load parameters for the script binding.
 */
#include "data/load/load_param.h"

namespace dance {

MEMBERS(BaseLoadParam) {
  return {METHOD(Handle), METHOD(IsAssetValid), HIDDEN_FIELD(m_DependObj), HIDDEN_FIELD(m_NeedDepend), CONSTRUCTOR(),
          CONSTRUCTOR(dance::Handle<SceneObject>)};
}

using Text = std::string;
using Base = Shared<BaseLoadParam>;

// Each signature must consist of types that ParamData::take accepts. For example, (int, int, Text,
// bool) sets iParam, iParam2, szParam and bParam. Four ints are the limit, as wholes has four
// entries. The signature with Any is the one that leaves szParam and szAssetName without a value.
MEMBERS(ParamData) {
  return {FIELD(iParam), FIELD(iParam2), FIELD(iParam3), FIELD(iParam4), FIELD(fParam), FIELD(szParam), FIELD(objParam),
          FIELD(szAssetName), FIELD(LoadParam), FIELD(bParam), FIELD(szPreAsset), FIELD(bBackGroundDown), READONLY(Empty),
          CONSTRUCTOR(), CONSTRUCTOR(int), CONSTRUCTOR(int, int), CONSTRUCTOR(float, int, int), CONSTRUCTOR(int, int, int),
          CONSTRUCTOR(int, int, Text), CONSTRUCTOR(Text), CONSTRUCTOR(int, Text), CONSTRUCTOR(Base), CONSTRUCTOR(int, Base),
          CONSTRUCTOR(int, int, Base), CONSTRUCTOR(float, int, int, Base), CONSTRUCTOR(int, int, int, Base),
          CONSTRUCTOR(int, int, int, int, Base), CONSTRUCTOR(int, int, int, int, Text, Base),
          CONSTRUCTOR(int, int, int, int, Text, bool), CONSTRUCTOR(Text, Base), CONSTRUCTOR(int, Text, Base),
          CONSTRUCTOR(int, int, Text, Base), CONSTRUCTOR(bool), CONSTRUCTOR(int, Text, bool), CONSTRUCTOR(int, int, Text, bool),
          CONSTRUCTOR(int, int, Text, bool, Base), CONSTRUCTOR(int, Any)};
}

}  // namespace dance
