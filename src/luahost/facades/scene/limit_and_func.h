// Records for scripts, about a limit and the function that it opens. Only scripts know what the numbers and texts mean.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class LAFParam : public Record {
  CLASS(LAFParam, Record)
 public:
  LAFParam() { HOTFIX_NEW(); }
  std::string Desc, Param, Param2, Param3, Param4;
};

class LimitAndFunc : public Record {
  CLASS(LimitAndFunc, Record)
 public:
  LimitAndFunc() { HOTFIX_NEW(); }
  std::string Desc;
  int LimitID = 0, FuncID = 0;
  std::vector<Shared<LAFParam>> Params;
};

}  // namespace dance
