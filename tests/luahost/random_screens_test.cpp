// Script components, their events and message boxes, while scripts open, close, destroy and fail in each other's callbacks.
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "luahost/lua_mgr.h"
#include "random_steps.h"
#include "script.h"

namespace dance {
namespace {

// The Lua model's hold on the scene. It keeps no state: a panel is handed over as its object, or
// by its name while the object is not known yet.
struct TestStage {
  PLAIN_CLASS(TestStage, void)
 public:
  // Builds a scene with one root object that runs the Lua class Panel. That class can be called
  // before this returns, so the script sets made first. The name goes into the JSON as it is and
  // must be unique for find; the model uses Panel1 to Panel9.
  static void open(std::string name) {
    const std::string panel = R"("components": [{"class": "LuaBehaviourAll", "luaScript": "Panel"}])";
    buildScene("screen", R"({"objects": [{"name": ")" + name + "\", " + panel + "}]}", {});
  }
  // Can come back empty while the panel is still being made, so hear asks again at the panel's
  // next call.
  static SceneObject* find(std::string name) { return SceneObject::find("/" + name); }
  // A planned act may pick a panel whose object has not been found yet, hence the check for null.
  static void show(SceneObject* object, bool on) { if (object) object->SetActive(on); }
  // Takes effect within the call, so a script can end itself or another in the middle of a
  // callback. finish sets ended only afterwards, so the closing calls made during the destruction
  // do not count as late ones.
  static void destroy(SceneObject* object) { SceneObject::destroyAtOnce(object); }
  static void frame(float seconds) { Engine::runFrame(seconds); }
};
MEMBERS(TestStage) { return {METHOD(open), METHOD(find), METHOD(show), METHOD(destroy), METHOD(frame)}; }

// Each call a panel gets adds a letter to heard, and fault reads them in order: NIASEUDX passes,
// NIASEE hears E twice, and NIASEDU is updated while closed. hear clears a plan before acting on
// it, so an act that leads to the same call again does not repeat itself. At most nine panels and
// nine questions keep a round finite. check first judges the order, then destroys every panel,
// expects silence from then on, and finds leaked scripts through a table with weak keys.
constexpr char panels[] = R"(
local Stage, Loop, bus, boxes = Host.TestStage, Host.MainLoopScript, Host.EventMgr.Instance, Host.MessageBox.Instance
Host.replace(Loop, {})
Host.replace(Host.MessageBox, {})
local state, made  -- this round's, and the panel whose script is being made

function frames(count, seconds)
  for _ = 1, count do
    Stage.frame(seconds)
    Loop.LaunchUpdateHandler(EUpdatePriority.Realtime)
    bus:Update()
  end
end

local function finish(panel)
  Stage.destroy(panel.object)
  panel.ended = true
end
local acts = {
  finish,
  function(panel) Stage.show(panel.object, false) end,
  function(panel) Stage.show(panel.object, false) Stage.show(panel.object, true) end,
  function(panel, a) finish(state[a % #state + 1]) end,
  function(panel, a) Stage.show(state[a % #state + 1].object, a % 2 == 0) end,
  function(panel, a) state:Open(a) end,
  function() state:Ask() end,
  function() boxes:OK() end,
  function() error 'an accident' end,
}
--- Notes a call, and does what is planned for it.
local function hear(panel, call)
  panel.object = panel.object or Stage.find(panel.name)
  panel.heard = panel.heard .. (panel.ended and call:find '[NIASEU]' and '!' or '') .. call
  local act = panel.plan == call and acts[panel.act]
  if not act then return end
  panel.plan = nil
  act(panel, panel.act * 7 + #panel.heard)
end

-- N: made, I: knows its component, A: awake, S: started, E and D: opened and closed, U: updated, X: ended; e and u: called by
-- what it has registered while it was open.
Panel = setmetatable({}, {__call = function(class)
  local panel = made
  local script = setmetatable({panel = panel}, {__index = class})
  state.scripts[script] = panel.name
  hear(panel, 'N')
  return script
end})
for call, name in pairs {I = 'OnInitLuaMono', A = 'Awake', S = 'Start', U = 'Update', X = 'OnDestroy'} do
  Panel[name] = function(self) hear(self.panel, call) end
end
function Panel:OnEnable()
  self.event, self.update = function() hear(self.panel, 'e') end, function() hear(self.panel, 'u') end
  bus:RegisterEvent(5, self.event)
  Loop.AddUpdateHandler(EUpdatePriority.Realtime, self.update)
  hear(self.panel, 'E')
end
function Panel:OnDisable()
  bus:UnRegisterEvent(5, self.event)
  Loop.DelUpdateHandler(self.update)
  hear(self.panel, 'D')
end

local function fault(heard)
  if heard:find '!' then return 'is called after its end' end
  local open, ended = false, false
  local before, calls = heard:match '^(N?I?A?)(.*)$'
  if calls ~= '' and not before:find 'A' then return 'is called before it wakes' end
  for call in calls:gmatch '.' do
    if ended and call ~= 'e' and call ~= 'u' then return 'is called after its end' end
    if call:find '[NIA]' or call == 'E' == open and call:find '[ED]' then return 'hears ' .. call .. ' twice' end
    if call == 'U' and not open then return 'is updated while it is closed' end
    open, ended = call == 'E' or open and call ~= 'D', ended or call == 'X'
  end
end

model = {steps = {}}
function model.make()
  state = {scripts = setmetatable({}, {__mode = 'k'}), asked = 0, answered = 0}
  function state:Open(a, b)
    if #self == 9 then return end
    made = {name = 'Panel' .. #self + 1, heard = ''}
    if b then made.plan, made.act = ('NIASEDUXeu'):sub(a % 10 + 1, a % 10 + 1), b % #acts + 1 end
    table.insert(self, made)
    Stage.open(made.name)
  end
  function state:Ask()
    if self.asked == 9 then return end
    self.asked = self.asked + 1
    boxes:CreateMsgBox('', function() self.answered = self.answered + 1 end, nil)
  end
  state:Open(0)
  return state
end
function model.steps.open(state, a, b) state:Open(a, b) end
function model.steps.openOther(state, a, b) state:Open(a, b) end
function model.steps.show(state, a, b) Stage.show(state[a % #state + 1].object, b % 2 == 0) end
function model.steps.destroy(state, a) finish(state[a % #state + 1]) end
function model.steps.tell() bus:PushEvent(5, nil) end
function model.steps.ask(state) state:Ask() end
function model.steps.answer() boxes:OK() end

function model.check(state)
  frames(2, 0.02)
  for _, panel in ipairs(state) do
    local wrong = fault(panel.heard)
    if wrong then return panel.name .. ' ' .. wrong .. ': ' .. panel.heard end
    panel.plan = nil
  end
  for _ = 1, 9 do boxes:OK() end
  if boxes.m_CurMessageBox or state.answered ~= state.asked then return 'a question has no answer' end
  for _, panel in ipairs(state) do
    Stage.destroy(panel.object)
    panel.heard = ''
  end
  bus:PushEvent(5, nil)
  frames(2, 0.02)
  for i, panel in ipairs(state) do
    if panel.heard ~= '' then return panel.name .. ' hears ' .. panel.heard .. ' after its end' end
    state[i] = nil
  end
  made = nil
  for _ = 1, 2 do collectgarbage() end
  local _, left = next(state.scripts)
  return left and 'the script of ' .. left .. ' stays in memory'
end)";

TEST(ScreensAtRandom, AreCalledInOrderAndLeaveNothing) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  EXPECT_EQ(lua(randomSteps) + lua(panels), "");
  // make opens a panel before any step, since the steps pick one with a % #state + 1, which would
  // fail on an empty list. For a new panel a chooses the call and b the act: a = 4 and b = 0 give
  // the fifth letter, E, and the first act, finish, so that panel destroys itself in its own
  // OnEnable.
  EXPECT_EQ(lua("return explore(model, 1, 400)"), "kept");
  // The scene goes before the Lua state that its script instances live in.
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
