// Items in their cells, and pages that stop in the middle.
#include "ui/lists/grid/ui_grid.h"

#include "engine/engine.h"
#include "script.h"
#include "ui/lists/grid/ui_center_on_child.h"
#include "ui/lists/panel/ui_draggable_panel.h"

namespace dance {
namespace {

struct Grids : testing::Test {
  void SetUp() override {
    vm::close();
    auto& object = SceneObject::create("List");
    panel = &object.add<Panel>();
    panel->clipping = PanelClipping::HardClip;
    panel->clipRange = {0, 0, 1000, 400};
    drag = &object.add<UIDraggablePanel>();
    // The list scrolls sideways only. Moving it left brings later items into view, so its x falls
    // as the index grows.
    drag->scale = {1, 0, 0};
    drag->RestrictBoundsOnFinished = drag->ResetPosWhenLessThanOnePage = false;  // the items have no widgets, and so no bounds
    holder = &SceneObject::create("Items", &object);
  }
  // The objects may hold script functions as listeners, so they go before the script state is
  // closed.
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  // Items are only added. The names continue from the number of children there are, so an item
  // made in an untouched holder is named after its index.
  void fill(int count) {
    while (int(holder->children().size()) < count)
      SceneObject::create(std::to_string(holder->children().size()), holder);
  }
  // Coordinates are cut to whole numbers, and each item ends with a blank, also the last one.
  std::string places() const {
    std::string all;
    for (auto* child : holder->children()) {
      const Vector3 at = child->get_transform()->get_localPosition();
      all += std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + " ";
    }
    return all;
  }
  /// Makes three pages, and a pager that notes where it stops.
  UICenterOnChild& pages() {
    // A cell is as wide as the window, so one item is one page.
    holder->add<UIGrid>().cellWidth = 1000;
    fill(3);
    // The items get their places before the pager comes, since it has to find the pages where they
    // belong.
    holder->component<UIGrid>()->Reposition();
    auto& pager = holder->add<UICenterOnChild>();
    setGlobal("pager", &pager);
    lua("pages = '' pager.onMoveFinished = function(page) pages = pages .. page end");
    settle();
    return pager;
  }
  // 120 frames of 0.016 make almost two seconds, enough for a page to finish turning.
  static void settle() {
    for (int i = 0; i < 120; ++i) Engine::runFrame(0.016);
  }
  Panel* panel;
  UIDraggablePanel* drag;
  SceneObject* holder;
};

TEST_F(Grids, PutItemsIntoCells) {
  auto& grid = holder->add<UIGrid>();
  // The counts must not fall from one case to the next, as items are only added. A count of 6 per
  // centred row can't be even on both sides: the third item stands at 0, with two to its left and
  // three to its right. Arranged vertically, a line of 2 fills downward first, but RightOrTop goes
  // left first and then down.
  const struct {
    int count, perLine;
    UIGrid::Arrangement way;
    UIGrid::Alignment align;
    const char* places;
  } cases[] = {
      {3, 0, UIGrid::Arrangement::Horizontal, UIGrid::Alignment::Center, "-200,0 0,0 200,0 "},
      {5, 2, UIGrid::Arrangement::Horizontal, UIGrid::Alignment::LeftOrTop,
       "0,0 200,0 0,-200 200,-200 0,-400 "},
      {5, 2, UIGrid::Arrangement::Vertical, UIGrid::Alignment::LeftOrTop, "0,0 0,-200 200,0 200,-200 400,0 "},
      {5, 2, UIGrid::Arrangement::Vertical, UIGrid::Alignment::RightOrTop,
       "0,0 -200,0 0,-200 -200,-200 0,-400 "},
      {6, 0, UIGrid::Arrangement::Horizontal, UIGrid::Alignment::Center,
       "-400,0 -200,0 0,0 200,0 400,0 600,0 "},
  };
  for (auto& c : cases) {
    fill(c.count);
    grid.maxPerLine = c.perLine;
    grid.arrangement = c.way;
    grid.mAlign = c.align;
    grid.Reposition();
    EXPECT_EQ(places(), c.places);
  }
  setGlobal("grid", &grid);
  // The index of a name counts from 1, and 0 means that there is none. Looking up a child counts
  // from 0 and gives nil beyond the end.
  EXPECT_EQ(lua("return grid:GetObjectIndex('0'), grid:GetObjectIndex('none'), "
                "grid:GetChildTransByIndex(0).sceneObject.name, grid:GetChildTransByIndex(9)"),
            "1 0 0 nil");
  // Cells without width can't tell how many items were scrolled past. The answer still has to be a
  // usable index, 0.
  EXPECT_EQ(lua("grid.cellWidth = 0 grid:Reposition() grid:SetChildShowInViewLeftCount(9, 1) "
                "grid.ChildAlwaysShowInView = true grid:Reposition()"
                " return grid:GetFirstDisplayIndex()"),
            "0");
}

TEST_F(Grids, AreFilledAnew) {
  auto& grid = holder->add<UIGrid>();
  fill(3);
  // Destroyed items remain among the children until the frame ends. The layout must already skip
  // them, so "new" is first before any frame has run.
  for (auto* item : holder->children()) SceneObject::destroy(item);
  SceneObject::create("new", holder);
  grid.Reposition();
  EXPECT_EQ(grid.GetObjectIndex("new"), 1);
  Engine::runFrame(0.016);
  EXPECT_EQ(places(), "0,0 ") << "what was there before leaves no gap";
  fill(2);
  grid.Reposition();
  // This item goes after the layout was made, and nothing asks for another one. The grid has to
  // close the gap by itself within two frames.
  SceneObject::destroy(holder->children()[0]);
  for (int i = 0; i < 2; ++i) Engine::runFrame(0.016);
  EXPECT_EQ(places(), "0,0 ") << "nor does what goes after the layout";
  holder->SetActive(false);
  fill(3);
  // The grid is asleep when it is told to lay out. The places must be right as soon as it is
  // shown, without a frame in between.
  grid.Reposition();
  holder->SetActive(true);
  EXPECT_EQ(places(), "0,0 200,0 400,0 ") << "what was filled before it is shown";
}

TEST_F(Grids, KnowWhichItemsAreSeen) {
  auto& grid = holder->add<UIGrid>();
  fill(4);
  Engine::runFrame(0.016);
  // Cells are 200 wide, so 450 to the left is 2.25 cells and item 2 is the first. Moving 10 the
  // other way leaves nothing scrolled past, and the index must not fall below 0.
  for (const auto& [x, first] : {std::pair(-450.f, 2), std::pair(10.f, 0)}) {
    drag->get_transform()->set_localPosition({x, 0, 0});
    EXPECT_EQ(grid.GetFirstDisplayIndex(true), first);
  }
  auto& copy = drag->owner().clone();
  // The window of the copy has another middle and width. Its grid must take this as the starting
  // state and not as 250 of scrolling.
  copy.component<Panel>()->clipRange = {250, 0, 500, 400};
  Engine::runFrame(0.016);
  EXPECT_EQ(copy.child("Items")->component<UIGrid>()->GetFirstDisplayIndex(true), 0) << "another window has not scrolled it";
  // The copy returns to where it stood when it was made, x = 10, and not to 0.
  copy.component<UIDraggablePanel>()->ResetPositionToInit();
  EXPECT_EQ(copy.get_transform()->get_localPosition(), Vector3(10, 0, 0)) << "nor has what moved it with its window";
  Vector3 min, max;
  grid.maxPerLine = 2;
  // Five items in lines of two need three lines. With cells of 200 around their middles, x runs
  // from -100 to 300 and y from 100 down to -500.
  grid.CalculateVirtualBounds(5, 0, min, max, nullptr);
  EXPECT_EQ(min, Vector3(-100, -500, 0));
  EXPECT_EQ(max, Vector3(300, 100, 0));
}

// Eight items take the places of a hundred, by being moved along as the list scrolls. Each list is
// tried with no items and with two kept before the first one in view.
TEST_F(Grids, AFewItemsStandForALongList) {
  auto& grid = holder->add<UIGrid>();
  fill(8);
  grid.SetChildAlwaysShowInView(true);
  const struct {
    UIGrid::Arrangement way;
    UIGrid::Alignment align;
    int perLine;
    glm::vec3 scrolls;
  } lists[] = {{UIGrid::Arrangement::Horizontal, UIGrid::Alignment::LeftOrTop, 0, {-1, 0, 0}},
               {UIGrid::Arrangement::Horizontal, UIGrid::Alignment::RightOrTop, 0, {1, 0, 0}},
               {UIGrid::Arrangement::Horizontal, UIGrid::Alignment::LeftOrTop, 2, {0, 1, 0}},
               {UIGrid::Arrangement::Vertical, UIGrid::Alignment::LeftOrTop, 0, {0, 1, 0}}};
  for (const auto& list : lists)
    for (const int before : {0, 2}) {
      grid.arrangement = list.way;
      grid.mAlign = list.align;
      grid.maxPerLine = list.perLine;
      grid.SetChildShowInViewLeftCount(100, before);
      int shown = 0;
      for (float way = 0; way <= 2000; way += 20) {
        drag->get_transform()->set_localPosition(list.scrolls * way);
        // The layout is asked for only when another item has become the first, as someone
        // scrolling the list would do.
        if (grid.GetFirstDisplayIndex(true) == shown) continue;
        shown = grid.GetFirstDisplayIndex(true);
        grid.Reposition();
        const glm::vec3 place = holder->children().front()->get_transform()->get_localPosition();
        const float line = float(shown / std::max(1, list.perLine)), due = -glm::dot(place, list.scrolls);
        EXPECT_NEAR(due, 200 * line, 20) << "item " << shown << " of list " << &list - lists;
      }
      drag->get_transform()->set_localPosition({});
      grid.Reposition();
    }
}

TEST_F(Grids, PagesStopInTheMiddle) {
  pages();
  // Setting up may have noted a page already, so the text is emptied before counting.
  lua("pages = '' pager:MovePageNext()");
  settle();
  EXPECT_EQ(drag->get_transform()->get_localPosition(), Vector3(-1000, 0, 0));
  lua("pager:ImmediateMoveIndex(2) pager:MovePageNext()");
  settle();
  // Page 1 comes from the first step and the first 2 from the immediate move. The step beyond the
  // end turns to page 2 again and reports it once more.
  EXPECT_EQ(lua("return pages, pager.CenterIndex, pager.centeredObject.name"), "122 2 2")
      << "there is no page behind the last";
  EXPECT_EQ(panel->clipRange.x, 2000);

  // The replacement notes its flag instead of turning a page, so each call can be counted.
  lua("hits = ''"
      " Host.replace(Host.UICenterOnChild, 'HitPanel', function(_, front) hits = hits .. tostring(front) end)");
  // A list looks for its pager only when it wakes, and this one woke before it had one. Its copy finds the pager.
  drag = drag->owner().clone().component<UIDraggablePanel>();
  drag->SetBoundsCalcManual(true);
  // The items have no widgets to measure, so the bounds are given by hand: three pages of 1000
  // around 0, 1000 and 2000.
  drag->SetBoundsManual({-500, -200, 0}, {2500, 200, 0});
  drag->Press(true);
  drag->MoveRelative({-60, 0, 0});
  // The momentum keeps the list moving past its end for several frames after the release. Only the
  // first of them may count as going beyond the last page.
  drag->set_currentMomentum({-5, 0, 0});
  drag->Press(false);
  settle();
  EXPECT_EQ(lua("return hits"), "false") << "who goes on behind the last page does so once, though the list glides on";

  // A copy calls this function while it wakes, so the error strikes in the middle of cloning. It
  // has to reach the caller, and the half-made copy must be removed from the top objects.
  lua("Host.replace(Host.UIDraggablePanel, 'isSpring', function() error 'broken' end)");
  const auto tops = Engine::roots().size();
  EXPECT_THROW(drag->owner().clone(), std::exception);
  EXPECT_EQ(Engine::roots().size(), tops) << "a copy that fails leaves nothing behind";
}

TEST_F(Grids, APageThatIsTurnedToAtOnceStays) {
  pages();
  lua("pages = ''");
  // Both calls come before the next frame. The centring of the current page must not win over the
  // page that is asked for after it.
  holder->component<UIGrid>()->Reposition();  // also centres the current page
  lua("pager:ImmediateMoveIndex(2)");
  settle();
  EXPECT_EQ(lua("return pages, pager.CenterIndex"), "22 2");
}

TEST_F(Grids, PagersCountTwoItemsAtATime) {
  // The left one of the two items in view is the current one. On screens of these heights their places are rounded differently.
  panel->clipRange = {0, 0, 200, 100};
  // The window shows 200 and a cell is 100 wide, so the two items in view stand at -50 and 50,
  // neither of them in the middle.
  holder->get_transform()->set_localPosition({-50, 0, 0});
  auto& pager = pages();
  holder->component<UIGrid>()->cellWidth = 100;
  fill(6);
  holder->component<UIGrid>()->Reposition();
  auto& screen = SceneObject::create("Screen");
  drag->owner().setParent(&screen, false);
  for (const float height : {900.f, 1152.f, 1668.f}) {
    // All places pass through this scale on their way to the screen and back, so a page may lie a
    // little to either side of its exact place. Choosing the next page must not skip or repeat one
    // because of that.
    screen.get_transform()->set_localScale({2 / height, 2 / height, 2 / height});
    lua("pager:ImmediateMoveIndex(0) pages = ''");
    // Six items in pairs give five positions, 0 to 4, so four steps reach the last pair, items 4
    // and 5.
    for (int page = 1; page < 5; ++page) {
      pager.MovePageNext();
      settle();
    }
    EXPECT_EQ(lua("return pages, pager.CenterIndex"), "1234 4") << height;
  }
}

TEST_F(Grids, PagesCountFromTheOneThatIsShown) {
  auto& pager = pages();
  drag->SetBoundsCalcManual(true);
  drag->SetBoundsManual({-500, -200, 0}, {2500, 200, 0});
  for (const bool forward : {false, true}) {
    pager.Forward = forward;
    lua("pager:MoveIndex(1)");
    settle();
    drag->Press(true);
    // From page 1, at -1000, the list is pulled to -1300 or to 100. No finger moves here, so the
    // distance that the release looks at is set by hand.
    drag->MoveRelative({forward ? -300.f : 1100.f, 0, 0});
    drag->OffsetMousePos = {forward ? 700.f : -700.f, 0, 0};
    drag->Press(false);
    settle();
    // The page is worked out from where the list really stopped. Index, listener and centred
    // object must all agree with it, whichever page that is.
    const int shown = int(std::lround(-drag->get_transform()->get_localPosition().x / 1000));
    const std::string page = std::to_string(shown);
    EXPECT_EQ(lua("return pager.CenterIndex, pages:sub(-1), pager.centeredObject.name"), page + " " + page + " " + page) << forward;
  }
  // These are the largest and the smallest int. Going one page further from there must not
  // overflow, and it is enough that both calls return without an error.
  lua("pager.CenterIndex = 2147483647 pager:HitPanel(false) pager.CenterIndex = -2147483648 pager:MovePagePrevious()");
}

}  // namespace
}  // namespace dance
