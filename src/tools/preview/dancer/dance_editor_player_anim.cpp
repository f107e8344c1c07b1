/*
 * Plays, adds and stops clips on a group of animations together. The constructor collects the
 * animations below the root once, and the methods then go through that list. CrossFadePlayAnim
 * either fades to a clip or holds one pose of it, and in that case an event ends the pose later.
 */
#include "tools/preview/dancer/dance_editor_player_anim.h"

#include "engine/scene_object.h"
#include "foundation/events/event_mgr.h"
#include "foundation/text/number_text.h"
#include "tools/preview/dancer/preview_dancers.h"

namespace dance {

using OneAnimation = const Handle<Animation>&;

// Leaves the object active, even if it wasn't before. RefreshPlayAnim plays its clip only after
// this, when the object is on again.
void findBonesAnew(const Animation& animation) {
  const Handle<SceneObject> object(&animation.owner());
  object->SetActive(false);
  object->SetActive(true);
}

DanceEditorPlayerAnim::DanceEditorPlayerAnim(SceneObject* root, PreviewDancers* player) : danceMian(player) {
  if (root)
    for (auto* found : root->componentsBelow<Animation>(true)) anims.push_back(found);
  HOTFIX_NEW(root, player);
}

void DanceEditorPlayerAnim::PlayAnim(float speed, std::string name) {
  HOTFIX(PlayAnim, speed, name);
  // The first animation speaks for all: while it plays, the call does nothing. CrossFadePlayAnim
  // has no such test.
  if (!anims.empty() && anims[0] && anims[0]->get_isPlaying()) return;
  each([&](OneAnimation one) {
    auto* const state = one->GetState(name);
    if (!state) return;
    state->speed = speed;
    one->Play(name);
    engine_log::error("!!! PlayAni: " + name + "   length:" + Number(state->clip->get_length()).toText());
  });
}

void DanceEditorPlayerAnim::CrossFadePlayAnim(std::string name, float speed, float fadeSeconds, float seekSeconds) {
  HOTFIX(CrossFadePlayAnim, name, speed, fadeSeconds, seekSeconds);
  each([&](OneAnimation one) {
    const Shared<AnimationState> state(one->GetState(name));
    if (!state) return engine_log::error("Can not find the anim : " + name);
    state->speed = speed;
    // Any value but 0 jumps to that time without a fade, and fadeSeconds is then unused.
    if (seekSeconds == 0) {
      state->playing = false;  // if the same dance comes again before it is quite over, it has to start again
      one->CrossFade(name, fadeSeconds);
      return;
    }
    one->Play(name);
    state->time = seekSeconds;
    state->speed = 0;  // or it would move on until the event stops it
    one->advance(0);   // shows the pose now, as the event may come before the frame
    EventMgr::get_Instance()->PushEvent([one, state, speed](const Any&) {
      // Play and RefreshPlayAnim set no speed, so a state left at 0 would stand still there. The
      // state is kept alive by its Shared, but the animation may be gone by now and is tested.
      state->speed = speed;
      if (one) one->Stop();
    }, {});
  });
}

void DanceEditorPlayerAnim::AddClip(std::string name, AnimationClip* clip) {
  HOTFIX(AddClip, name, clip);
  each([&](OneAnimation one) {
    // The layer is set only where the clip was added, and only if there is a PreviewDancers to set
    // it.
    if (one->AddClip(clip, name) && danceMian) danceMian->SetAnimatinLayer(one.get(), name);
  });
}

void DanceEditorPlayerAnim::Stop() {
  HOTFIX(Stop);
  each([](OneAnimation one) { one->Stop(); });
}
void DanceEditorPlayerAnim::Play() {
  HOTFIX(Play);
  each([](OneAnimation one) { one->Play(one->playing); });
}

void DanceEditorPlayerAnim::RefreshPlayAnim(std::string name) {
  HOTFIX(RefreshPlayAnim, name);
  each([&](OneAnimation one) {
    findBonesAnew(*one);
    one->Play(name);
  });
}
void DanceEditorPlayerAnim::Refresh() {
  HOTFIX(Refresh);
  each([](OneAnimation one) { findBonesAnew(*one); });
}

void DanceEditorPlayerAnim::Foreach(Callback<void(Handle<Animation>)> action) {
  HOTFIX(Foreach, action);
  if (action) each(action);
}

MEMBERS(DanceEditorPlayerAnim) {
  return {FIELD(anims), FIELD(danceMian), METHOD(PlayAnim), METHOD(CrossFadePlayAnim), METHOD(AddClip), METHOD(Stop),
          METHOD(Play), METHOD(RefreshPlayAnim), METHOD(Refresh), METHOD(Foreach), CONSTRUCTOR(SceneObject*, PreviewDancers*)};
}

}  // namespace dance
