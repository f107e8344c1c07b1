/*
 * Keeps a tree of note paths in memory for an author to edit with toggles and buttons. Reset reads
 * the tree from its file, and Init selects the first beat, type and path and builds the toggles. A
 * toggle's event goes through ToggleEventCustom to an OnValueChange method, which moves the
 * selection and rebuilds the lists below it. New points collect in CurrAddpathNode, outside the
 * tree, until SavePath hands them to the selected type. WriteXml stores the tree, while exports
 * use the one in memory.
 */
#include "tools/paths/music_note_editor.h"

#include <filesystem>

#include "engine/guard_call.h"
#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "foundation/text/number_text.h"
#include "foundation/text/parse.h"
#include "foundation/text/text_file.h"
#include "tools/authored_file.h"
#include "tools/export/export_dyn_input_data.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/tools/widget_tools.h"

namespace dance {

namespace {

template <class Node>
Shared<Node> nodeAt(const std::vector<Shared<Node>>& nodes, int index) {
  return index >= 0 && std::size_t(index) < nodes.size() ? nodes[std::size_t(index)] : nullptr;
}
// The index comes from chosen, which gives -1 when no toggle is on. An index outside the list
// removes nothing.
template <class Node>
void removeAt(std::vector<Shared<Node>>& nodes, int index) {
  if (index >= 0 && std::size_t(index) < nodes.size()) nodes.erase(nodes.begin() + index);
}

template <class Node>
Shared<Node> named(const char* name) {
  const auto node = make<Node>();
  node->name = name;
  return node;
}

// Turns on one toggle, and the others off. A click on the toggle that is on doesn't turn it off.
void turnOn(const MusicNoteEditor::Toggles& toggles, int index) {
  for (int i = 0; i < int(toggles.size()); ++i) {
    toggles[std::size_t(i)]->turnsByClick = i != index;
    // The OnValueChange methods ignore events with `selected` false, so switching a toggle off
    // never moves the selection.
    if (i != index) toggles[std::size_t(i)]->set_isChecked(false);
  }
  toggles.at(std::size_t(index))->set_isChecked(true);
}
// Hidden toggles are passed over, since one left from a longer list may still be checked. Gives -1
// when none is on.
int chosen(const MusicNoteEditor::Toggles& toggles) {
  const auto it =
      std::ranges::find_if(toggles, [](auto& each) { return each->owner().get_activeSelf() && each->get_isChecked(); });
  return it == toggles.end() ? -1 : int(it - toggles.begin());
}

/// Lays out the toggles, and scrolls to the first one, or with `last` to the last.
void layOut(UIGrid& grid, bool last) {
  grid.Reposition();
  auto* panel = grid.get_CachedDragPanel();
  if (!panel) return;
  panel->ReCalculatedBound();
  panel->RestrictWithoutBoundsV(true, !last || !panel->get_shouldMoveVertically());
}

SceneObject& childOf(SceneObject& parent, const std::string& name) {
  auto& child = *WidgetTools::AddChild(&parent);
  child.set_name(name);
  return child;
}
SceneObject& copyIn(SceneObject& parent, const std::string& name, SceneObject& original, Vector3 place) {
  auto& copy = *WidgetTools::AddCloneChild(&parent, &original, true);
  copy.set_name(name);
  copy.get_transform()->set_localPosition(place);
  copy.SetActive(true);
  return copy;
}

}  // namespace

void ToggleEventCustom::OnChangeValue(bool selected) {
  HOTFIX(OnChangeValue, selected);
  if (onChange) onChange(index, selected);
}

// ---- the file

std::string MusicNoteEditor::file() {
  return systemFacts.dataPath + "/ResData/ResTxtData/DynamicMusicDataConfig_TxtPKG.txt";
}

// The tree is replaced only after readPaths has returned. A file that can't be read or parsed
// leaves the current tree in place, and Reset relies on that.
void MusicNoteEditor::ReadXml() {
  HOTFIX(ReadXml);
  guardCall([&] {
    const std::string document = readText(file());
    guardCall([&] {
      dynInputDataArrayNode = readPaths(document, [&](RootNode& root, auto& elements) { CreataBeat(&root, elements); });
    }, file());
  });
}
void MusicNoteEditor::CreataBeat(RootNode* rootNode, std::vector<Shared<XmlElement>> children) {
  HOTFIX(CreataBeat, rootNode, children);
  readBeats(present(rootNode), children);
}

void MusicNoteEditor::WriteXml() {
  HOTFIX(WriteXml);
  guardCall([&] {
    // The whole text is built and checked before storeFile is called, so a node name that XML
    // can't hold throws while the file is untouched.
    storeFile(file(), asBytes(pathDocument(*dynInputDataArrayNode)));
    // If type 1 of three is empty, type 2 is read back from the file as type 1, and a chart that
    // refers to type 2 no longer finds it there.
    for (auto& beat : dynInputDataArrayNode->rootNode->beats)
      for (std::size_t i = 0; i < beat->types.size(); ++i)
        if (beat->types[i]->paths.empty())
          engine_log::warning("Type " + std::to_string(i) + " of " + beat->name +
                              " has no paths and is left out: later ones move up");
    engine_log::info(file() + " is saved");
  }, "The note paths");
}
void MusicNoteEditor::Save() { HOTFIX(Save); WriteXml(); }

void MusicNoteEditor::WriteXmlTest() {
  HOTFIX(WriteXmlTest);
  const std::string test = authoredFile("C:\\xml\\test.xml");
  guardCall([&] {
    std::filesystem::create_directories(std::filesystem::path(test).parent_path());
    replaceFile(test, asBytes("<Contacts>\n  <Contact id=\"01\">\n    <Name>Mira Lindholm</Name>\n"
                              "    <Gender>female</Gender>\n  </Contact>\n</Contacts>\n"));
  }, test);
}

// ---- what is selected

void MusicNoteEditor::Start() { HOTFIX(Start); Reset(); }

void MusicNoteEditor::Reset() {
  HOTFIX(Reset);
  // Holding the old tree keeps its address from being used again, so the comparison below can't
  // mistake a new tree for it.
  const auto before = dynInputDataArrayNode;
  ReadXml();
  if (dynInputDataArrayNode != before) Init();  // otherwise the file is unreadable, and the author keeps the current paths
}

// The selection has to come first, because the type and path lists are built from it. Passing
// false turns on the first toggle of each list, which matches the nodes that InitData selects.
void MusicNoteEditor::Init() {
  HOTFIX(Init);
  InitData();
  InitBeatToggle();
  InitTypeToggle(false);
  InitPathToggle(false);
}

// Moves all three levels together, so that type and path belong to the beat. A level without nodes
// leaves null there and below.
void MusicNoteEditor::selectBeat(Shared<BeatNode> beat) {
  currentBeatNode = beat;
  currentTypeNode = beat ? nodeAt(beat->types, 0) : nullptr;
  currentPathNode = currentTypeNode ? nodeAt(currentTypeNode->paths, 0) : nullptr;
}

void MusicNoteEditor::InitData() {
  HOTFIX(InitData);
  selectBeat(nodeAt(dynInputDataArrayNode->rootNode->beats, 0));
}

// May be called again for the same toggle: the component is reused and its callback replaced, so a
// change isn't handled twice. The callback refers to `toggles` itself, which therefore has to be a
// member of the editor and not a local list.
void MusicNoteEditor::listen(Toggles& toggles, int index, Choice choice) {
  auto& toggle = *toggles.at(std::size_t(index));
  auto* event = toggle.owner().component<ToggleEventCustom>();
  if (!event) event = &toggle.owner().add<ToggleEventCustom>();
  event->index = index;
  event->onChange = [editor = Handle<MusicNoteEditor>(this), &toggles, choice](int i, bool selected) {
    if (!editor) return;  // `toggles` belongs to the editor, so it is gone as well
    if (selected) turnOn(toggles, i);
    if (choice) (*editor.*choice)(i, selected);
  };
  toggle.eventReceiver = nullptr;
  toggle.functionName = "OnChangeValue";
}

void MusicNoteEditor::InitBeatToggle() {
  HOTFIX(InitBeatToggle);
  // The callbacks need a list that lives as long as the editor. No handler is given, as AddPoint
  // reads area1 itself.
  areas_ = {area1, area2};
  for (const int i : {0, 1}) listen(areas_, i);
  for (int i = 0; i < int(beatToggles.size()); ++i) listen(beatToggles, i, &MusicNoteEditor::OnValueChangeBeat);
  if (!beatToggles.empty()) turnOn(beatToggles, 0);
}

// Shows the toggles of earlier lists again, and clones `copy` only when they run out. With two
// toggles and four types, two are reused and two are added, numbered 0 to 3. The caller hides the
// old ones first, or a shorter list would leave some in view.
void MusicNoteEditor::showToggles(Toggles& toggles, CheckBox& copy, const char* caption, std::size_t count, Choice choice,
                                  bool isRefresh) {
  auto* place = copy.owner().parent();
  for (std::size_t i = 0; i < count; ++i) {
    if (i == toggles.size()) toggles.push_back(WidgetTools::AddChild(place, &copy.owner())->component<CheckBox>());
    auto& object = toggles.at(i)->owner();
    object.SetActive(true);
    for (auto* label : object.componentsBelow<UILabel>()) label->set_text(toUtf16(caption + std::to_string(i)));
    listen(toggles, int(i), choice);
    if (isRefresh && i + 1 == count) turnOn(toggles, int(i));
  }
  // When the list is empty, this may turn on a hidden toggle. Its event finds no node and changes
  // nothing, and chosen passes over it.
  if (!isRefresh && !toggles.empty()) turnOn(toggles, 0);
  if (auto* grid = place ? place->component<UIGrid>() : nullptr) layOut(*grid, isRefresh);
}

void MusicNoteEditor::InitTypeToggle(bool isRefresh) {
  HOTFIX(InitTypeToggle, isRefresh);
  for (auto& toggle : Toggles(typeToggles)) toggle->owner().SetActive(false);
  if (!currentBeatNode) return;
  const auto count = currentBeatNode->types.size();
  showToggles(typeToggles, *typeToggleCopy, "类型", count, &MusicNoteEditor::OnValueChangeType, isRefresh);
}
void MusicNoteEditor::InitPathToggle(bool isRefresh) {
  HOTFIX(InitPathToggle, isRefresh);
  for (auto& toggle : Toggles(pathToggles)) toggle->owner().SetActive(false);
  if (!currentTypeNode) return;
  const auto count = currentTypeNode->paths.size();
  showToggles(pathToggles, *pathToggleCopy, "路径", count, &MusicNoteEditor::OnValueChangePath, isRefresh);
  DrawPath(currentPathNode.get());
}

// Keeps the selection when a toggle goes off or has no beat in the tree. The types are listed
// before the paths, which depend on the chosen type.
void MusicNoteEditor::OnValueChangeBeat(int index, bool selected) {
  HOTFIX(OnValueChangeBeat, index, selected);
  const auto beat = selected ? nodeAt(dynInputDataArrayNode->rootNode->beats, index) : nullptr;
  if (!beat) return;
  selectBeat(beat);
  InitTypeToggle(false);
  InitPathToggle(false);
}
void MusicNoteEditor::OnValueChangeType(int index, bool selected) {
  HOTFIX(OnValueChangeType, index, selected);
  const auto type = selected && currentBeatNode ? nodeAt(currentBeatNode->types, index) : nullptr;
  if (!type) return;
  currentTypeNode = type;
  if (!type->paths.empty()) currentPathNode = type->paths.front();
  InitPathToggle(false);
}
void MusicNoteEditor::OnValueChangePath(int index, bool selected) {
  HOTFIX(OnValueChangePath, index, selected);
  const auto path = selected && currentTypeNode ? nodeAt(currentTypeNode->paths, index) : nullptr;
  if (!path) return;
  currentPathNode = path;
  DrawPath(path.get());
}

int MusicNoteEditor::GetTypeSelectedIndex() { HOTFIX(GetTypeSelectedIndex); return chosen(typeToggles); }
int MusicNoteEditor::GetPathSelectedIndex() { HOTFIX(GetPathSelectedIndex); return chosen(pathToggles); }

// ---- what the buttons do

void MusicNoteEditor::AddType() {
  HOTFIX(AddType);
  engine_log::info("addtype");
  if (!currentBeatNode) return;
  // The type is empty until SavePath gives it a path, and until then WriteXml leaves it out.
  const auto type = named<TypeNode>("Type");
  currentBeatNode->types.push_back(type);
  InitTypeToggle(true);
  currentTypeNode = type;
}

void MusicNoteEditor::DeleteType() {
  HOTFIX(DeleteType);
  const auto beat = currentBeatNode;  // scripts that replace GetTypeSelectedIndex may clear it
  if (!beat) return;
  removeAt(beat->types, GetTypeSelectedIndex());
  selectBeat(beat);  // selects no type when none are left: a path saved in a deleted one would be lost
  InitTypeToggle(false);
  InitPathToggle(false);
  DrawPath(nullptr);
}

// The first point starts a new path, and later ones go on its end. Text that isn't a whole number
// adds nothing and stays in the field.
void MusicNoteEditor::AddPoint() {
  HOTFIX(AddPoint);
  const auto height = parseInteger<int>(toUtf8(inputField->get_text()));
  if (!height) return;
  const auto point = named<PointNode>("Point");
  point->x = area1->get_isChecked() ? 1 : 2;
  point->y = *height;
  if (!CurrAddpathNode) CurrAddpathNode = named<PathNode>("Path");
  CurrAddpathNode->points.push_back(point);
  inputField->set_text(u"");
  DrawPath(CurrAddpathNode.get());
}

void MusicNoteEditor::DeletePoint() {
  HOTFIX(DeletePoint);
  if (!currentTypeNode || !CurrAddpathNode) return;
  if (!CurrAddpathNode->points.empty()) CurrAddpathNode->points.pop_back();
  DrawPath(CurrAddpathNode.get());
}

void MusicNoteEditor::SavePath() {
  HOTFIX(SavePath);
  if (!currentTypeNode || !CurrAddpathNode) return;
  // The exchange clears CurrAddpathNode, so the next AddPoint starts a new path instead of
  // changing the saved one. The saved path is now the last, hence the true below.
  currentPathNode = currentTypeNode->paths.emplace_back(std::exchange(CurrAddpathNode, nullptr));
  InitPathToggle(true);
}

void MusicNoteEditor::DeletePath() {
  HOTFIX(DeletePath);
  const auto type = currentTypeNode;  // as in DeleteType
  if (!type) return;
  auto& paths = type->paths;
  removeAt(paths, GetPathSelectedIndex());
  // Has to be the last path, because InitPathToggle(true) turns on the last toggle. After path 1
  // of three is deleted, the old path 2 is selected, now at place 1.
  currentPathNode = paths.empty() ? nullptr : paths.back();
  InitPathToggle(true);
}

// The exporter gets the tree in memory and not the file, so changes count even before they are
// saved.
void MusicNoteEditor::run(void (ExportDynInputData::*pass)()) {
  if (!dynInputDataArrayNode) return engine_log::error("There are no note paths to export with");
  ((*make<ExportDynInputData>(dynInputDataArrayNode, vosModelAnimationCurve)).*pass)();
}
void MusicNoteEditor::Export() { HOTFIX(Export); run(&ExportDynInputData::BatchExport); }
void MusicNoteEditor::DeleteNodeExport() { HOTFIX(DeleteNodeExport); run(&ExportDynInputData::BatchDeleteExport); }
void MusicNoteEditor::OneKeyExport() { HOTFIX(OneKeyExport); run(&ExportDynInputData::OneKeyBatchExport); }
void MusicNoteEditor::TestExport2048() { HOTFIX(TestExport2048); run(&ExportDynInputData::TestDeleteMusicalNote); }

// ---- the drawing

void MusicNoteEditor::DrawPath(PathNode* forcePathNode) {
  HOTFIX(DrawPath, forcePathNode);
  const Shared<PathNode> path = forcePathNode ? forcePathNode : CurrAddpathNode.get();
  if (!path) return;
  auto& parent = drawParent->owner();
  // The old drawing has to go before the new one is made, as both have the same name and are
  // looked up by it.
  if (auto* old = parent.child("Path")) SceneObject::destroyAtOnce(old);
  auto& drawing = childOf(parent, "Path");
  Vector2 from;
  for (int i = 0; i < int(path->points.size()); ++i) {
    const auto& point = *path->points[std::size_t(i)];
    // Area 1 is at x = 0 and area 2 at x = 100. A height of 50 gives 0.5 * 500 = 250; without the
    // cast, the whole-number division would give 0.
    const Vector2 to{100 * float(point.x) - 100, float(point.y) / 100 * 500};
    CreateLine(&drawing, from, to, i);
    from = to;
  }
}

void MusicNoteEditor::CreateLine(SceneObject* path, Vector2 start, Vector2 end, int lineIndex) {
  HOTFIX(CreateLine, path, start, end, lineIndex);
  const float depth = 5 * float(lineIndex);
  auto& line = childOf(present(path), "line" + std::to_string(lineIndex));
  childOf(line, "dot0").get_transform()->set_localPosition({start.x, start.y, depth + 2});
  copyIn(line, "dot1", *drawDotCopy, {end.x, end.y, depth + 2});
  auto& connect = *copyIn(line, "connect", *drawLineCopy, {start.x, start.y, depth}).get_transform();
  const glm::vec2 way = glm::vec2(end) - glm::vec2(start);
  // From (0, 250) to (100, 350), the way is (100, 100), so the angle is 45 degrees and the length
  // about 141.4. The template is 1 long, so its x scale is the length. It is placed and turned at
  // the start, so it has to extend from its origin along x.
  const float length = glm::length(way), angle = glm::degrees(std::atan2(way.y, way.x));
  connect.set_localEulerAngles({0, 0, angle});
  connect.set_localScale({length, drawLineCopy->get_transform()->get_localScale().y, 1});
  engine_log::info(Number(angle).toText());
  engine_log::info("angle---length");
  engine_log::info(Number(length).toText());
}

MEMBERS_AS(ToggleEventCustom, "MusicNoteEditorSpace.ToggleEventCustom") {
  return {FIELD(index), FIELD(onChange), METHOD(OnChangeValue), HOST_CONSTRUCTOR};
}
// Scenes and buttons refer to these members by name, so renaming one breaks the scenes that use
// it.
MEMBERS_AS(MusicNoteEditor, "MusicNoteEditorSpace.MusicNoteEditor") {
  return {FIELD(vosModelAnimationCurve), FIELD(drawParent), FIELD(drawDotCopy), FIELD(drawLineCopy), FIELD(beatToggles),
          FIELD(area1), FIELD(area2), FIELD(inputField), FIELD(typeToggleCopy), FIELD(pathToggleCopy), METHOD(ReadXml),
          METHOD(CreataBeat), METHOD(WriteXml), METHOD(Save), METHOD(Reset), METHOD(AddType), METHOD(DeleteType),
          METHOD(AddPoint), METHOD(DeletePoint), METHOD(SavePath), METHOD(DeletePath), METHOD(Export),
          METHOD(DeleteNodeExport), METHOD(OneKeyExport), METHOD(TestExport2048), METHOD(WriteXmlTest), HIDDEN(Start),
          HIDDEN(Init), HIDDEN(InitData), HIDDEN(InitBeatToggle), HIDDEN(InitTypeToggle), HIDDEN(InitPathToggle),
          HIDDEN(OnValueChangeBeat), HIDDEN(OnValueChangeType), HIDDEN(OnValueChangePath), HIDDEN(GetTypeSelectedIndex),
          HIDDEN(GetPathSelectedIndex), HIDDEN(DrawPath), HIDDEN(CreateLine), HIDDEN_FIELD(dynInputDataArrayNode),
          HIDDEN_FIELD(currentBeatNode), HIDDEN_FIELD(currentTypeNode), HIDDEN_FIELD(currentPathNode),
          HIDDEN_FIELD(CurrAddpathNode), HIDDEN_FIELD(typeToggles), HIDDEN_FIELD(pathToggles), HOST_CONSTRUCTOR};
}

}  // namespace dance
