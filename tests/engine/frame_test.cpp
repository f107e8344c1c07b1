// The frame: order of calls, failures, destruction, routines, messages and clones.
#include "engine/engine.h"
#include "engine/routine.h"
#include "heard_log.h"
#include "script.h"

namespace dance {
namespace {

std::string seen;
std::string last;  // the call in which a probe destroys its object
Shared<Routine> inner();

class Probe : public Component {
  PLAIN_CLASS(Probe, Component)
 public:
  std::string tag = "p";
  Handle<SceneObject> target;
  std::vector<Handle<Probe>> friends;
  std::function<void()> opened;
  // Destroys its own object in the middle of the call that last names, so the engine has to get
  // along with an object that ends while it is being called.
  void say(const char* what) {
    seen += tag + "." + what + " ";
    if (last == what) SceneObject::destroyAtOnce(&owner());
  }
  void Awake() override { say("awake"); }
  void OnEnable() override {
    say("enable");
    if (opened) opened();
  }
  void Start() override {
    say("start");
    if (tag == "begins") startRoutine(inner());
  }
  void FixedUpdate() override { say("fixed"); }
  void Update() override {
    say("update");
    if (tag == "bad") throw std::runtime_error("broken");
  }
  void LateUpdate() override { say("late"); }
  void OnDisable() override { say("disable"); }
  void OnDestroy() override {
    say("destroy");
    EXPECT_TRUE(owner().component<Transform>()) << "it may ask where it stood";
    EXPECT_THROW(SceneObject::create("late", &owner()), std::invalid_argument) << "it would stay behind";
  }
  void click() { say("click"); }
  void finish() { SceneObject::destroyAtOnce(&owner()); }
  void drag(float by) { seen += tag + ".drag" + std::to_string(int(by)) + " "; }
};
// Clones get the fields listed here, and scripts can call finish. click and drag are hidden, yet
// send still finds them by name.
MEMBERS(Probe) { return {FIELD(tag), FIELD(target), FIELD(friends), METHOD(finish), HIDDEN(click), HIDDEN(drag)}; }

/// A component whose constructor scripts replace.
class TestMaker : public Component {
  CLASS(TestMaker, Component)
 public:
  TestMaker() { HOTFIX_NEW(); }
};
MEMBERS(TestMaker) { return {HOST_CONSTRUCTOR}; }

class Frame : public testing::Test {
 protected:
  // The clock starts at zero too, because time left over from another test would shift the frame
  // in which a fixed step falls.
  void SetUp() override { seen.clear(), last.clear(), gameClock = {}; }
  void TearDown() override { Engine::clear(); }
  std::string take() { return std::exchange(seen, {}); }
};

TEST_F(Frame, CallsComponentsInOrder) {
  auto& object = SceneObject::create("A");
  object.add<Probe>();
  auto& child = SceneObject::create("B", &object);
  // It is inactive before the probe is added, so Awake waits until the child is turned on.
  child.SetActive(false);
  child.add<Probe>().tag = "c";
  EXPECT_EQ(take(), "p.awake p.enable ");
  Engine::runFrame(0.02);
  EXPECT_EQ(take(), "p.start p.fixed p.update p.late ");
  child.SetActive(true);
  EXPECT_EQ(take(), "c.awake c.enable ");
  // 0.01 seconds are not enough for another fixed step, so that call is missing. Both updates run
  // before the first late call.
  Engine::runFrame(0.01);
  EXPECT_EQ(take(), "c.start p.update c.update p.late c.late ");
  object.component<Probe>()->set_enabled(false);
  object.SetActive(false);
  EXPECT_EQ(take(), "p.disable c.disable ");
  SceneObject::destroy(&object);
  // destroy has only marked the object, so the child can still be put into a handle. Both end
  // within the next frame, and the handle then becomes empty.
  Handle<SceneObject> kept = &child;
  Engine::runFrame(0.01);
  EXPECT_EQ(take(), "p.destroy c.destroy ");
  EXPECT_FALSE(kept);
}

TEST_F(Frame, ScreensWakeOnceAllInThemIsActive) {
  auto& screen = SceneObject::create("screen");
  auto& closed = SceneObject::create("closed", &screen);
  auto& list = SceneObject::create("list", &screen);
  screen.SetActive(false);
  for (auto* each : {&screen, &closed, &list}) each->add<Probe>().tag = each->get_name();
  // Runs inside the screen's OnEnable, when the whole tree already counts as active but the
  // children's probes have not woken. The closed one is turned off before its turn and must not
  // wake at all, and the exception must not keep the list from waking.
  screen.component<Probe>()->opened = [&] {
    EXPECT_TRUE(list.get_activeInHierarchy());
    closed.SetActive(false);
    throw std::runtime_error("the others wake all the same");
  };
  screen.SetActive(true);
  EXPECT_EQ(take(), "screen.awake screen.enable list.awake list.enable ");
}

TEST_F(Frame, ObjectsMayEndInAnyOfTheirCalls) {
  const struct {
    const char *call, *calls;
  } cases[] = {
      {"awake", "p.awake p.destroy "},
      {"enable", "p.awake p.enable p.disable p.destroy "},
      {"start", "p.awake p.enable p.start p.disable p.destroy "},
      {"update", "p.awake p.enable p.start p.update p.disable p.destroy "},
      {"disable", "p.awake p.enable p.start p.update p.late p.disable p.destroy "},
      {"destroy", "p.awake p.enable p.start p.update p.late p.disable p.destroy "},
  };
  for (auto& c : cases) {
    last = c.call;
    const Handle<SceneObject> object = &SceneObject::create("A");
    object->add<Probe>();
    Engine::runFrame(0.001);
    // The handle is empty if the object ended during the frame. Otherwise this brings about the
    // disable call, in which the object may end as well, and destroy then gets an empty handle.
    // The frames are too short for a fixed step.
    if (object) object->SetActive(false);
    SceneObject::destroy(object);
    Engine::runFrame(0.001);
    EXPECT_FALSE(object);
    EXPECT_EQ(take(), c.calls) << c.call;
  }
}

TEST_F(Frame, GoesOnAfterAFailure) {
  std::string logged;
  const engine_log::Listener listener([&](std::string message, std::string, LogType type) {
    logged += nameOf(type) + " " + message;
    throw std::runtime_error("the listener fails, too");
  });
  engine_log::messages().add(listener);
  auto& object = SceneObject::create("A");
  object.add<Probe>().tag = "bad";
  object.add<Probe>();
  take();
  // The failure ends only that one call: the other probe is still updated, and the failing one
  // still gets its late call. The listener's own exception must not stop the frame or be logged in
  // turn.
  Engine::runFrame(0.001);
  engine_log::messages().remove(listener);
  EXPECT_EQ(take(), "bad.start p.start bad.update p.update bad.late p.late ");
  EXPECT_EQ(logged, "Exception /A (Probe): broken");
}

TEST_F(Frame, PrintsOnceWhatFailsInEachFrame) {
  const HeardLog log;
  // Message and place together tell problems apart, so the first two are printed separately. Three
  // rounds of three make 9 messages for listeners but only three for the error output.
  const std::pair<const char*, const char*> problems[] = {{"one fails", "here"}, {"one fails", "there"}, {"another fails", ""}};
  testing::internal::CaptureStderr();
  for (int i = 0; i < 3; ++i)
    for (auto& [problem, place] : problems) engine_log::exception(ScriptError(problem, place));
  EXPECT_EQ(testing::internal::GetCapturedStderr(),
            "LuaException: one fails\nhere\nLuaException: one fails\nthere\nLuaException: another fails\n");
  EXPECT_EQ(std::ranges::count(log.lines, '\n'), 9) << "who listens hears each";
}

Shared<Routine> inner() {
  seen += "inner ";
  co_await nextFrame();
  seen += "done ";
}
Shared<Routine> outer() {
  seen += "outer ";
  co_await inner();
  co_await seconds(0.5f);
  seen += "end ";
}

TEST_F(Frame, RoutinesWaitAndEndWithTheirComponent) {
  auto& object = SceneObject::create("A");
  object.get_transform()->startRoutine(outer());
  EXPECT_EQ(take(), "outer ");
  // The outer routine ran up to its first wait when it was started. The first frame begins the
  // inner one, the second ends it and starts the wait of 0.5 seconds. After 0.3 more that is not
  // over, after 0.6 it is.
  Engine::runFrame(0.1);
  Engine::runFrame(0.1);
  EXPECT_EQ(take(), "inner done ");
  Engine::runFrame(0.3);
  EXPECT_EQ(take(), "");
  Engine::runFrame(0.3);
  EXPECT_EQ(take(), "end ");
  object.get_transform()->startRoutine(outer());
  SceneObject::destroy(&object);
  Engine::runFrame(1);
  Engine::runFrame(1);
  EXPECT_EQ(take(), "outer inner ");
  setGlobal("r", Any(outer()));
  // Lua works out the calls from left to right. The outer routine stops at the inner one, which is
  // then moved by hand to its wait and to its end. The outer one goes on to its seconds and then
  // ends, since MoveNext does not wait for the time to pass.
  EXPECT_EQ(lua("return r:MoveNext(), r.Current:MoveNext(), r.Current:MoveNext(), r:MoveNext(), r:MoveNext()"), "true true false true false");
}

TEST_F(Frame, RoutinesThatBeginInAFrameGoOnInTheNext) {
  SceneObject::create("A").add<Probe>().tag = "begins";
  take();
  // The inner routine runs up to its wait within Start. It would be wrong to resume it in the same
  // frame, so "done" comes only in the next one, between update and late.
  Engine::runFrame(0.001);
  EXPECT_EQ(take(), "begins.start inner begins.update begins.late ");
  Engine::runFrame(0.001);
  EXPECT_EQ(take(), "begins.update done begins.late ");
}

TEST_F(Frame, ScriptsWriteRoutines) {
  const HeardLog log;
  auto& object = SceneObject::create("A");
  setGlobal("c", object.get_transform());
  lua(R"(seen = ''
    local function say(text) seen = seen .. text coroutine.yield() end
    local function blink() say('on ') say('off ') end
    c:startRoutine(function() blink() coroutine.yield(blink) say('end ') error('late') end)
    ended = coroutine.create(blink)
    c:startRoutine(ended)
    stopped = c:startRoutine(function() while true do say('. ') end end))");
  const auto frame = [] {
    Engine::runFrame(0.1);
    return lua("local s = seen seen = '' return s");
  };
  // Each routine runs to its first yield when started, which gives "on on . ", and the frame adds
  // "off off . ". In the next frame the first routine only begins to wait for blink, so nothing is
  // written until the frame after.
  EXPECT_EQ(frame(), "on on . off off . ");
  // Only the engine still holds the first routine's function, so this shows that a collection
  // doesn't take it away.
  lua("c:stopRoutine(stopped) collectgarbage()");
  EXPECT_EQ(frame(), "");
  EXPECT_EQ(frame(), "on ");
  EXPECT_EQ(frame(), "off ");
  EXPECT_EQ(frame(), "end ");
  EXPECT_EQ(log.lines, "");
  EXPECT_EQ(frame(), "");
  EXPECT_TRUE(log.has("late")) << log.lines;

  EXPECT_EQ(lua("return c:startRoutine(ended):MoveNext()"), "false");
  EXPECT_EQ(lua("return c:startRoutine()"), "nil");
  EXPECT_TRUE(lua("c:startRoutine(coroutine.running())").starts_with("ERROR"));
  EXPECT_TRUE(lua("c:startRoutine(function() coroutine.yield(5) end)").ends_with("Routine expected, got number"));
  // The first part runs within startRoutine, before r is set. MoveNext then resumes it, and the
  // call to itself from inside must be refused.
  EXPECT_TRUE(lua("local r r = c:startRoutine(function() coroutine.yield() r:MoveNext() end) r:MoveNext()")
                  .ends_with("a routine can not go on while it runs"));
  lua("c:startRoutine(function() coroutine.yield() end)");
  vm::close();
  Engine::runFrame(0.1);
}

TEST_F(Frame, WhoWaitsForAStartedRoutineOnlyLooksOn) {
  setGlobal("c", SceneObject::create("A").get_transform());
  // The second routine waits for one that the component already moves. If waiting moved it as
  // well, the numbers would advance twice in a frame. One number is written at the start and one
  // in the first frame, hence "12".
  lua(R"(function wait(times)
      seen = ''
      counting = c:startRoutine(function() for i = 1, times do seen = seen .. i coroutine.yield() end end)
      c:startRoutine(function() coroutine.yield(counting) seen = seen .. ' end' end)
    end)");
  const auto after = [](int frames) {
    while (frames--) Engine::runFrame(0.1);
    return lua("return seen");
  };
  lua("wait(3)");
  EXPECT_EQ(after(1), "12");
  EXPECT_EQ(after(3), "123 end");
  lua("wait(9)");
  EXPECT_EQ(after(1), "12");
  // Stopping counts as an end for whoever waits, who would otherwise wait forever.
  lua("c:stopRoutine(counting)");
  EXPECT_EQ(after(3), "12 end");
}

TEST_F(Frame, MessagesReachHiddenMethodsByName) {
  auto& object = SceneObject::create("A");
  object.add<Probe>();
  SceneObject::create("B", &object).add<Probe>().tag = "c";
  take();
  object.send("click", 5);  // a method without parameters takes a message that carries a value
  // Going down, the object itself is told before its child; going up, the child is told before its
  // parent. The whole number 4 is converted for the float parameter.
  object.send("drag", 3.f, true, SceneObject::Reach::Descendants);
  object.child("B")->send("drag", 4, true, SceneObject::Reach::Ancestors);
  object.send("nothing");
  EXPECT_EQ(take(), "p.click p.drag3 c.drag3 c.drag4 p.drag4 ");
  auto& pair = SceneObject::create("Pair");
  for (const char* name : {"d", "e"}) SceneObject::create(name, &pair).add<Probe>().tag = name;
  take();
  last = "click";  // each object is destroyed when it is told, and the next one is told all the same
  pair.send("click", {}, true, SceneObject::Reach::Descendants);
  EXPECT_EQ(take(), "d.click d.disable d.destroy e.click e.disable e.destroy ");
}

TEST_F(Frame, CloneTurnsInnerReferences) {
  auto& outside = SceneObject::create("Out");
  auto& object = SceneObject::create("A");
  auto& child = SceneObject::create("B", &object);
  auto& probe = child.add<Probe>();
  probe.target = &object;
  probe.friends = {&probe, nullptr};
  auto& second = object.add<Probe>();
  second.target = &outside;
  object.get_transform()->set_localPosition({1, 2, 3});
  // The copy goes inside the tree that is being copied and must not be copied again itself.
  // References into the tree turn to the copies, while those to objects outside stay.
  auto& copy = object.clone(&child);
  auto* copied = copy.child("B")->component<Probe>();
  EXPECT_EQ(copied->target, &copy);
  EXPECT_EQ(copied->friends[0], copied);
  EXPECT_EQ(copy.component<Probe>()->target, &outside);
  // The copy keeps its local place (1, 2, 3) under a parent that already stands at (1, 2, 3).
  EXPECT_EQ(copy.get_transform()->get_position(), Vector3(2, 4, 6));
  EXPECT_EQ(SceneObject::find("/A/B/A/B"), copy.child("B"));
  EXPECT_THROW(object.setParent(&copy), std::invalid_argument);
}

TEST_F(Frame, ClonesAreWholeWhateverEndsMeanwhile) {
  // Each case names the object that ends while A is being copied, and what the copy then holds. A
  // itself is still copied whole when it ends, B and Last are left out, and when the row ends
  // nothing after A is added.
  const struct {
    const char *ends, *copies;
  } cases[] = {{"/Row/A", "A B C Last "}, {"/Row/B", "A C Last "}, {"/Row/C/Last", "A B C "}, {"/Row", "A "}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.ends);
    auto& row = SceneObject::create("Row");
    for (const char* name : {"A", "B", "C"}) SceneObject::create(name, &row).add<Probe>().target = &row;
    row.child("A")->add<TestMaker>();
    SceneObject::create("Last", row.child("C"));
    setGlobal("ending", &SceneObject::find(c.ends)->add<Probe>());
    // Cloning A constructs a new TestMaker, whose constructor now destroys the chosen object,
    // right in the middle of the copying.
    lua("Host.replace(Host.TestMaker, '.ctor', function() ending:finish() end)");
    auto& copy = row.clone();
    lua("Host.replace(Host.TestMaker, '.ctor')");
    std::string copies;
    for (auto* each : copy.tree())
      if (each != &copy) copies += each->get_name() + " ";
    EXPECT_EQ(copies, c.copies);
    const auto* last = copy.child("C");
    EXPECT_TRUE(!last || last->component<Probe>()->target.get() == &copy);
    Engine::clear();
  }
}

TEST_F(Frame, ManySiblingsEndInTheirOrderAndSoon) {
  SceneObject::create("First").keepAlive();
  auto& parent = SceneObject::create("Parent");
  // 100,000 objects go under one parent and as many to the top level, as both lists have to shrink
  // quickly. Only the first three of each have probes, which keeps the record short.
  for (auto* under : {&parent, static_cast<SceneObject*>(nullptr)})
    for (int i = 0; i < 100'000; ++i) {
      auto& each = SceneObject::create("", under);
      if (i < 3) each.add<Probe>().tag = std::to_string(i);
    }
  SceneObject::create("Last").keepAlive();
  Engine::runFrame(0);
  take();
  Engine::changeScene([] { SceneObject::create("New"); });
  const auto began = std::clock();
  Engine::runFrame(0);
  // std::clock counts processor time, so a busy machine matters less. Searching the whole list for
  // each object would take far longer.
  EXPECT_LT(double(std::clock() - began) / CLOCKS_PER_SEC, 2);
  const std::string ends = take(), three = "0.disable 0.destroy 1.disable 1.destroy 2.disable 2.destroy ";
  // The old scene still gets its last late calls before it ends. Then the parent's children go,
  // followed by those at the top, in the order they were made.
  EXPECT_TRUE(ends.ends_with("late " + three + three)) << ends;
  std::string names;
  for (auto* top : Engine::roots()) names += top->get_name() + " ";
  EXPECT_EQ(names, "First Last New ");
}

TEST_F(Frame, TransformsKeepTheirPlaceInTheWorld) {
  auto& parent = SceneObject::create("A");
  auto& child = SceneObject::create("B");
  parent.get_transform()->set_localEulerAngles({0, 90, 0});
  parent.get_transform()->set_localPosition({10, 0, 0});
  child.get_transform()->set_position({10, 0, 5});
  child.setParent(&parent);
  SceneObject::destroyAtOnce(child.get_transform());
  EXPECT_TRUE(child.get_transform()->alive()) << "no object is without one";
  const glm::vec3 local = child.get_transform()->get_localPosition();
  // The child stands 5 along the world's z from the parent. Turned back by the parent's 90 degrees
  // that is -5 along x, and its own rotation of 0 becomes -90, given as 270.
  EXPECT_NEAR(local.x, -5, 1e-4);
  EXPECT_NEAR(local.z, 0, 1e-4);
  const glm::vec3 angles = child.get_transform()->get_localEulerAngles();
  EXPECT_NEAR(angles.y, 270, 1e-3);
  for (const Vector3 e : {Vector3(30, 40, 50), Vector3(330, 10, 200), Vector3(0, 0, 90)}) {
    const glm::vec3 back = Quaternion::fromEuler(e).toEuler(), want = e;
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(back[i], want[i], 1e-2);
  }
}

TEST_F(Frame, GoesAtThePaceThatScriptsSet) {
  lua("Host.GameClock.timeScale = 0");
  Engine::runFrame(0.25);
  EXPECT_EQ(lua("return Host.GameClock.time, Host.GameClock.realTime"), "0.0 0.25");
  // An endless scale would ask for endless game time from one frame, so the engine has to limit
  // the step.
  lua("Host.GameClock.timeScale = math.huge");
  Engine::runFrame(0.25);
  EXPECT_LT(gameClock.time, 100) << "the fixed steps would never end";
  gameClock = {};
}

}  // namespace
}  // namespace dance
