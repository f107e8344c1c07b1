// Components with which developers try out calls from scripts to the client, and from the client to scripts.
#include <deque>

#include "engine/binding/kept_values.h"
#include "engine/binding/map.h"
#include "engine/drawing/gui.h"
#include "luahost/script_class.h"

namespace dance {
namespace {

// One list of properties, expanded with KEPT in the class and with KEPT_MEMBERS in its member
// list, so an entry added here reaches both.
#define PERSION_VALUES(VALUE) VALUE(std::string, Name, name_, {}) VALUE(int, Age, age_, 0)
class Persion : public Object {
  CLASS(Persion, Object)
 public:
  Persion() { HOTFIX_NEW(); }
  PERSION_VALUES(KEPT)
  void PrintInfo() {
    HOTFIX(PrintInfo);
    engine_log::info("A script calls Persion: " + get_Name() + ", " + std::to_string(get_Age()));
  }
};

class AddFunc : public Object {
  CLASS(AddFunc, Object)
 public:
  AddFunc() { HOTFIX_NEW(); }
  // Both start at 0, so Add gives 0 until SetParam or a script sets them.
  float A = 0, B = 0;
  void SetParam(float a, float b) { HOTFIX(SetParam, a, b); A = a, B = b; }
  float Add() { HOTFIX(Add); return A + B; }
};

// First in, first out: Enqueue adds at the back, while Peek and Dequeue work at the front.
class NumberQueue : public Object {
  PLAIN_CLASS(NumberQueue, Object)
 public:
  static constexpr std::string_view typeName = "Queue";
  int get_Count() const { return int(numbers_.size()); }
  void Enqueue(int number) { numbers_.push_back(number); }
  int Peek() const {
    // Calling front on an empty deque is undefined behaviour, so this check has to come first.
    if (numbers_.empty()) throw std::out_of_range("the queue is empty");
    return numbers_.front();
  }
  int Dequeue() {
    // Goes through Peek, so an empty queue throws before anything is removed.
    const int first = Peek();
    numbers_.pop_front();
    return first;
  }

 private:
  std::deque<int> numbers_;
};
MemberList NumberQueue::members() { return {READONLY(Count), METHOD(Enqueue), METHOD(Peek), METHOD(Dequeue)}; }

class CommDataTest : public Object {
  CLASS(CommDataTest, Object)
 public:
  CommDataTest() { HOTFIX_NEW(); }
  std::vector<int> NumList;
  // Made with the object, as is PersionDict, so both can be used without being set first.
  Shared<NumberQueue> NumQueue = make<NumberQueue>();
  std::vector<Shared<AddFunc>> AddFuncList;
  Shared<Map> PersionDict = make<Map>();
  void ShowNumList() {
    HOTFIX(ShowNumList);
    for (const int number : NumList) engine_log::error("A script calls ShowNumList: " + std::to_string(number));
  }
};

// The handler names are the ones that TestCtrl sends to m_TestMono, so a new name has to be
// entered in both places.
const ScriptClass scriptSamples[] = {
    {.name = "MyLuaTestCode", .base = extends<LuaBehaviourAll>(), .fields = {{"NumA", 100}, {"NumB", 200}},
     .handlers = {"AddFunc1", "AddFunc2", "AddFunc3", "InvokeFunc"}}};

class TestCtrl : public Component {
  CLASS(TestCtrl, Component)
 public:
  TestCtrl() { HOTFIX_NEW(); }
  Handle<SceneObject> m_TestObj;
  Handle<LuaBehaviourAll> m_TestMono;

  void OnGUI() override {
    HOTFIX(OnGUI);
    needGui();
    // Both handles are needed: if either is empty, no button is drawn at all.
    if (!m_TestObj || !m_TestMono) return;
    const auto pressed = [](const char* caption, float x, float y) { return guiButton(caption, {x, y, 140, 80}); };
    // Read once, so that the caption and the new state come from the same value.
    const bool on = m_TestObj->get_activeSelf();
    if (pressed(on ? "Disenable" : "Enabel", 50, 350)) m_TestObj->SetActive(!on);
    if (pressed("Destroy", 200, 50)) SceneObject::destroy(m_TestObj.get());
    const std::pair<const char*, float> calls[] = {{"AddFunc1", 50}, {"AddFunc2", 150}, {"AddFunc3", 250}, {"InvokeFunc", 450}};
    // m_TestMono is tested again at each press, as the Destroy button just above may have emptied
    // it.
    for (auto& [function, y] : calls)
      if (pressed(function, 50, y) && m_TestMono) m_TestMono->receive(function, {});
  }
};

MEMBERS(Persion) { return {PERSION_VALUES(KEPT_MEMBERS) METHOD(PrintInfo), CONSTRUCTOR()}; }
MEMBERS(AddFunc) { return {FIELD(A), FIELD(B), METHOD(SetParam), METHOD(Add), CONSTRUCTOR()}; }
MEMBERS(CommDataTest) {
  return {FIELD(NumList), FIELD(AddFuncList), FIELD(PersionDict), FIELD(NumQueue), METHOD(ShowNumList), CONSTRUCTOR()};
}
MEMBERS(TestCtrl) { return {FIELD(m_TestObj), FIELD(m_TestMono), HIDDEN(OnGUI), HOST_CONSTRUCTOR}; }

}  // namespace
}  // namespace dance
