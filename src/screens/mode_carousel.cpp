// The buttons of the dance modes, which go round as a finger drags over them. Each place has its own scale and touch area. The
// buttons drift towards the next place. As soon as one of them arrives, all head for the place after that. In a scene file:
//
//   {"class": "BoxCollider", ...}, {"class": "SelectModePannel"}
//
// on the object whose children are the buttons: "Mode1", "Mode2" and so on.
#include "engine/leaving.h"
#include "engine/physics/collider.h"
#include "foundation/log/client_log.h"
#include "foundation/text/parse.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {
namespace {

class SelectModePannel : public Component {
  CLASS(SelectModePannel, Component)
 public:
  class MoveObjAttribute;
  using Buttons = std::vector<Shared<MoveObjAttribute>>;
  SelectModePannel() { HOTFIX_NEW(); }
  Buttons m_MoveObjAttributeLst;
  float m_fClipRange = 5000;  // used by scripts only
  int MouseDirection = -1;    // 1: the last drag went to the right, 0: it didn't
  bool bFirstOpen = true;     // nobody has dragged the buttons yet

  Vector2 get_fStep() { HOTFIX(get_fStep); return m_fStep; }
  void set_fStep(Vector2 value) { HOTFIX(set_fStep, value); m_fStep = value; }

  void Awake() override { HOTFIX(Awake); Init(); }
  void OnDrag(Vector2 delta);
  void OnPress(bool isPressed);

 private:
  void Init();
  int SortByName(MoveObjAttribute* a, MoveObjAttribute* b);
  void MovePosstion();
  void MoveLstLeft();
  void MoveLstRight();
  void ChangeScale() { HOTFIX(ChangeScale); }
  void fixModePos();
  void setFirstTargets();
  /// Returns how many buttons exchange their targets when one has arrived: all, but at most eight.
  std::size_t turning() const { return std::min<std::size_t>(m_MoveObjAttributeLst.size(), 8); }

  Vector2 m_fStep;
};

class SelectModePannel::MoveObjAttribute : public Object {
  CLASS(MoveObjAttribute, Object)
 public:
  MoveObjAttribute() { HOTFIX_NEW(); }
  Vector3 normalPos, normalScale;
  Vector3 nextPos, nextScale, nextBoxSize;
  Handle<Transform> Obj;
  bool bArrive = false;
  Handle<BoxCollider> box;

