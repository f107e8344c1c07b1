// Data that screen templates carry for their scripts and for the authoring tools. UIDesignControl also tells its script to
// fade the screen in or out.
#include "luahost/script_class.h"

namespace dance {

ENUM(EDesignTarget, Self, RootUI);

/// What a screen fades in or out, and when.
class UIDesignParam : public Record {
  CLASS(UIDesignParam, Record)
 public:
  UIDesignParam() { HOTFIX_NEW(); }
  EDesignTarget Target = EDesignTarget::Self;
  std::string Name;
  int TweenGroupId = 0;
  bool InitedData = false;
  float InitDelayTime = 0;
};
// The fields are listed by hand, so a new one in the class needs an entry here too.
MEMBERS(UIDesignParam) {
  return {FIELD(Target), FIELD(Name), FIELD(TweenGroupId), FIELD(InitedData), FIELD(InitDelayTime), CONSTRUCTOR()};
}
// There is no C++ class behind this one. Its fields are given by name with a default value, which
// also shows their type: a bool that is off, an empty list of UIDesignParam records and an empty
// list of strings. Of the two handlers, only OnFadeInMessage is declared with an argument, a
// float.
static const ScriptClass designControl{
    .name = "UIDesignControl",
    .fields = {{"RunFadeInWhenCreate", false},
               {"DesignParams", std::vector<Shared<UIDesignParam>>()},
               {"CallFuns", std::vector<std::string>()}},
    .handlers = {hidden("OnFadeInMessage").takes(Arg::Float), hidden("OnFadeOutMessage")}};

/// A component of a screen that becomes a variable of its script class.
class UIExportData : public Record {
  CLASS(UIExportData, Record)
 public:
  UIExportData() { HOTFIX_NEW(); }
  // Empty until it is set, so check it before use.
  Handle<Component> UIComponent;
  std::string VariableName;
};
MEMBERS(UIExportData) { return {FIELD(UIComponent), FIELD(VariableName), CONSTRUCTOR()}; }

// A pair of names. UIUsingClass keeps a list of them.
class UIClassVariableName : public Record {
  CLASS(UIClassVariableName, Record)
 public:
  UIClassVariableName() { HOTFIX_NEW(); }
  std::string ClassVariableName, UIVariableName;
};
MEMBERS(UIClassVariableName) { return {FIELD(ClassVariableName), FIELD(UIVariableName), CONSTRUCTOR()}; }

// Refers to an existing class by its name only, and holds the pairs of variable names that go with
// it.
class UIUsingClass : public Record {
  CLASS(UIUsingClass, Record)
 public:
  UIUsingClass() { HOTFIX_NEW(); }
  std::string ExistsClassName, VariableName;
  bool CreateList = false;
  std::vector<Shared<UIClassVariableName>> ClassVariableNames;
};
MEMBERS(UIUsingClass) {
  return {FIELD(ExistsClassName), FIELD(VariableName), FIELD(CreateList), FIELD(ClassVariableNames), CONSTRUCTOR()};
}

// Gathers the class names for a screen and two lists of the records above. It overrides no event
// of a component, so it does nothing by itself while the screen runs.
class UIProgramData : public Component {
  CLASS(UIProgramData, Component)
 public:
  UIProgramData() { HOTFIX_NEW(); }
  std::string CreateClassName, ParentClassName, InheritClassName, IconVariableName;
  bool VirtualClass = false, bNotExport = false;
  // These entries point to real components through handles, while those in UsingClass hold just
  // names and a flag.
  std::vector<Shared<UIExportData>> ExportData;
  std::vector<Shared<UIUsingClass>> UsingClass;
};
MEMBERS(UIProgramData) {
  return {FIELD(CreateClassName), FIELD(ParentClassName), FIELD(InheritClassName), FIELD(IconVariableName), FIELD(VirtualClass),
          FIELD(bNotExport),      FIELD(ExportData),      FIELD(UsingClass),       HOST_CONSTRUCTOR};
}

// Plain data as well: a class name and a flag, without behaviour of its own.
class UIExportScript : public Component {
  CLASS(UIExportScript, Component)
 public:
  UIExportScript() { HOTFIX_NEW(); }
  std::string ClassName;
  bool ExportFindObject = false;
};
MEMBERS(UIExportScript) { return {DESIGNED_FIELD(ClassName), DESIGNED_FIELD(ExportFindObject), HOST_CONSTRUCTOR}; }

}  // namespace dance
