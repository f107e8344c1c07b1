// The parameters that go along with an asset load, between host code and scripts.
#pragma once
#include "engine/scene_object.h"

namespace dance {

/// The base of typed parameters. A load can depend on a scene object; its result is only wanted while that object exists.
class BaseLoadParam : public Object {
  CLASS(BaseLoadParam, Object)
 public:
  BaseLoadParam() { HOTFIX_NEW(); }
  explicit BaseLoadParam(dance::Handle<SceneObject> DependObj) : m_DependObj(DependObj), m_NeedDepend(bool(DependObj)) {
    HOTFIX_NEW(DependObj);
  }
  bool IsAssetValid() { HOTFIX(IsAssetValid); return !m_NeedDepend || m_DependObj; }
  virtual void Handle() { HOTFIX(Handle); }

 private:
  dance::Handle<SceneObject> m_DependObj;
  bool m_NeedDepend = false;
};

/// General parameters, whose meaning is up to each caller.
class ParamData : public Object {
  CLASS(ParamData, Object)
 public:
  int iParam = 0, iParam2 = 0, iParam3 = 0, iParam4 = 0;
  float fParam = 0;
  std::optional<std::string> szParam;
  Any objParam;
  std::optional<std::string> szAssetName;
  Shared<BaseLoadParam> LoadParam;
  bool bParam = false;
  std::optional<std::string> szPreAsset;
  bool bBackGroundDown = false;

  /// Every argument goes to the next field of its kind.
  template <class... A>
  explicit ParamData(const A&... arguments) {
    if (!(false || ... || std::is_same_v<A, Any>)) szParam = szAssetName = "";
    [[maybe_unused]] int at = 0;
    (take(arguments, at), ...);
    HOTFIX_NEW(arguments...);
  }
  /// Returns a new object each time, which the caller may fill in.
  static Shared<ParamData> get_Empty() { HOTFIX_STATIC(get_Empty); return make<ParamData>(); }

 private:
  static constexpr int ParamData::*wholes[] = {&ParamData::iParam, &ParamData::iParam2, &ParamData::iParam3,
                                               &ParamData::iParam4};
  void take(int value, int& at) { this->*wholes[at++] = value; }
  void take(float value, int&) { fParam = value; }
  void take(bool value, int&) { bParam = value; }
  void take(const char* value, int&) { szParam = value; }
  void take(const std::string& value, int&) { szParam = value; }
  void take(const Shared<BaseLoadParam>& value, int&) { LoadParam = value; }
  void take(const Any& value, int&) { objParam = value; }
};

}  // namespace dance
