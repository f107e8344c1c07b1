/*
 * Turns the touches and the mouse of each frame into messages to the objects under them. The
 * running cameras share one `Fingers`, whose `step` handles keys first, then each touch through
 * `follow`, then the resting mouse, tips and the wheel. `follow` keeps a `Contact` per finger from
 * press to release, and `objectAt` finds what lies under it. A message may destroy objects, change
 * the selection or disable the last camera, so objects are held in handles that are tested again
 * before use.
 */
#include "widgets/events/event_camera.h"

#include <algorithm>
#include <optional>

#include "engine/drawing/gui.h"
#include "engine/engine.h"
#include "engine/layers.h"
#include "engine/system_facts.h"
#include "engine/physics/pointed.h"
#include "widgets/panel.h"

namespace dance {

namespace {
std::vector<EventCamera*> eyes;  // all running event cameras
}

/// Follows the mouse and all fingers on the screen.
class Fingers {
 public:
  void step() {
    // Each event camera calls this in each frame; the first call does the work for all of them.
    if (std::exchange(frame_, gameClock.frame) == gameClock.frame) return;
    // Keys come first, as a touch may select another object.
    if (!input.typed.empty())
      if (auto* selected = EventCamera::get_selectedObject()) selected->send("OnInput", input.typed);
    // Looks up the selection anew for each key, as the answer to one key may select another
    // object.
    for (const int key : {Input::Up, Input::Down, Input::Left, Input::Right, Input::Tab, Input::Escape})
      if (auto* selected = EventCamera::get_selectedObject(); selected && input.pressed(key)) selected->send("OnKey", key);
    std::vector<Shared<Contact>> followed;
    // The index and the copy keep this loop valid even if a message changes the list of touches.
    for (std::size_t i = 0; i < input.touches.size(); ++i) followed.push_back(follow(Touch(input.touches[i])));
    if (EventCamera::follower && !followed.empty()) EventCamera::follower(followed);
    // Something else may have moved under a resting mouse.
    if (input.touches.empty() && input.pointedBy == mouse) hover(mouse_, objectAt(input.pointer));
    showTip();
    // After the hover above, so the wheel goes to what is under the mouse now.
    if (input.wheel != 0 && mouse_) mouse_->send("OnScroll", input.wheel);
  }
  bool holds(const SceneObject* object) const {
    return mouse_.get() == object ||
           std::ranges::any_of(contacts_, [&](auto& c) { return c->current.get() == object; });
  }
  void clear() {
    // Others may still hold these contacts, so they are marked as over before the list lets go of
    // them. No object gets a message.
    for (auto& contact : contacts_) contact->phase = Touch::Ended, contact->free = false;
    contacts_.clear();
    mouse_ = nullptr;
  }

 private:
  static constexpr std::int64_t mouse = -1;
  static constexpr double doubleClickTime = 0.25, tooltipTime = 1;

  /// How far a touch may go before it becomes a drag.
  static float tremble(const Contact& c) {
    // A mouse may go 8 pixels; on a screen 720 pixels high, a finger may go 24.
    return c.finger == mouse ? 8.f : float(systemFacts.screenHeight) / 30;
  }

  static SceneObject* objectAt(Vector2 place) {
    if (guiHoldsPointer()) return nullptr;
    auto cameras = eyes;
    // The highest depth is asked first, and cameras of equal depth keep the order in which they
    // were enabled. A camera that hits nothing leaves the place to the next one.
    std::ranges::stable_sort(cameras, std::greater(), [](auto* eye) { return depthOf(*eye); });
    for (auto* eye : cameras) {
      auto* camera = eye->owner().component<Camera>();
      if (!camera || !camera->running() || camera->target) continue;
      if (const auto hit = first(pointed::colliders(*camera, place), eye->layers)) {
        // These outlast the search: a later miss leaves the camera and point of the last hit in
        // place.
        EventCamera::camera_ = camera;
        EventCamera::hit_ = hit->point;
        return &hit->collider->owner();
      }
    }
    return nullptr;
  }
  static int depthOf(const EventCamera& eye) {
    auto* camera = eye.owner().component<Camera>();
    return camera ? camera->depth : 0;
  }

