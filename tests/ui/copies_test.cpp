// A copy behaves like its original, whenever it is made. From then on, the test calls the same methods of both.
#include "engine/scene_file.h"
#include "random_steps.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Each child of Controls shares its name with an entry of orders. The children are inactive, and
// model.make activates a clone of one, so the steps leave these models as they are. A row of the
// add step is 50 high, as are the grid's cells, so one add gives 3 * 50 = 150 against a clip area
// of 100 and the list has something to scroll. Arrow starts red and look prints sprite colours, so
// repainting it in only one of two lists would show. The "@/" references are absolute paths into
// the model; in a clone they have to lead to its own parts.
constexpr char controls[] = R"({"objects": [{"name": "Controls", "children": [
  {"name": "list", "active": false, "children": [
    {"name": "Arrow", "components": [{"class": "Sprite", "color": [1, 0, 0, 1]}]},
    {"name": "Rows", "position": [7, 9, 0], "components": [
      {"class": "Panel", "clipping": "HardClip", "clipRange": [0, 0, 100, 100]},
      {"class": "UIDraggablePanel", "scale": [0, 1, 0], "disableDragIfFits": true, "SetArrow": true,
       "Arrow1": "@/Controls/list/Arrow:Sprite"}], "children": [
      {"name": "Grid", "position": [0, 25, 0], "components": [{"class": "UIGrid", "cellHeight": 50, "maxPerLine": 1}]}]}]},
  {"name": "drawer", "active": false, "children": [{"name": "Inside", "components": [
    {"class": "Panel", "clipping": "HardClip", "clipRange": [0, 0, 100, 100]},
    {"class": "UIMovePanelContents", "MoveToPos": [0, 100, 0]}]}]},
  {"name": "amount", "active": false, "components": [{"class": "UILabel"}, {"class": "UIMoneySpin", "Duration": 0.5}]},
  {"name": "reel", "active": false, "components": [
    {"class": "Sprite"}, {"class": "UISpinSprite", "SpriteArray": ["a", "b"], "PlayOnEnable": false}]},
  {"name": "card", "active": false, "components": [
    {"class": "Sprite", "spriteName": "back"},
    {"class": "UIAnimation", "PlayOnEnable": false, "Style": "Alpha", "fromColor": [1, 1, 1, 0], "toColor": [1, 1, 1, 1],
     "Sprite": "@/Controls/card:Sprite", "ChangeSprite": "front"}]},
  {"name": "mover", "active": false, "components": [{"class": "Sprite"}]},
  {"name": "tab", "active": false, "components": [
    {"class": "UITabcrtlContents", "SelectedPos": [0, 5, 0], "SelectedScale": 2}]},
  {"name": "dots", "active": false, "components": [
    {"class": "UIDotScrollBar", "mBG": "@/Controls/dots/Dot:Sprite", "mFG": "@/Controls/dots/Mark:Sprite"}], "children": [
    {"name": "Dot", "components": [{"class": "Sprite"}]}, {"name": "Mark", "components": [{"class": "Sprite"}]}]}]}]})";

