// Long lists made of a few objects: each entry in view has exactly one object, which shows that entry's data.
#include "script.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/lists/recycled/ui_dy_grid.h"
#include "ui/lists/recycled/ui_linked_grid.h"

namespace dance {
namespace {

/// Cells of 100, four of them in view. Rows are named after the entry that they show.
struct LongLists : testing::Test {
  // Also starts with a new script state, so no globals are left from an earlier test. The scene
  // owns `drag` and `holder`; both pointers hold until the next `Engine::clear`.
  void SetUp() override {
    vm::close();
    auto& object = SceneObject::create("List");
    auto& panel = object.add<Panel>();
    panel.clipping = PanelClipping::HardClip;
    panel.clipRange = {0, 0, 400, 400};
    object.get_transform()->set_localPosition(begin);
    drag = &object.add<UIDraggablePanel>();
    drag->RestrictBoundsOnFinished = drag->ResetPosWhenLessThanOnePage = false;  // the rows here have no widgets
    holder = &SceneObject::create("Rows", &object);
    setGlobal("panel", drag);
    setGlobal("holder", holder);
  }
  // The scene goes first, while the script state to which its callbacks belong is still open.
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  // Gives the next case a new scene and new globals within the same test. `begin` is kept, so a
  // test that changes it must call this before the change takes effect.
  void again() {
    TearDown();
    SetUp();
  }
  static void frame() { Engine::runFrame(0.016); }
  /// Moves the panel as springs and scroll bars do.
  void scrollTo(float x, float y) {
    // The way counts from `begin` and not from the last place, so calls don't add up. The frame
    // afterwards lets the grid move its rows.
    drag->get_transform()->set_localPosition(glm::vec3(begin) + glm::vec3(x, y, 0));
    frame();
  }

  /// Returns the entries that are shown in these places of the list.
  template <class Place>
  std::string shown(int from, int to, const Place& place) const {
    // Places are compared exactly, and each active row at a place adds its number. A missing row
    // leaves a gap and two rows at one place give two numbers, so both differ from `numbers`.
    // Names must begin with digits, or `stoi` throws; "012" reads as 12.
    std::string all;
    for (int n = from; n < to; ++n)
      for (auto* row : holder->children())
        if (row->get_activeSelf() && row->get_transform()->get_localPosition() == place(n))
          all += std::to_string(std::stoi(row->get_name())) + " ";
    return all;
  }
  static std::string numbers(int from, int to) {
    std::string all;
    for (int n = from; n < to; ++n) all += std::to_string(n) + " ";
    return all;
  }
  /// Scrolls beyond both ends and in leaps, and checks that what is in view is what should be.
  template <class Place>
  void everywhere(int data, glm::vec3 onward, int perLine, const Place& place) {
    // Rounds up, so a last line that isn't full counts too: 41 entries with two in a line make 21
    // lines. Four lines fill the window, which puts the end at 1700.
    const int lines = (data + perLine - 1) / perLine;
    const float end = float(std::max(0, lines - 4)) * 100;
    // Small steps there and back pass each border between cells from both sides. The leaps of 290
    // skip lines, so rows have to move on by several at once.
    const std::tuple<float, float, float> ways[] = {
        {-350, end + 250, 37}, {end + 250, -350, -37}, {0, end, 290}};
    for (const auto& [from, to, step] : ways)
      for (float way = from; step > 0 ? way <= to : way >= to; way += step) {
        scrollTo(onward.x * way, onward.y * way);
        // Four lines and a bit can touch five: at 137 these are entries 1 to 5 with one in a line.
        // `floor` matters before the beginning, where -37 has to give line -1 and so entries 0 to
        // 3. Rows outside this range aren't looked at.
        const int line = int(std::floor(way / 100)), first = std::clamp(line * perLine, 0, data),
                  last = std::clamp((line + 5) * perLine, 0, data);
        // A failed ASSERT leaves this function only; the calling test goes on with its next case.
        ASSERT_EQ(shown(first, last, place), numbers(first, last)) << "at " << way;
      }
  }