  /// The nearest hit that a panel doesn't clip away; of equally near ones, the object that is drawn last.
  static std::optional<RayHit> first(const std::vector<RayHit>& hits, int layers) {
    std::optional<RayHit> best;
    for (auto& hit : hits) {
      // The mask keeps the shift within the 32 bits of `layers`.
      if (!hit.collider || !(layers & 1 << (hit.collider->owner().get_layer() & 31))) continue;
      // Relies on the hits being sorted from near to far. After a hit at 2, one at 2.00005 still
      // competes by drawing order, while one at 2.001 ends the search.
      if (best && hit.distance > best->distance + 1e-4f) break;
      const auto* panel = hit.collider->owner().componentAbove<Panel>();
      if (panel && panel->running() && !panel->IsVisible(hit.point)) continue;
      if (!best || Panel::drawnBefore(best->collider->owner(), hit.collider->owner())) best = hit;
    }
    return best;
  }

  Shared<Contact> follow(const Touch& touch) {
    auto known = std::ranges::find(contacts_, touch.finger, [](auto& c) { return c->finger; });
    // A new touch replaces a leftover contact with the same number. A touch that is already under
    // way but unknown, as after `clear`, gets a contact with no pressed object, so it sends no
    // press, drag or click.
    if (touch.phase == Touch::Began || known == contacts_.end()) {
      if (known != contacts_.end()) contacts_.erase(known);
      contacts_.push_back(make<Contact>());
      known = std::prev(contacts_.end());
      (*known)->finger = touch.finger;
    }
    const Shared<Contact> contact = *known;  // keeps the contact alive, as messages may clear the list
    const bool isMouse = touch.finger == mouse;
    // A finger on the screen takes over from the mouse, whose object stops being hovered.
    if (!isMouse && touch.phase == Touch::Began) hover(mouse_, nullptr);
    contact->phase = touch.phase;
    contact->position = touch.position;
    contact->delta = touch.moved;
    contact->total = {contact->total.x + touch.moved.x, contact->total.y + touch.moved.y};
    EventCamera::touch_ = contact.get();
    // The new object is stored before any message goes out, so that listeners find it in the
    // contact. For the mouse, `mouse_` plays the part of `before`, as it also hovers with no
    // button down.
    Handle<SceneObject> before = std::exchange(contact->current, objectAt(touch.position));
    hover(isMouse ? mouse_ : before, contact->current.get());
    if (touch.phase == Touch::Began) press(*contact);
    // Before the release, so that the movement of the last frame still reaches the object.
    drag(*contact);
    if (touch.phase == Touch::Ended) {
      release(*contact);
      if (!isMouse) hover(contact->current, nullptr);
      std::erase(contacts_, contact);
    }
    contact->delta = touch.moved;  // `drag` has replaced it with the whole movement if a drag has just begun
    EventCamera::touch_ = nullptr;
    return contact;
  }

  static void press(Contact& c) {
    c.pressed = c.current;
    c.free = !guiHoldsPointer() && !(c.pressed && isInterfaceLayer(c.pressed->get_layer()));
    // Pressing elsewhere ends the selection at once, while the pressed object is selected on
    // release.
    if (c.pressed.get() != EventCamera::get_selectedObject()) EventCamera::set_selectedObject(nullptr);
    if (c.pressed) c.pressed->send("OnPress", true);
  }
  static void drag(Contact& c) {
    if (c.delta == Vector2{}) return;
    const bool starts = !c.dragStarted && std::hypot(c.total.x, c.total.y) > tremble(c);
    // A mouse that moves 5 pixels and then 4 passes the limit of 8 with the second step, and the
    // first OnDrag gets 9.
    if (starts) c.delta = c.total;  // the movement so far is part of the drag
    c.dragStarted |= starts;
    if (c.dragStarted && c.pressed) c.pressed->send("OnDrag", c.delta);
  }
  void release(Contact& c) {
    const Handle<SceneObject> object = c.pressed;
    if (object) object->send("OnPress", false);
    // The answer to OnPress may have destroyed the object.
    if (!object) return;
    // Lifted over something else: this is neither a selection nor a click, but a drop if a drag
    // had begun.
    if (object.get() != c.current.get()) {
      if (c.current && c.dragStarted) c.current->send("OnDrop", object);
      return;
    }
    EventCamera::set_selectedObject(object.get());
    if (c.clickMode == ClickMode::None || (c.clickMode == ClickMode::ByDistance && c.dragStarted)) return;
    if (object) object->send("OnClick");
    const bool twice = clicked_.get() == object.get() && gameClock.realTime - clickedAt_ < doubleClickTime;
    if (twice && object) object->send("OnDoubleClick");
    // Forgetting the object after a double click makes a third quick click start a new pair.
    clicked_ = twice ? nullptr : object.get();
    clickedAt_ = gameClock.realTime;
  }

