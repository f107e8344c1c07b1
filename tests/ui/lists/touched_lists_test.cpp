// From the finger to the script, on a screen as a designer makes it: a long list of songs, and pages beside it.
#include "engine/scene_file.h"
#include "touched_screen.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Songs sits at x -80 with a clip 120 wide and 160 high. Its rows hang from y 60, and a cell
// height of -40 puts each next row lower, so row i lies at 60 - 40 * i plus the height of Songs.
// Rows are 30 high, which leaves gaps of 10 between them. The taps below are computed from these
// numbers, so change them together.
constexpr std::string_view screen = R"({"objects": [
  {"name": "Songs", "position": [-80, 0, 0], "components": [
    {"class": "Panel", "clipping": "HardClip", "clipRange": [0, 0, 120, 160]},
    {"class": "UIDraggablePanel", "scale": [0, 1, 0]},
    {"class": "MonoToScriptNoParamEvent"}], "children": [
    {"name": "Rows", "position": [0, 60, 0], "components": [
      {"class": "UIDyGrid", "objClone": "@/Songs/Row", "objPanel": "@/Songs", "objBoxCollier": "@/Songs/Rows/Ground",
       "arrangement": "Vertical", "widthCell": 120, "heightCell": -40, "maxItemSize": 100}], "children": [
      {"name": "Ground", "position": [0, 0, 5], "components": [
        {"class": "Sprite"}, {"class": "BoxCollider", "size": [1, 1, 0]}, {"class": "DragContents"}]}]},
    {"name": "Row", "components": [
      {"class": "BoxCollider", "size": [110, 30, 0]}, {"class": "DragContents"},
      {"class": "UIButtonMessage", "target": "@/Songs", "functionName": "WidgetCallOneParam",
       "NoSendClickAfterDrag": true}]}]},
  {"name": "Right", "position": [80, 0, 0], "children": [{"name": "Pages", "components": [
    {"class": "Panel", "clipping": "HardClip", "clipRange": [0, 0, 100, 100]},
    {"class": "UIDraggablePanel", "scale": [1, 0, 0]}], "children": [
    {"name": "Items", "components": [{"class": "UIGrid", "cellWidth": 100}, {"class": "UICenterOnChild"}], "children": [
      {"name": "0", "scale": [100, 100, 1], "components": [
        {"class": "Sprite"}, {"class": "BoxCollider", "size": [1, 1, 0]}, {"class": "DragContents"}]},
      {"name": "1", "scale": [100, 100, 1], "components": [
        {"class": "Sprite"}, {"class": "BoxCollider", "size": [1, 1, 0]}, {"class": "DragContents"}]},
      {"name": "2", "scale": [100, 100, 1], "components": [
        {"class": "Sprite"}, {"class": "BoxCollider", "size": [1, 1, 0]}, {"class": "DragContents"}]}]}]}]},
  {"name": "Dots", "position": [80, -70, 0], "components": [
    {"class": "UIDotScrollBar", "mBG": "@/Dots/Dot:Sprite", "mFG": "@/Dots/Marker:Sprite", "mSize": 3}], "children": [
    {"name": "Dot", "components": [{"class": "Sprite"}]}, {"name": "Marker", "components": [{"class": "Sprite"}]}]}]})";

// MonoToScriptNoParamEvent has to be defined before start calls Init, and its handler carries the
// name that the button's functionName asks for. The drag listeners skip a word that was the last
// one heard, so a drag over many frames says it once. The grid listener names each row after its
// song, which is how a tap can tell the song. The page listener moves the dots and leaves the page
// in the global turned for the test.
constexpr const char* script = R"(
  function MonoToScriptNoParamEvent()
    return {WidgetCallOneParam = function(_, row) say('song' .. row.name) end}
  end
  function start(songs, pages, dots)
    local list = songs:GetComponent(Host.UIDraggablePanel)
    list.onPanelPress = function(pressed) say(pressed and 'press' or 'release') end
    for name, word in pairs{onDragging = 'drag', onDragFinished = 'end', onHitBorder = 'border', onSpringFinished = 'rest'} do
      list[name] = function() if heard[#heard] ~= word then say(word) end end  -- once for many
    end
    songs:GetComponent(Host.MonoToScriptNoParamEvent):Init()
    local grid = songs.transform:Find('Rows').sceneObject:GetComponent(Host.UIDyGrid)
    grid.onUpdateData = function(song, row) grid.m_lstItems[row].name = song end
    grid.reset = true
    pages.transform:Find('Items').sceneObject:GetComponent(Host.UICenterOnChild).onMoveFinished = function(page)
      dots:GetComponent(Host.UIDotScrollBar).scrollValue = page
      turned = page
    end
  end)";