// A model for explore holds a pair: the original and, from the first copy step on, its clone; a
// second copy step keeps that clone. The other steps hand the same number to both, or to the
// original alone while there is no clone. check lets 60 * 0.05 = 3 seconds pass, longer than the
// money's 0.5 and the mover's a % 3 / 2, which is at most 1 for a whole a, so that both have come
// to rest. look then flattens a tree into text. check gives false if the texts are equal, which is
// also so without a clone, as the original is compared with itself.
constexpr char orders[] = R"(
  local H, V = Host, Host.Vector3
  local function to(class, path)
    return function(object) return (path and object.transform:Find(path).sceneObject or object):GetComponent(H[class]) end
  end
  local rows, grid = to('UIDraggablePanel', 'Rows'), to('UIGrid', 'Rows/Grid')
  local drawer, amount, reel = to('UIMovePanelContents', 'Inside'), to 'UIMoneySpin', to 'UISpinSprite'
  local card, mover, tab, dots = to 'UIAnimation', to 'TweenPosition', to 'UITabcrtlContents', to 'UIDotScrollBar'
  local orders = {
    list = {
      add = function(o)
        for _ = 1, 3 do
          local row = H.WidgetTools.AddChild(grid(o).sceneObject)
          H.WidgetTools.EnsureComponent(row, H.Sprite)
          row.transform.localScale = V(100, 50, 1)
        end
        grid(o):Reposition()
      end,
      clear = function(o)
        local all = grid(o).transform
        for i = 0, all.childCount - 1 do H.WidgetTools.Destroy(all:GetChild(i).sceneObject) end
        grid(o):Reposition()
      end,
      last = function(o) rows(o):ReCalculatedBound() rows(o):SetDragAmount(0, 1, false) end,
      back = function(o) rows(o):ResetPositionToInit() end,
      fits = function(o) rows(o):ReCalculatedBound() return rows(o).shouldMove end},
    drawer = {open = function(o) drawer(o):Play(true) end, close = function(o) drawer(o):Play(false) end},
    amount = {roll = function(o, a) amount(o):MoneySpin(a) end, write = function(o, a) amount(o):SilencePlay(a) end},
    reel = {play = function(o, a) reel(o):Play('prize' .. a) end},
    card = {show = function(o) card(o):Play(true) end, turn = function(o) card(o):PlaySprite(false) end},
    mover = {go = function(o, a) H.TweenPosition.Begin(o, a % 3 / 2, V(a, 0, 0)) end,
             back = function(o) if mover(o) then mover(o):Play(false) end end},
    tab = {choose = function(o) tab(o):OnSelectedState() end, leave = function(o) tab(o):OnNormalState() end},
    dots = {size = function(o, a) dots(o).barSize = a % 5 end}}

  local function look(object)
    local seen = {}
    local function see(at)
      local function part(class) return at.sceneObject:GetComponent(H[class]) end
      local label, sprite, grid = part 'UILabel', part 'Sprite', part 'UIGrid'
      local place = at.localPosition
      table.insert(seen, ('%s %.1f %.1f %.1f'):format(at.sceneObject.activeSelf, place.x, place.y, at.localScale.x)
        .. (label and label.text or '') .. (sprite and sprite.spriteName .. tostring(sprite.color) or '')
        .. (grid and grid:GetFirstDisplayIndex(false) or ''))
      for i = 0, at.childCount - 1 do see(at:GetChild(i)) end
    end
    see(object.transform)
    return table.concat(seen, ', ')
  end

  function copied(name)
    local model = {steps = {}}
    function model.make()
      local original = H.WidgetTools.AddChild(controls, controls.transform:Find(name).sceneObject)
      original:SetActive(true)
      frames(1, 0.05)
      return {original}
    end
    for order, give in pairs(orders[name]) do
      model.steps[order] = function(both, a) for _, each in ipairs(both) do give(each, a) end end
    end
    function model.steps.copy(both) both[2] = both[2] or H.WidgetTools.AddChild(controls, both[1]) end
    function model.check(both)
      frames(60, 0.05)
      -- A copy begins without being chosen or played, and arrows are painted when a list is asked whether it fits.
      local last = model.steps.choose or model.steps.turn or model.steps.fits
      if last then last(both) end
      local one, other = look(both[1]), look(both[2] or both[1])
      return one ~= other and 'the original has ' .. one .. ' and the copy ' .. other
    end
    function model.clear(both) for _, each in ipairs(both) do H.WidgetTools.Destroy(each) end end
    return explore(model, 1, 40)
  end
)";

// Gives the script what copied relies on: the global controls, under which originals and clones
// are made, and the function frames, which lets time pass.
struct Copies : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    ASSERT_TRUE(buildScene("controls", controls, nullptr));
    setGlobal("controls", SceneObject::find("/Controls"));
    // lua_register takes a plain function pointer, so this lambda can capture nothing and reads
    // its arguments from the Lua stack: the number of frames, then the length of each. It returns
    // 0 because it leaves no result for the script.
    lua_register(vm::open(), "frames", [](lua_State* L) {
      for (auto left = lua_tointeger(L, 1); left > 0; --left) Engine::runFrame(lua_tonumber(L, 2));
      return 0;
    });
    // A chunk that fails gives its error as text, so an empty string means that both were loaded.
    // The names explore, frames and controls are looked up when copied is called, not while orders
    // is loaded.
    ASSERT_EQ(lua(randomSteps) + lua(orders), "");
  }
};

TEST_F(Copies, DoWhatTheirOriginalsDo) {
  // A name has to be both a child of Controls and a key of orders, since copied looks it up in
  // both. EXPECT_EQ lets the remaining controls run after one has failed, and the name tells which
  // it was.
  for (const std::string name : {"list", "drawer", "amount", "reel", "card", "mover", "tab", "dots"})
    EXPECT_EQ(lua("return copied '" + name + "'"), "kept") << name;
}

}  // namespace
}  // namespace dance