  void exchangeTargets(MoveObjAttribute& other) {
    std::swap(nextPos, other.nextPos);
    std::swap(nextScale, other.nextScale);
    std::swap(nextBoxSize, other.nextBoxSize);
  }
};

void SelectModePannel::Init() {
  HOTFIX(Init);
  m_MoveObjAttributeLst.clear();  // a clone starts with copies of the original's buttons
  bFirstOpen = true;
  for (auto* child : stayingChildren(owner())) {
    if (!child->get_activeSelf()) continue;
    auto button = make<MoveObjAttribute>();
    button->Obj = child->get_transform();
    button->normalPos = button->Obj->get_localPosition();
    button->normalScale = button->Obj->get_localScale();
    button->box = child->component<BoxCollider>();
    m_MoveObjAttributeLst.push_back(button);
  }
  // Sorted by hand: a script may replace the comparison, and std::sort needs a consistent one.
  auto& all = m_MoveObjAttributeLst;
  for (std::size_t i = 1; i < all.size(); ++i)
    for (auto at = i; at && SortByName(all[at], all[at - 1]) < 0; --at) std::swap(all[at], all[at - 1]);
}

int SelectModePannel::SortByName(MoveObjAttribute* a, MoveObjAttribute* b) {
  HOTFIX(SortByName, a, b);
  const auto number = [](const MoveObjAttribute& button) {
    std::string name = button.Obj->owner().get_name();
    for (std::size_t at; (at = name.find("Mode")) != name.npos;) name.erase(at, 4);
    return parseInteger<int>(name).value_or(0);
  };
  const int first = number(present(a)), second = number(present(b));
  return (first > second) - (first < second);
}

void SelectModePannel::OnDrag(Vector2 delta) {
  HOTFIX(OnDrag, delta);
  m_fStep = delta;
  MouseDirection = delta.x > 0;
  if (std::exchange(bFirstOpen, false)) setFirstTargets();
  MovePosstion();
  ChangeScale();
}

void SelectModePannel::setFirstTargets() {
  const auto& all = m_MoveObjAttributeLst;
  for (std::size_t i = 0; i < all.size(); ++i) {
    const auto& next = *all[(i + (MouseDirection ? 1 : all.size() - 1)) % all.size()];
    all[i]->nextPos = next.normalPos;
    all[i]->nextScale = next.normalScale;
    if (next.box) all[i]->nextBoxSize = next.box->size;
  }
}

void SelectModePannel::MovePosstion() {
  HOTFIX(MovePosstion);
  const Buttons all = m_MoveObjAttributeLst;  // a copy, as the log may run a script that changes the list
  for (auto& button : all) {
    if (!button->Obj) continue;
    const glm::vec3 target = button->nextPos, place = button->Obj->get_localPosition();
    button->Obj->set_localPosition(place + (target - place) / 10.f);
    button->Obj->set_localScale(button->nextScale);
    if (button->box && button->nextBoxSize != Vector3()) button->box->size = button->nextBoxSize;
    const float left = glm::length(target - place) * 0.9f;
    ClientLog::Instance->LogEx(left);
    if (left <= 10) button->bArrive = true;
  }
  if (std::ranges::none_of(all, [](auto& button) { return button->bArrive; })) return;
  MouseDirection == 1 ? MoveLstRight() : MoveLstLeft();
  for (auto& button : all) {
    button->bArrive = false;
    if (button->Obj) button->Obj->set_localScale(button->nextScale);
  }
}
void SelectModePannel::MoveLstRight() {
  HOTFIX(MoveLstRight);
  for (std::size_t i = 1; i < turning(); ++i) m_MoveObjAttributeLst[i - 1]->exchangeTargets(*m_MoveObjAttributeLst[i]);
}
void SelectModePannel::MoveLstLeft() {
  HOTFIX(MoveLstLeft);
  for (std::size_t i = turning(); i-- > 1;) m_MoveObjAttributeLst[i]->exchangeTargets(*m_MoveObjAttributeLst[i - 1]);
}

void SelectModePannel::OnPress(bool isPressed) {
  HOTFIX(OnPress, isPressed);
  if (isPressed) return;
  m_fStep = {};
  fixModePos();
}
void SelectModePannel::fixModePos() {
  HOTFIX(fixModePos);
  if (bFirstOpen) return;
  for (auto& button : Buttons(m_MoveObjAttributeLst))
    if (button->Obj) TweenPosition::Begin(&button->Obj->owner(), 0.5f, 0.f, button->nextPos, false, false);
}

MEMBERS(SelectModePannel) {
  return {FIELD(m_MoveObjAttributeLst), FIELD(m_fClipRange), FIELD(MouseDirection), FIELD(bFirstOpen), PROPERTY(fStep),
          HIDDEN_FIELD(m_fStep), METHOD(OnDrag), METHOD(OnPress), HIDDEN(Awake), HIDDEN(Init), HIDDEN(SortByName),
          HIDDEN(MovePosstion), HIDDEN(MoveLstLeft), HIDDEN(MoveLstRight), HIDDEN(ChangeScale), HIDDEN(fixModePos),
          HOST_CONSTRUCTOR};
}
MEMBERS(SelectModePannel::MoveObjAttribute) {
  return {FIELD(normalPos), FIELD(normalScale), FIELD(nextPos), FIELD(nextScale), FIELD(Obj), FIELD(bArrive), FIELD(box),
          FIELD(nextBoxSize), CONSTRUCTOR()};
}

}  // namespace
}  // namespace dance