struct TouchedLists : TouchedScreen {
  // The script runs before the scene is built because start needs its functions, and the scene
  // comes before the globals because they are looked up by name. Three frames let the lists fill,
  // and what was said meanwhile is thrown away so that each test starts from silence.
  void SetUp() override {
    startScriptSide();
    TouchedScreen::SetUp();
    EXPECT_EQ(lua(script), "");
    ASSERT_TRUE(buildScene("songs.json", screen, {}));
    for (const char* name : {"Songs", "Pages", "Dots"}) setGlobal(name, SceneObject::find(name));
    EXPECT_EQ(lua("start(Songs, Pages, Dots)"), "");
    frames(3);
    ScriptSide::take();
  }
  void TearDown() override {
    TouchedScreen::TearDown();
    vm::close();
  }
  static void frames(int count) {
    while (count--) Engine::runFrame(0.016);
  }
  // For Songs, which stands at x -80, the sum is just its height. A sideways slip would show up in
  // it too, so one number checks that the list moves along its own axis alone.
  static float place(const char* name) {
    const Vector3 at = SceneObject::find(name)->get_transform()->get_localPosition();
    return at.x + 80 + at.y;
  }
};

TEST_F(TouchedLists, FromTheFingerToTheScript) {
  at(&Input::press, 1, -80, -20);
  frames(1);
  EXPECT_EQ(ScriptSide::take(), "press");
  // Meanwhile a second finger turns a page.
  at(&Input::press, 2, 100, 0);
  // Finger 1 climbs 16 units a frame, 96 in all, and ends at 76. Finger 2 goes 48 to the left in
  // the same frames, so both lists are dragged at once and must not mix up their fingers.
  for (int i = 1; i <= 6; ++i) {
    at(&Input::move, 1, -80, -20 + 16 * float(i));
    at(&Input::move, 2, 100 - 8 * float(i), 0);
    frames(1);
  }
  EXPECT_EQ(ScriptSide::take(), "drag");
  EXPECT_NEAR(place("Songs"), 96, 1e-3) << "just as far as its finger";
  at(&Input::release, 1, -80, 76);
  frames(1);
  EXPECT_EQ(ScriptSide::take(), "release end");
  at(&Input::release, 2, 52, 0);
  // At 0.016 s a frame this is 4.8 s, time enough for the list to glide out and for the page to
  // settle.
  frames(300);
  EXPECT_EQ(ScriptSide::take(), "rest") << "it has glided on";
  EXPECT_GT(place("Songs"), 150);
  EXPECT_EQ(lua("return turned, Dots:GetComponent(Host.UIDotScrollBar).scrollValue, "
                "Dots.transform:Find('Marker').localPosition.x"),
            "1 1 0.0");

  // A tap reaches the song that is visible there.
  const int song = int(std::lround((place("Songs") + 60) / 40));
  const float y = 60 - 40 * float(song) + place("Songs");
  at(&Input::press, 1, -80, y);
  frames(2);
  at(&Input::release, 1, -80, y);
  frames(2);
  EXPECT_EQ(ScriptSide::take(), "press release end song" + std::to_string(song));

  // Drags the list back beyond its beginning.
  while (place("Songs") > -50) {
    at(&Input::press, 1, -80, 70);
    frames(1);
    for (int i = 1; i <= 3; ++i) {
      at(&Input::move, 1, -80, 70 - 40 * float(i));
      frames(1);
    }
    at(&Input::release, 1, -80, -50);
    frames(1);
  }
  // Drops the words of the strokes themselves, so that only the way back after letting go is
  // judged.
  ScriptSide::take();
  frames(300);
  EXPECT_EQ(ScriptSide::take(), "border rest");
  EXPECT_NEAR(place("Songs"), 0, 1e-3);
}

}  // namespace
}  // namespace dance