  /// Tells an object to show its tip once the mouse has rested on it, and to hide it when the mouse leaves.
  void showTip() {
    const bool moves = std::exchange(seenAt_, input.pointer) != input.pointer;
    if (moves || restsOn_.get() != mouse_.get()) restsOn_ = mouse_, restsSince_ = gameClock.realTime;
    // A tip that is already shown stays while the mouse moves about on its object. On another
    // object the wait of one second starts again.
    const bool shows = tip_.get() == mouse_.get() || gameClock.realTime - restsSince_ >= tooltipTime;
    pass("OnTooltip", tip_, shows ? mouse_.get() : nullptr);
  }
  static void hover(Handle<SceneObject>& from, SceneObject* to) { pass("OnHover", from, to); }
  static void pass(const char* message, Handle<SceneObject>& from, SceneObject* to) {
    if (from.get() == to) return;
    // The change is made before the messages, so a listener that causes the same change again gets
    // no second round. `now` is a handle because the old object's answer may destroy the new one.
    const Handle<SceneObject> old = std::exchange(from, to), now = to;
    if (old) old->send(message, false);
    if (now) now->send(message, true);
  }

  std::vector<Shared<Contact>> contacts_;
  Handle<SceneObject> mouse_, restsOn_, tip_, clicked_;
  Vector2 seenAt_;
  double clickedAt_ = -1, restsSince_ = 0;
  std::int64_t frame_ = -1;
};

namespace {
Fingers fingers;
}

void EventCamera::OnEnable() { eyes.push_back(this); }
void EventCamera::OnDisable() {
  std::erase(eyes, this);
  // With no camera left, `step` no longer runs, and old contacts would linger until another one is
  // enabled.
  if (eyes.empty()) fingers.clear();
}
void EventCamera::Update() { fingers.step(); }

void EventCamera::set_selectedObject(SceneObject* object) {
  if (selected_.get() == object) return;
  const Handle<SceneObject> old = std::exchange(selected_, object), now = object;
  if (old) old->send("OnSelect", false);
  if (now) now->send("OnSelect", true);
}

bool EventCamera::IsHighlighted(SceneObject* object) {
  // Without the null test, a mouse over nothing would match a null object in `holds`.
  return object && (selected_.get() == object || fingers.holds(object));
}

EventCamera* EventCamera::find(int layer) {
  // The first one enabled wins. Layer 5 is bit 32, which both the camera and the event camera must
  // have set.
  for (auto* eye : eyes)
    if (auto* camera = eye->owner().component<Camera>();
        camera && camera->layers & eye->layers & 1 << (layer & 31))
      return eye;
  return nullptr;
}

MEMBERS(Contact) {
  return {FIELD(finger),    FIELD(position),    FIELD(delta),   FIELD(total),
          FIELD(clickMode), FIELD(dragStarted), FIELD(pressed), FIELD(current)};
}
MEMBERS(EventCamera) {
  return {FIELD(layers), READONLY(currentTouch), READONLY(currentCamera), READONLY(lastHit), PROPERTY(selectedObject),
          METHOD(IsHighlighted), FIELD(submitKey0), FIELD(submitKey1)};
}

}  // namespace dance
