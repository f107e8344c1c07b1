// Texts differ in length from language to language, so a designer can lay an object out for each. In a scene file:
//
//   {"class": "UILanguageExpand", "LabelLanguageKey": ["Chinese", "English"], "LabelParamsValue": [
//     {"class": "UILanguageExpand.LabelParam", "FontSize": 24}, {"class": "UILanguageExpand.LabelParam", "FontSize": 18}]}
//
// Languages without an entry use the one for Chinese. The layout is applied once, when the object first appears.
#pragma once
#include "engine/binding/map.h"
#include "engine/math.h"
#include "engine/scene_object.h"

namespace dance {

class UIGrid;
class UILabel;

/// Max is the number of languages.
ENUM(LanguageType, Chinese, English, Vietnam, ChineseVesk, Max);

class UILanguageExpand : public Component {
  CLASS(UILanguageExpand, Component)
 public:
  /// The text settings of a label.
  class LabelParam : public Record {
    CLASS(LabelParam, Record)
   public:
    LabelParam() { HOTFIX_NEW(); }
    int FontSize = 0, LineWidth = 0, MaxLineCount = 0, SpaceX = 0, SpaceY = 0;
  };
  /// The cells of a grid.
  class GridParam : public Record {
    CLASS(GridParam, Record)
   public:
    GridParam() { HOTFIX_NEW(); }
    int MaxPreLine = 0;
    float CellWidth = 0, CellHeight = 0;
  };
  /// Which entry of a list a language uses.
  class ParamControl : public Record {
    CLASS(ParamControl, Record)
   public:
    ParamControl() { HOTFIX_NEW(); }
    LanguageType Language = LanguageType::English;
    int ParamIndex = 0;
  };
  using Languages = std::vector<LanguageType>;

  UILanguageExpand() { HOTFIX_NEW(); }

  // Scene files have lists of languages and of their values. While the game runs, only the maps made from them count.
  Shared<Map> LabelParamDic = make<Map>(), PosParamDic = make<Map>(), RotParamDic = make<Map>(), ScaleParamDic = make<Map>(),
              GridParamDic = make<Map>();
  std::vector<Shared<LabelParam>> LabelParamsValue;
  std::vector<Vector3> PosParamsValue, RotParamsValue, ScaleParamsValue;  // rotations are Euler angles
  std::vector<Shared<GridParam>> GridParamsValue;
  Languages LabelLanguageKey, PosLanguageKey, RotLanguageKey, ScaleLanguageKey, GridLanguageKey;

  inline static bool isSetLanguageType = false;  // whether this class has already set the game's language

  /// Makes the maps from the lists again.
  void GetParamDic();
  void SetSelectLanguageParam(LanguageType language);
  /// Records the current layout of the object for the language. `needOverlay` replaces what was recorded before.
  void ApplySelectLanguageParam(LanguageType language, bool needOverlay);
  void SaveParamDic();
  /// The language's own text settings, or null.
  LabelParam* labelParam(LanguageType language) const;

  void Awake() override;
  void Start() override { HOTFIX(Start); }

 private:
  void SetLabel(LanguageType language);
  void SetGrid(LanguageType language);
  /// Calls `visit` with the map, the keys and the values of each kind of setting.
  template <class Visit>
  void eachKind(const Visit& visit);
};

/// Shows or hides its object by language. The first control for the language names a flag, which hides the object when set:
///
///   {"class": "UILanguageHideExpand", "HideParams": [true],
///    "HideParamControls": [{"class": "UILanguageExpand.ParamControl", "Language": "English", "ParamIndex": 0}]}
class UILanguageHideExpand : public Component {
  CLASS(UILanguageHideExpand, Component)
 public:
  using Controls = std::vector<Shared<UILanguageExpand::ParamControl>>;

  UILanguageHideExpand() { HOTFIX_NEW(); }

  bool IsInitHide = false;  // hides the object in any language
  std::vector<bool> HideParams;
  Controls HideParamControls;

  inline static bool isSetLanguageType = false;

  void SetIsInitHide(bool value);
  void SetHideParams(std::vector<bool> value);
  void SetHideParamControls(Controls value);

  void Awake() override;
};

}  // namespace dance
