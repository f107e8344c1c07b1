// Objects that are kept in a row, and in a column that scrolls.
#include "engine/clock.h"
#include "engine/drawing/input.h"
#include "heard_log.h"
#include "ui/layout/place/children.h"
#include "widgets/events/event_camera.h"
#include "widgets/events/script_finger.h"

namespace dance {
namespace {

// Checks a row that packs its widgets side by side, and a column of items that scrolls under a
// finger and settles on whole items. The tests build the objects in Lua, let time pass with wait
// and compare local positions. Fingers reach the column through the EventCamera that the set-up
// adds to the small screen's camera, and both the clock and the input are global, so each test
// starts with a new clock and leaves no finger behind.
struct Rows : Children {
  void SetUp() override {
    gameClock = {};
    Children::SetUp();
    present(SceneObject::find("Camera")).add<EventCamera>();
  }
  void TearDown() override {
    // The scrolling test never lifts its second finger, which would still be down in the next
    // test.
    input = {};
    Children::TearDown();
  }
};

// With Left and Left, the first widget is 40 wide and followed by a gap of 2, so the next one
// starts at 42. The background is 40 + 2 + 30 + 2 + 10 = 84 long. The inactive widget of 99 takes
// no room.
TEST_F(Rows, ARowStaysPackedWhileItsWidgetsChange) {
  const struct {
    const char *start, *pivot;
    float a, b, back;
  } cases[] = {{"Left", "Left", 0, 42, 84}, {"Right", "Right", 0, -42, 76}, {"Center", "Left", -17, 20, 84}, {"TopLeft", "Center", 0, 72, 84}};
  lua(R"(
    function row(start, pivot)
      local function widget(width)
        local w, o = child(H.Sprite, {pivot = H.WidgetPivot[pivot]})
        o.transform.localScale = V(width, 10, 1)
        return w
      end
      a, gone, b, back = widget(40), widget(99), widget(30), widget(1)
      gone.sceneObject:SetActive(false)
      r = child(H.UIAutoAdjust, {startPivot = H.WidgetPivot[start], allWidget = {a, gone, b, nil}, backSprite = back, backLength = 10})
    end
    function x(w) return w.transform.localPosition.x end)");
  for (auto& c : cases) {
    lua("row('" + std::string(c.start) + "', '" + c.pivot + "')");
    wait(10);
    EXPECT_EQ(lua("return x(a), x(b), back.transform.localScale.x"),
              lua("return " + std::to_string(c.a) + ", " + std::to_string(c.b) + ", " + std::to_string(c.back)))
        << c.start << c.pivot;
  }
  // The offsets go by position in allWidget, where b is third, behind the inactive widget. From 72
  // it moves by 10 for the wider neighbour and by 5 for its offset, to 87, but only when the row
  // is next laid out.
  lua("r.allOffset = {0, 0, 5} a.transform.localScale = V(50, 10, 1)");
  wait(4);
  EXPECT_EQ(lua("return x(b)"), "72.0") << "not yet";
  wait(6);
  EXPECT_EQ(lua("return x(b)"), "87.0");
}

TEST_F(Rows, AColumnScrollsWithTheFinger) {
  HeardLog log;
  setGlobal("dot", make<Picture>(4, 4));
  lua(R"(
    items, dots = {}, {dot, dot}
    for i = 1, 5 do _, items[i] = child(H.UIAnchor) end
    _, back = child(H.UIAnchor)
    back:SetActive(false)
    values, o = child(H.SwipeValues)
    o:SetActive(false)
    o.transform.localPosition = V(0, 0, 5)
    H.WidgetTools.EnsureComponent(o, H.BoxCollider).size = V(200, 160, 0)
    H.WidgetTools.EnsureComponent(items[3], H.BoxCollider).size = V(20, 20, 0)
    H.WidgetTools.EnsureComponent(items[3], H.DragContents).draggablePanel = values
    list = H.WidgetTools.EnsureComponent(o, H.DisplayControl)
    list.ItemObjs, list.ItemBackSize, list.ItemSpace, list.ShowCount, list.Dot, list.BackObj = items, V2(0, 100), 10, 3, dots, back
    list.DebugShow = true
    o:SetActive(true)
    function y(i) return math.floor(items[i].transform.localPosition.y + 0.5) end)");
  // Three of five items are shown, so the first visible index goes up to 5 - 3 = 2. It is -1 until
  // the list has been laid out.
  EXPECT_EQ(lua("return list.Count, values.maxValue.y, values.pxDistBetweenValues.y, list.FirstIndex"), "5 2.0 60.0 -1");
  // Index 5 is past the last item; 1.9 counts as 1, the second item, and the background is later
  // found behind it.
  lua("list:SetSelect(5) list:SetSelect(1.9)");
  ScriptFinger::Press({100, 20});
  wait(1);
  ScriptFinger::Move({100, 100});
  ScriptFinger::Release({100, 150});  // farther than the list goes
  wait(16);
  constexpr auto seen = "return list.FirstIndex, y(3), y(1), back.activeSelf, "
                        "back.transform.localPosition.y == items[2].transform.localPosition.y";
  // One step is 100 + 10 = 110, so with the third item at 0 the first is two steps up, at 220.
  EXPECT_EQ(lua(seen), "2 0 220 true true");
  ScriptFinger::Press({160, 90});  // on the third item
  wait(1);
  input.press(1, {10, 170});  // another finger, beside the list
  wait(1);
  // The finger went down by 65 pixels, and 60 make one item, so the list goes back from 2 to 1 in
  // spite of the other finger.
  ScriptFinger::Release({160, 25});
  wait(16);
  EXPECT_EQ(lua(seen), "1 -110 110 true true");
  // Deleting index 9 does nothing, so one removal and one addition leave five, and the destroyed
  // item still counts. Two items fit into the three places, which leaves nothing to scroll. The
  // parentheses around pcall keep only its first result.
  EXPECT_EQ(lua(R"(
    list:DelItemObj(items[2]) list:DelItemByIndex(9) list:AddItemObj(items[2])
    H.GlobalFunction.DestroyObject(items[1], true, false)
    local count = list.Count
    list:ClearObjItem() list:AddItemObj(items[4]) list:AddItemObj(items[5])
    return count, list.Count, values.maxValue.y, (pcall(list.OnGUI, list)))"),
            "5 2 0.0 false");
  // The false count lets index 50 pass as valid although no item is there.
  lua("H.replace(H.DisplayControl, {get_Count = function() return 99 end}) list:DelItemByIndex(50)");  // more items than exist
  wait(1);
  EXPECT_EQ(lua("H.replace(H.DisplayControl, 'get_Count', nil) return list.Count"), "2");
  EXPECT_EQ(log.lines, "");
}

}  // namespace
}  // namespace dance
