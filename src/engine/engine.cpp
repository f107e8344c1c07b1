#include "engine/engine.h"

#include <unordered_set>

#include "engine/binding/script_twin.h"
#include "engine/guard_call.h"
#include "engine/leaving.h"
#include "engine/routine.h"

namespace dance {

namespace {

struct Roster {  // the running components that have this per-frame call, in the order they began to run; null where one left
  std::vector<Component*> list;
  std::size_t holes = 0;
};
struct Running {
  Handle<Component> component;
  Shared<Routine> routine;
  std::int64_t begun = gameClock.frame;  // the frame of its first step
  void stop() {
    if (const auto stopped = std::exchange(routine, nullptr)) stopped->state = Routine::Stopped;
  }
};

Roster rosters[Component::FrameCallCount];
std::vector<Handle<Component>> toStart, toRefresh;
std::vector<Component*> waking;  // components whose Awake is running
std::vector<Handle<Object>> toDestroy;
std::unordered_set<const Object*> going;  // the scene objects and components in `toDestroy`
std::vector<Object*> graveyard;  // destroyed in this frame, but not deleted yet: their code may still be running
std::vector<Running> routines;
std::function<void()> nextScene;
constinit std::vector<std::function<void()>> steps[Engine::MomentCount];  // some are added before main
int building = 0;
bool ending = false;
double fixedTime = 0;

constexpr void (Component::*calls[])() = {&Component::FixedUpdate, &Component::Update, &Component::LateUpdate,
                                          &Component::OnGUI};

/// Runs the steps of a moment. The frame goes on even when a step fails.
void run(Engine::Moment moment) {
  for (auto& step : steps[moment]) guardCall(step);
}

/// Destroys these siblings in order. The list is reversed first, so that each of them leaves from its end. Leaving from the
/// front of a very long list would move all the others each time.
void endAll(std::vector<SceneObject*>& siblings, std::size_t from = 0) {
  std::reverse(siblings.begin() + from, siblings.end());
  const std::vector ending(siblings.rbegin(), siblings.rend() - from);
  for (auto* each : ending) SceneObject::destroyAtOnce(each);
}

void bury() {
  for (auto* object : std::exchange(graveyard, {})) {
    going.erase(object);  // a new object may get the same address
    delete object;
  }
  endUnheld();
}

void endLeaving() {
  for (std::size_t i = 0; i < toDestroy.size(); ++i) SceneObject::destroyAtOnce(toDestroy[i].get());
  toDestroy.clear();
  going.clear();
}

void stepRoutines() {
  for (std::size_t i = 0, count = routines.size(); i < count; ++i) {
    if (routines[i].begun == gameClock.frame) continue;
    const auto component = routines[i].component;
    const auto routine = routines[i].routine;  // a copy, as the routine may be stopped while it runs
    bool goesOn = false;
    if (component && routine) guardCallback(*component, [&] { goesOn = routine->step(); });
    if (!goesOn) routines[i].stop();
  }
  std::erase_if(routines, [](const Running& r) { return !r.routine; });
}

}  // namespace

void Engine::at(Moment moment, std::function<void()> step) { steps[moment].push_back(std::move(step)); }
bool Engine::quitting() { return ending; }
int Engine::count(Component::FrameCall list) { return int(rosters[list].list.size() - rosters[list].holes); }

void Engine::runFrame(double realSeconds) {
  gameClock.advance(realSeconds);
  engine_log::deliver();
  for (const auto moment : {Sound, Input, Pointing, Network, HostNews}) run(moment);
  start();
  for (fixedTime += gameClock.delta; fixedTime >= Clock::fixedStep; fixedTime -= Clock::fixedStep) {
    walk(Component::FixedUpdates);
    run(FixedStep);
  }
  start();
  walk(Component::Updates);
  stepRoutines();
  for (const auto moment : {Animators, Timelines}) run(moment);
  start();
  walk(Component::LateUpdates);
  endLeaving();
  start();  // for components that were made while others were destroyed
  for (const auto moment : {Layout, Widgets, Drawing, Showing, FrameEnd}) run(moment);
  endLeaving();
  if (auto build = std::exchange(nextScene, nullptr)) {
    const auto leaving = std::stable_partition(tops.begin(), tops.end(), [](auto* top) { return top->keptAlive_; });
    endAll(tops, leaving - tops.begin());
    guardCall(build);
  }
  bury();
}

void Engine::walk(Component::FrameCall which) {
  auto& [list, holes] = rosters[which];
  if (holes) {
    std::size_t to = 0;
    for (auto* c : list)
      if (c) list[to++] = c, c->place_[which] = std::uint32_t(to);
    list.resize(to);
    holes = 0;
  }
  for (std::size_t i = 0, count = list.size(); i < count; ++i) {
    if (Component* const c = list[i]) guardCallback(*c, [&] { (c->*calls[which])(); });
  }
}

void Engine::start() {
  for (std::size_t i = 0; i < toStart.size(); ++i) {
    Component* c = toStart[i].get();
    if (!c || c->started_ || !c->running_) continue;
    c->started_ = true;
    guardCallback(*c, [c] { c->Start(); });
  }
  toStart.clear();
}

void Engine::enlist(Component& c) {
  if (!c.started_) toStart.push_back(&c);
  for (std::uint32_t i = 0; i < Component::FrameCallCount; ++i)
    if (c.classInfo().callbacks & 1u << i) {
      rosters[i].list.push_back(&c);
      c.place_[i] = std::uint32_t(rosters[i].list.size());
    }
}

void Engine::leave(Component& c) {
  for (std::uint32_t i = 0; i < Component::FrameCallCount; ++i)
    if (const auto place = std::exchange(c.place_[i], 0)) {
      rosters[i].list[place - 1] = nullptr;
      ++rosters[i].holes;
    }
}

void Engine::refresh(Component& c) {
  if (c.ending_ || !c.made_) return;  // a component that is still being made is refreshed once it is complete
  if (std::ranges::find(waking, &c) != waking.end()) return;  // its Awake may hide and show it: only the result counts
  if (building) {
    toRefresh.push_back(&c);
    return;
  }
  const Handle<Component> still = &c;
  if (c.owner_->activeInScene_ && !c.awake_) {
    c.awake_ = true;
    waking.push_back(&c);
    guardCallback(c, [&] { c.Awake(); });
    waking.pop_back();
  }
  if (!still) return;
  const bool wanted = c.enabled_ && c.owner_->activeInScene_;
  if (wanted == c.running_) return;
  c.running_ = wanted;
  wanted ? enlist(c) : leave(c);
  guardCallback(c, [&] { wanted ? c.OnEnable() : c.OnDisable(); });
}

// An object's last callbacks may get here again, by destroying the object itself or an ancestor.
void Engine::end(Component& c) {
  if (std::exchange(c.ending_, true)) return;
  if (c.running_) {
    c.running_ = false;
    leave(c);
    guardCallback(c, [&] { c.OnDisable(); });
  }
  if (c.awake_) guardCallback(c, [&] { c.OnDestroy(); });
  c.retire();
  graveyard.push_back(&c);
}

void Engine::end(SceneObject& object) {
  if (std::exchange(object.ending_, true)) return;
  for (auto* c : std::vector(object.components_))
    if (c->alive() && c != object.transform_) end(*c);
  endAll(object.children_);
  end(*object.transform_);  // last, so that all other callbacks can still ask where the object is
  object.detach();
  object.retire();
  graveyard.push_back(&object);
}

Engine::Building::Building() { ++building; }
Engine::Building::~Building() {
  if (--building) return;
  for (auto& component : std::exchange(toRefresh, {}))
    if (component) refresh(*component);
}

void Engine::changeScene(std::function<void()> build) { nextScene = std::move(build); }

template <class F>
void Engine::everywhere(const F& call) {
  for (auto* object : std::vector(tops))
    if (object->alive())
      for (auto* o : object->tree())
        for (auto* c : std::vector(o->components_))
          if (c->alive() && c->awake_) guardCallback(*c, [&] { call(*c); });
}
void Engine::applicationFocus(bool has) {
  everywhere([=](Component& c) { c.OnApplicationFocus(has); });
}
void Engine::applicationPause(bool paused) {
  everywhere([=](Component& c) { c.OnApplicationPause(paused); });
}
void Engine::quit() {
  if (std::exchange(ending, true)) return;
  everywhere([](Component& c) { c.OnApplicationQuit(); });
}

void Engine::clear() {
  nextScene = nullptr;
  endAll(tops);
  routines.clear();
  toStart.clear();
  toDestroy.clear();
  going.clear();
  bury();
  ending = false;
  fixedTime = 0;
}

Shared<Routine> Component::startRoutine(Shared<Routine> routine) {
  if (!routine || !routine->MoveNext()) return routine;
  routine->state = Routine::RunByComponent;
  routines.push_back({this, routine});
  return routine;
}
void Component::stopRoutine(Shared<Routine> routine) {
  for (auto& each : routines)
    if (each.routine == routine) each.stop();
}

void SceneObject::destroy(Object* object) {
  if (!object) return;
  toDestroy.push_back(object);
  if (object->classInfo().sceneOwned) going.insert(object);
}
bool isLeaving(const Object& object) { return going.contains(&object); }
std::vector<SceneObject*> stayingChildren(const SceneObject& parent) {
  auto all = parent.children();
  std::erase_if(all, [](auto* child) { return isLeaving(*child); });
  return all;
}

}  // namespace dance