  // Makes a list whose template stands beside the rows and not among them, so `shown` never meets
  // it. Setting `reset` only asks for the layout, which the frame at the end carries out.
  UIDyGrid& dyGrid(int data) {
    auto& grid = holder->add<UIDyGrid>();
    grid.objClone = &SceneObject::create("Template", &drag->owner());
    grid.objPanel = &drag->owner();
    grid.maxItemSize = data;
    grid.widthCell = grid.heightCell = 100;
    setGlobal("grid", &grid);
    // Naming each row after its entry is what lets `shown` tell which data a row has. `heard`
    // keeps the pairs of entry and row in the order of the calls.
    lua(R"(heard = ''
      grid.onInitItem = function(row, n) made = n end
      grid.onUpdateData = function(n, row)
        heard = heard .. n .. '=' .. row .. ' '
        grid.m_lstItems[row].name = n
      end
      grid.onMoved = function(n) heard = heard .. 'at' .. n end
      grid.reset = true)");
    frame();
    return grid;
  }
  // Empties the record as it reads it, so each check sees only what came after the one before.
  static std::string heard() { return lua("local all = heard heard = '' return all"); }

  Vector3 begin;  // where the panel stands at first
  UIDraggablePanel* drag;
  SceneObject* holder;
};

TEST_F(LongLists, ComeBackOnTheOtherSide) {
  dyGrid(100);
  EXPECT_EQ(heard(), "0=0 1=1 2=2 3=3 4=4 5=5 6=6 7=7 ");
  EXPECT_EQ(lua("return made, grid.objClone.activeSelf"), "7 false");
  const auto before = holder->children();
  scrollTo(-99, 0);
  EXPECT_EQ(heard(), "") << "less than a cell";
  scrollTo(-325, 0);
  // Eight rows hold entries 1 to 8 while 3 to 7 are in view: two are kept in reserve before the
  // view and one behind it. Row 0 now has entry 1 and so stands at 100.
  EXPECT_EQ(heard(), "1=0 2=1 3=2 4=3 5=4 6=5 7=6 8=7 at1");
  EXPECT_EQ(lua("return grid.m_lstItems[0].transform.localPosition.x"), "100.0");
  EXPECT_EQ(holder->children(), before) << "nothing was made";
  lua("grid:MoveIndex(true)");
  for (int i = 0; i < 200; ++i) frame();
  // One step is one cell from where the list stands, -325 - 100, and not a jump to a whole cell.
  EXPECT_EQ(drag->get_transform()->get_localPosition(), Vector3(-425, 0, 0));
  EXPECT_EQ(heard(), "2=0 3=1 4=2 5=3 6=4 7=5 8=6 9=7 at2");
  // The second step comes a frame after the first, whose spring is still on its way. It has to
  // count from the first one's goal: -425 + 200 = -225.
  for (int i = 0; i < 2; ++i) lua("grid:MoveIndex(false)"), frame();
  for (int i = 0; i < 200; ++i) frame();
  EXPECT_EQ(drag->get_transform()->get_localPosition(), Vector3(-225, 0, 0)) << "two steps, however fast they come";
  // A throw, a step and a reset at once: the reset must win, or momentum or spring would carry the
  // list away from 0 again.
  lua("panel.currentMomentum = Vector3(-9, 0, 0) grid:MoveIndex(true) grid.reset = true");
  for (int i = 0; i < 99; ++i) frame();
  EXPECT_EQ(drag->get_transform()->get_localPosition(), Vector3()) << "back where it began, however it moved";
}

TEST_F(LongLists, BeginWhereTheirOriginalDid) {
  dyGrid(100);
  drag->MoveRelative({-800, 0, 0});
  drag->get_transform()->set_localPosition({-800, 70, 0});  // the panel's window moves along
  frame();
  auto& copy = drag->owner().clone();
  // The copy is taken while the list is scrolled by -800, yet it must go back to the original's
  // beginning. Only the axis along which it scrolls returns, so the 70 stays.
  copy.componentsBelow<UIDyGrid>(true).front()->reset = true;
  frame();
  EXPECT_EQ(copy.get_transform()->get_localPosition(), Vector3(0, 70, 0));
  EXPECT_EQ(copy.component<Panel>()->clipRange, Vector4(0, 0, 400, 400));
}

TEST_F(LongLists, ShowWhateverIsInView) {
  // A beginning away from 0 shows up a grid that takes the panel's place for the way scrolled.
  // `SetUp` has already run with the old value, hence `again`.
  begin = {-1000, 1000, 0};
  again();
  const struct {
    const char* what;
    UIDyGrid::Arrangement way;
    float cell;
    int data, centerIndex;
  } cases[] = {{"a row", UIDyGrid::Arrangement::Horizontal, 100, 20, 2},
               {"to the left", UIDyGrid::Arrangement::Horizontal, -100, 20, 2},
               {"a column", UIDyGrid::Arrangement::Vertical, -100, 21, 1},
               {"hardly more than there are objects", UIDyGrid::Arrangement::Vertical, -100, 9, 1},
               {"no more", UIDyGrid::Arrangement::Vertical, -100, 8, 2}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    auto& grid = dyGrid(c.data);
    grid.arrangement = c.way, grid.widthCell = grid.heightCell = c.cell, grid.centerIndex = c.centerIndex;
    // `dyGrid` has already laid out the list with its own settings, so the new ones need another
    // layout.
    grid.Reset();
    const glm::vec3 cell =
        c.way == UIDyGrid::Arrangement::Horizontal ? glm::vec3(c.cell, 0, 0) : glm::vec3(0, c.cell, 0);
    // The panel moves against the way the list grows: cells of -100 run to the left, and the panel
    // goes to the right.
    everywhere(c.data, -cell / 100.f, 1, [&](int n) { return Vector3(cell * float(n)); });
    again();
  }
}

TEST_F(LongLists, OutliveWhatScriptsDo) {
  const struct {
    const char *what, *script;
    int goesOn;  // the list's length afterwards; 0: it doesn't go on
  } cases[] = {
      {"it fails",
       "grid.onUpdateData = function(n, row) fill(n, row) if n == 12 then error('no such song') end end",
       100},
      {"the other too",
       "grid.onInitItem = function(_, n) if n == 3 then error('no such row') end end grid.reset = true", 100},
      {"a row goes",
       "grid.onUpdateData = function(n, row) fill(n, row) "
       "if n == 11 then Host.WidgetTools.Destroy(grid.m_lstItems[row]) end end",
       0},
      {"a new list meanwhile",
       "grid.onUpdateData = function(n, row) fill(n, row) "
       "if n == 12 then grid.onUpdateData = fill grid:Reset() end end",
       100},
      {"it becomes shorter", "grid.onUpdateData = function(n, row) fill(n, row) grid.maxItemSize = 20 end",
       20},
      {"the list goes", "grid.onUpdateData = function() Host.WidgetTools.Destroy(grid) end", 0},
      {"cells without a size", "grid.widthCell = 0", 0},
      {"no rows", "grid.fixItemSize = -1 grid.reset = true", 0},
      {"no data", "grid.maxItemSize = -5 grid.reset = true", 0},
      {"no template", "grid.objClone = nil grid.reset = true", 0},
      {"no panel", "grid.objPanel = nil grid:MoveIndex(true)", 0},
      {"odd numbers", "grid.centerIndex = 2^31 - 1 grid.widthCell = 1e-30", 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    dyGrid(100);
    // `fill` keeps the usual callback, so a script can add its mischief and still name the row.
    // The empty result covers the script itself; its callbacks run in the frames below.
    EXPECT_EQ(lua(std::string("fill = grid.onUpdateData ") + c.script), "");
    // At 1000 the rows hold entries 8 to 15, so the scripts that wait for 11 or 12 get their turn.
    // Then come one step, a leap far on and a leap back.
    for (const float way : {0.f, 1000.f, 1100.f, 5000.f, 900.f}) scrollTo(-way, 0);
    if (c.goesOn) everywhere(c.goesOn, {-1, 0, 0}, 1, [](int n) { return Vector3(100 * float(n), 0, 0); });
    again();
  }
}

/// Rows as a script makes them.
constexpr const char* rows = R"(
  Row = {}
  Row.__index = Row
  function Row:GetListIndex() return self.index end
  function Row:ClearToInit(n)
    self.index, self.data = n, nil
    self.object.name = string.format('%03d', n)
    self.object:SetActive(true)
  end
  function Row:Disable() self.object:SetActive(false) end
  function Row:FillData()
    self.data = self.index
    return self.index == selected
  end
  function Row:GetClickObj() return self.object end
  function Row:Destroy() Host.WidgetTools.Destroy(self.object) end
  function newRows(count)
    local all = {}
    for n = 0, count - 1 do
      all[n + 1] = setmetatable({object = Host.WidgetTools.AddChild(holder)}, Row)
      all[n + 1]:ClearToInit(n)
    end
    return all
  end
  function withoutData()
    local all = ''
    for i = 0, #grid.itemList - 1 do
      local row = grid.itemList[i]
      if row.data ~= row.index then all = all .. row.index .. ' ' end
    end
    return all
  end)";

// Uses the scene and the checks of LongLists for a grid whose rows are Lua objects, handed over by
// the script and not copied from a template.
struct LinkedLists : LongLists {
  UILinkedGrid& linkedGrid(int data, int count, int perLine, bool across) {
    auto& grid = holder->add<UILinkedGrid>();
    // The arrangement says how a line is filled, not how the list scrolls. Lines filled from top
    // to bottom stand side by side, so a list that scrolls across needs Vertical.
    grid.arrangement = across ? UIGrid::Arrangement::Vertical : UIGrid::Arrangement::Horizontal;
    grid.cellWidth = grid.cellHeight = 100;
    grid.maxPerLine = perLine;
    grid.sorted = true;
    setGlobal("grid", &grid);
    frame();
    const std::string count_ = std::to_string(count);
    // The length is given as a function that reads the global `total`, so a test can change it
    // later without telling the grid. Row names are padded to three digits, which keeps their
    // order as text the same as by number.
    EXPECT_EQ(lua(rows + (" total = " + std::to_string(data)) + " grid:Init(function() return total end, " +
                  count_ + ") grid:ChangeItemType(newRows(" + count_ + "), total)"),
              "");
    frame();
    return grid;
  }
  static Vector3 down(int n) { return {0, -100 * float(n), 0}; }
};

TEST_F(LinkedLists, ShowWhateverIsInView) {
  begin = {-1000, 1000, 0};
  again();
  const struct {
    const char* what;
    int data, count, perLine;
    bool across;
  } cases[] = {{"a column", 31, 9, 1, false},         {"a row", 30, 9, 1, true},
               {"two in a line", 41, 16, 2, true},    {"three", 40, 27, 3, false},
               {"a row of columns", 50, 27, 3, true}, {"no more than are seen", 8, 8, 1, false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    linkedGrid(c.data, c.count, c.perLine, c.across);
    // With three in a line, entry 5 is third in the second line: it stands at (200, -100) in a
    // list that runs down and at (100, -200) in one that runs across.
    everywhere(c.data, c.across ? glm::vec3(-1, 0, 0) : glm::vec3(0, 1, 0), c.perLine, [&](int n) {
      const float line = float(n / c.perLine) * 100, in = float(n % c.perLine) * 100;
      return c.across ? Vector3(line, -in, 0) : Vector3(in, -line, 0);
    });
    frame();
    // `ClearToInit` empties a row's data and `FillData` sets it, so a row that was moved but not
    // filled is named here. The check is left out where each entry has a row of its own. An empty
    // string is true in Lua, so `or` doesn't replace it.
    EXPECT_EQ(lua("return total > #grid.itemList and withoutData() or ''"), "")
        << "at rest all have their data";
    again();
  }
}

TEST_F(LinkedLists, ChangeTheirRows) {
  auto& grid = linkedGrid(50, 9, 1, false);
  scrollTo(0, 2000);
  EXPECT_EQ(lua("return grid:FindItemByCondition(function(row) return row.index == 20 end).object.name, "
                "grid:FindItemByCondition(nil), grid:FindItemByCondition(function() end)"),
            "020 nil nil");
  // `old` is the list from before the change. It must be emptied itself, so that whoever still
  // holds it finds no rows that are gone.
  EXPECT_EQ(lua("total = 12 local old = grid.itemList grid:ChangeItemType(newRows(9), total) return #old"),
            "0");
  frame();
  frame();
  EXPECT_EQ(holder->children().size(), 9u);
  EXPECT_EQ(drag->get_transform()->get_localPosition(), Vector3()) << "at its beginning";
  // Nine rows can't show twelve entries at once, so 0 to 8 are there. The bounds still measure 12
  // * 100, as the panel needs them to scroll to its end.
  EXPECT_EQ(shown(0, 12, down), numbers(0, 9));
  EXPECT_EQ(drag->get_bounds().get_size(), Vector3(100, 1200, 0)) << "as if all were there";
  scrollTo(0, 800);
  EXPECT_EQ(shown(3, 12, down), numbers(3, 12));
  // Only the script knows of the new length. The grid has to ask again on the next move, and hide
  // the rows that have no entry left.
  lua("total = 4");
  scrollTo(0, 700);
  EXPECT_EQ(shown(0, 12, down), numbers(0, 4)) << "it has become shorter";
  lua("grid:ClearMusicList()");
  frame();
  EXPECT_EQ(grid.itemList->get_Count(), 0);
  EXPECT_TRUE(holder->children().empty());
}

TEST_F(LinkedLists, OutliveWhatScriptsDo) {
  const struct {
    const char *what, *script;
    bool goesOn;
  } cases[] = {
      {"rows fail", "function Row:FillData() if self.index == 12 then error('no such song') end end", true},
      {"and don't say what can be tapped",
       "function Row:GetClickObj() return self.index == 12 and error('nothing') or nil end", true},
      {"a row goes", "function Row:FillData() if self.index == 12 then self:Destroy() end end", false},
      {"other rows meanwhile",
       "function Row:FillData() if not once then once = true grid:ChangeItemType(newRows(9), total) end end",
       true},
      {"none has a length", "grid.GetShowCount = function() error('no songs') end", false},
      {"nor is there one", "grid.GetShowCount = nil", false},
      {"no lines", "grid.maxPerLine = 0", false},
      {"less than none", "grid.maxPerLine = -3", false},
      {"cells without a size", "grid.cellWidth, grid.cellHeight = 0, 0", false},
      {"no list", "grid.itemList = nil grid:ClearMusicList()", false},
      {"no rows", "grid:ChangeItemType(nil, -5)", false},
      {"rows that are none", "grid:ChangeItemType({{}, {}, {}}, 50)", false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    // Stands beside the rows before the grid is made, so it is there from the grid's first frame.
    holder->add<UITabCrtl>();
    linkedGrid(50, 9, 1, false);
    // Rows look up their functions in `Row` at each call, so a function replaced here also changes
    // the rows that already exist.
    EXPECT_EQ(lua(c.script), "");
    for (const float way : {0.f, 1000.f, 1100.f, 4000.f, 900.f}) {
      scrollTo(0, way);
      // A second frame at each stop, for rows that get their data later than their place.
      frame();
    }
    // This holds even where `FillData` fails, because the names that are read come from
    // `ClearToInit`.
    if (c.goesOn) everywhere(50, {0, 1, 0}, 1, down);
    again();
  }
}

}  // namespace
}  // namespace dance
