// Texts differ in length from language to language, so a designer can lay an object out for each. In a scene file:
//
//   {"class": "UILanguageExpand", "LabelLanguageKey": ["Chinese", "English"], "LabelParamsValue": [
//     {"class": "UILanguageExpand.LabelParam", "FontSize": 24}, {"class": "UILanguageExpand.LabelParam", "FontSize": 18}]}
//
// What is given for Chinese also counts for languages without an entry. It is applied once, when the object appears.
#pragma once
#include "engine/binding/map.h"
#include "engine/math.h"
#include "engine/scene_object.h"

namespace dance {

class UIGrid;
class UILabel;

/// The last one counts them.
ENUM(LanguageType, Chinese, English, Vietnam, ChineseVesk, Max);

class UILanguageExpand : public Component {
  CLASS(UILanguageExpand, Component)
 public:
  /// How a label writes.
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

  // Scene files hold the lists, side by side; what counts while the game runs are the maps made of them.
  Shared<Map> LabelParamDic = make<Map>(), PosParamDic = make<Map>(), RotParamDic = make<Map>(), ScaleParamDic = make<Map>(),
              GridParamDic = make<Map>();
  std::vector<Shared<LabelParam>> LabelParamsValue;
  std::vector<Vector3> PosParamsValue, RotParamsValue, ScaleParamsValue;  // Euler angles
  std::vector<Shared<GridParam>> GridParamsValue;
  Languages LabelLanguageKey, PosLanguageKey, RotLanguageKey, ScaleLanguageKey, GridLanguageKey;

  inline static bool isSetLanguageType = false;  // this class has settled the language of the process

  /// Makes the maps anew.
  void GetParamDic();
  void SetSelectLanguageParam(LanguageType language);
  /// Takes over how the object stands now. `needOverlay` also replaces what there is for the language.
  void ApplySelectLanguageParam(LanguageType language, bool needOverlay);
  void SaveParamDic();
  /// The language's own; null when there is none.
  LabelParam* labelParam(LanguageType language) const;

  void Awake() override;
  void Start() override { HOTFIX(Start); }

 private:
  void SetLabel(LanguageType language);
  void SetGrid(LanguageType language);
  /// Calls with map, keys and values of each kind.
  template <class Visit>
  void eachKind(const Visit& visit);
};

/// Shows or hides its object by the language. The first control for the language counts, and a flag that is set hides:
///
///   {"class": "UILanguageHideExpand", "HideParams": [true],
///    "HideParamControls": [{"class": "UILanguageExpand.ParamControl", "Language": "English", "ParamIndex": 0}]}
class UILanguageHideExpand : public Component {
  CLASS(UILanguageHideExpand, Component)
 public:
  using Controls = std::vector<Shared<UILanguageExpand::ParamControl>>;

  UILanguageHideExpand() { HOTFIX_NEW(); }

  bool IsInitHide = false;  // whatever the language
  std::vector<bool> HideParams;
  Controls HideParamControls;

  inline static bool isSetLanguageType = false;

  void SetIsInitHide(bool value);
  void SetHideParams(std::vector<bool> value);
  void SetHideParamControls(Controls value);

  void Awake() override;
};

}  // namespace dance
