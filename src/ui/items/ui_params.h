// Values that a designer hands to the scripts, in five lists. In scripts: params:GetFloatParams(0),
// params:GetRandomColorParam()
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class UIParams : public Component {
  CLASS(UIParams, Component)
 public:
  UIParams() { HOTFIX_NEW(); }
  std::vector<std::string> StringParams;
  std::vector<float> FloatParams;
  std::vector<int> IntParams;
  // Scripts see the field under this spelling, while its methods are GetVector3Params,
  // GetRandomVector3Param and GetVector3ParamsLength.
  std::vector<Vector3> Vactor3Params;
  std::vector<Color> ColorParams;

  // LIST(plural in the method names, singular, type, list, value for a missing one)
#define PARAM_LISTS(LIST)                                         \
  LIST(StringParams, StringParam, std::string, StringParams, "")  \
  LIST(FloatParams, FloatParam, float, FloatParams, 0)            \
  LIST(IntParams, IntParam, int, IntParams, 0)                    \
  LIST(ColorParams, ColorParam, Color, ColorParams, (Color{1, 1, 1, 1})) \
  LIST(Vector3Params, Vector3Param, Vector3, Vactor3Params, Vector3())
// Each list expands into three methods; the float list gives GetFloatParams(index),
// GetRandomFloatParam() and GetFloatParamsLength().
#define LIST(all, one, type, list, none)                                                             \
  type Get##all(int index) { HOTFIX(Get##all, index); return at(list, index, type(none)); }          \
  type GetRandom##one() { HOTFIX(GetRandom##one); return at(list, chosen(list.size()), type(none)); } \
  int Get##all##Length() { HOTFIX(Get##all##Length); return int(list.size()); }
  PARAM_LISTS(LIST)
#undef LIST

  void Awake() override { HOTFIX(Awake); }
  void OnDestroy() override { HOTFIX(OnDestroy); }

 private:
  template <class T>
  static T at(const std::vector<T>& list, int index, T none) {
    // A negative index turns into a huge size_t, so this one comparison rejects both ends. In a
    // list of three, -1 and 3 both yield the default value.
    return std::size_t(index) < list.size() ? list[std::size_t(index)] : none;
  }
  // Returns -1 for an empty list, which at() then answers with the default value, so GetRandom
  // needs no check of its own.
  static int chosen(std::size_t count);
};

}  // namespace dance
