// The editor for note paths, in a scene of its own. Its buttons call the public methods by name. In the scene file:
//
//   {"class": "MusicNoteEditorSpace.MusicNoteEditor", "beatToggles": ["@/Tool/Beats/1:CheckBox", ...],
//     "typeToggleCopy": "@/Tool/Types/Copy:CheckBox", "drawParent": "@/Tool/Drawing:Transform", ...}
//
// Copies of a toggle are placed beside it, where a UIGrid can put them in order.
#pragma once
#include "stage/notes/vos_curves.h"
#include "tools/paths/path_tree.h"
#include "ui/input/ui_input.h"
#include "widgets/controls/check_box.h"

namespace dance {

class ExportDynInputData;

/// Receives the changes of the toggle on its object, and passes them on with the toggle's number.
class ToggleEventCustom : public Component {
  CLASS(ToggleEventCustom, Component)
 public:
  ToggleEventCustom() { HOTFIX_NEW(); }
  int index = 0;
  Callback<void(int index, bool selected)> onChange;
  void OnChangeValue(bool selected);
};

class MusicNoteEditor : public Component {
  CLASS(MusicNoteEditor, Component)
 public:
  /// One of them is on at a time.
  using Toggles = std::vector<Handle<CheckBox>>;

  MusicNoteEditor() { HOTFIX_NEW(); }

  Handle<VOSModelAnimationCurve> vosModelAnimationCurve;
  Handle<Transform> drawParent;
  Handle<SceneObject> drawDotCopy, drawLineCopy;  // templates for the end of a line, and for a line of length 1
  Toggles beatToggles;
  Handle<CheckBox> area1, area2;
  Handle<UIInput> inputField;  // the height of the next point
  Handle<CheckBox> typeToggleCopy, pathToggleCopy;

  /// Returns the name of the file that holds the note paths.
  static std::string file();
  void ReadXml();
  void CreataBeat(RootNode* rootNode, std::vector<Shared<XmlElement>> children);
  void WriteXml();
  void Save();
  void Reset();
  void AddType();
  void DeleteType();
  void AddPoint();
  void DeletePoint();
  void SavePath();
  void DeletePath();
  void Export();
  void DeleteNodeExport();
  void OneKeyExport();
  void TestExport2048();
  void WriteXmlTest();

  void Start() override;

 private:
  using Choice = void (MusicNoteEditor::*)(int index, bool selected);

  void Init();
  void InitData();
  void InitBeatToggle();
  /// With `isRefresh`, the last toggle of the list is turned on, otherwise the first.
  void InitTypeToggle(bool isRefresh);
  void InitPathToggle(bool isRefresh);
  void OnValueChangeBeat(int index, bool selected);
  void OnValueChangeType(int index, bool selected);
  void OnValueChangePath(int index, bool selected);
  int GetTypeSelectedIndex();
  int GetPathSelectedIndex();
  /// Draws the path under construction when `forcePathNode` is null.
  void DrawPath(PathNode* forcePathNode);
  void CreateLine(SceneObject* path, Vector2 start, Vector2 end, int lineIndex);

  void run(void (ExportDynInputData::*pass)());
  void selectBeat(Shared<BeatNode> beat);
  void showToggles(Toggles& toggles, CheckBox& copy, const char* caption, std::size_t count, Choice choice, bool isRefresh);
  void listen(Toggles& toggles, int index, Choice choice = nullptr);

  Shared<DynInputDataArrayNode> dynInputDataArrayNode;
  Shared<BeatNode> currentBeatNode;
  Shared<TypeNode> currentTypeNode;
  Shared<PathNode> currentPathNode;
  Shared<PathNode> CurrAddpathNode;  // under construction, not yet in the tree
  Toggles typeToggles, pathToggles;  // every toggle made so far; those that the list doesn't need are hidden
  Toggles areas_;
};

}  // namespace dance
