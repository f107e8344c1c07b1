/*
 * Builds a runway from the children of its object and keeps track of where the show is on it. Init
 * turns the path points into legs with signs, layParts divides the legs into parts with times and
 * facings, and Reset starts the first leg. From then on NextPoint moves from leg to leg, begin
 * sets up the state of the current one, and CheckFrameNode hands out its cues as they fall due.
 * Turns run separately, as an update handler of the main loop that has to be removed before the
 * script goes.
 */
#include "shows/runway/show_script.h"

#include "engine/log.h"
#include "luahost/main_loop_script.h"

namespace dance {

static bool isPathPoint(const SceneObject& child) { return child.get_name().find("PathPoint") != std::string::npos; }
// The size is read anew in each round and no iterator is held, so the loop stays valid if the list
// changes while a child is switched off.
static void hideChildren(const SceneObject& object) {
  for (std::size_t i = 0; i < object.children().size(); ++i) object.children()[i]->SetActive(false);
}
/// A rotation that nobody has set is all zeros.
static bool isSet(const Quaternion& q) { return q != Quaternion(0, 0, 0, 0); }

// Collects the signs on a point, in the order of its components. The times are copied into the
// cue, so a later change of the sign's mOffsetTime doesn't move a cue that exists already.
static Shared<LineData> legFrom(const SceneObject& point) {
  auto leg = make<LineData>();
  for (Component* component : point.components()) {
    if (!component->classInfo().is(classOf<RunwaySign>())) continue;
    auto& sign = static_cast<RunwaySign&>(*component);
    const auto cue = make<FrameNoteData>();
    cue->mStartTime = sign.mOffsetTime, cue->mContinueTime = sign.mTime, cue->mFashionShowSign = &sign;
    leg->mFrameNoteDataList.push_back(cue);
  }
  return leg;
}

void ShowScript::Awake() {
  HOTFIX(Awake);
  // Hides what is below the marker, not the marker itself: Init skips inactive children and would
  // not find it.
  for (std::size_t i = 0; i < owner().children().size(); ++i)
    if (const auto& child = *owner().children()[i]; !isPathPoint(child)) hideChildren(child);
}
void ShowScript::OnDestroy() {
  HOTFIX(OnDestroy);
  // The handler refers to this script, so it must not outlive it.
  StopRotation();
  LuaBehaviour::OnDestroy();
}

// Can run again, as it first drops all that it built before. Inactive children are left out, so
// switching a point off takes it out of the way. If several children aren't path points, the last
// one becomes the marker. Entry i of the legs belongs to entry i of the points, which layParts
// relies on.
void ShowScript::Init() {
  HOTFIX(Init);
  mChildList.clear(), mLineDataList.clear(), mLineFrameNoteList.clear();
  mCurrLineData = nullptr, mCube = nullptr, mLineRenderer = nullptr;
  std::vector<Vector3> points;
  for (std::size_t i = 0; i < owner().children().size(); ++i) {
    SceneObject& child = *owner().children()[i];
    if (!child.get_activeInHierarchy()) continue;
    if (isPathPoint(child)) {
      mLineDataList.push_back(legFrom(child));
      mChildList.emplace_back(&child);
      points.push_back(child.get_transform()->get_localPosition());
    } else {
      mCube = &child;
      HideCube();
    }
  }
  if (!mCube || points.size() < 2) {
    engine_log::warning(owner().path() + ": a runway needs " + (mCube ? "two path points" : "a marker"));
    // Without legs, NextPoint, GetNextPoint and GotoFashionShow find nothing to do.
    mLineDataList.clear(), mCube = nullptr;
    return;
  }
  // The parts have to exist before Reset, because begin copies them into the list of parts ahead.
  layParts(points);
  mRotationTime = 0.5f, mHalfRotationTime = 0.25f;
  Reset();
}

Shared<DrawLineTools::Groups> ShowScript::way(LineRenderer* line, const std::vector<Vector3>& points) const {
  DrawLineTools* const tools = DrawLineTools::getInstance();
  if (mMoveType == MoveType::Bezier) return tools->DrawBezier(line, points);
  return mMoveType == MoveType::CatmullRomSpline ? tools->DrawCatmullRomSpline(line, points) : tools->DrawLine(line, points);
}

// Leg i runs through the places of group i and ends at the first place of group i + 1, which is
// the next point itself. On a straight way, points 3 units apart give one part, which takes 2
// seconds at a speed of 1.5. The last point gets no parts, as it only ends the way. Parts are
// added to what a leg has, so the legs must be new.
void ShowScript::layParts(const std::vector<Vector3>& points) {
  const auto groups = way(nullptr, points);
  std::vector<Shared<SubLineData>> parts;
  for (std::size_t i = 0; i + 1 < points.size(); ++i) {
    std::vector<Vector3> places = groups->items.at(i)->items;
    places.push_back(groups->items.at(i + 1)->get_Item(0));
    auto& leg = *mLineDataList[i];
    for (std::size_t k = 0; k + 1 < places.size(); ++k) {
      const auto part = make<SubLineData>();
      const glm::vec3 way = glm::vec3(places[k + 1]) - glm::vec3(places[k]);
      part->mStartPosition = places[k], part->mDir = way;
      part->mTime = mSpeed > 0 ? glm::length(way) / mSpeed : 0;
      leg.mSrcLineList.push_back(part);
      parts.push_back(part);
    }
    leg.mTime = leg.GetAllSubLineTime();
  }

  // A part that is too short to have a direction faces like the next one. After the last part comes the first.
  const auto leads = [](auto& part) { return glm::length(glm::vec3(part->mDir)) > 0.001f; };
  // The rotation looks back against the direction of the way and is combined with this object's
  // own local rotation.
  const auto facing = [own = glm::quat(get_transform()->get_localRotation())](auto& part) {
    return glm::quat(lookRotation(-glm::vec3(part->mDir))) * own;
  };
  // Going backwards, a short part takes the facing found just before. Of parts a, b and c, a short
  // b faces like c, and a short c like a. That is why the search starts with the first part that
  // has a direction.
  const auto first = std::find_if(parts.begin(), parts.end(), leads);
  Quaternion next = facing(first == parts.end() ? parts.front() : *first);
  for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
    if (leads(*part)) next = facing(*part);
    (*part)->mAngle = next;
  }
  for (std::size_t i = 0; i < parts.size(); ++i) parts[i]->mNextAngle = parts[(i + 1) % parts.size()]->mAngle;

  for (auto& leg : mLineDataList) {
    if (leg->mSrcLineList.empty()) continue;
    const auto& start = *leg->mSrcLineList.front();
    leg->mStartPosition = start.mStartPosition, leg->mDir = start.mDir, leg->mAngle = start.mAngle;
  }
  // The last point has no part to copy from. Its angle stays all zeros, which isSet recognizes.
  mLineDataList.back()->mStartPosition = points.back();
}

// Starts from -1 because NextPoint counts up first and so arrives at leg 0 without using up a
// loop.
void ShowScript::Reset() {
  HOTFIX(Reset);
  mCurrLineIndex = -1;
  mCurrLineTime = 0;
  NextPoint(0);
  placeMarker();
}

// The time is what has already passed on the new leg. The last entry is only an end point, so the
// way starts over instead of entering it: with four points, leg 2 is followed by leg 0. Each such
// return uses up a loop, and when none is left the show ends, though leg 0 is still set up.
void ShowScript::NextPoint(float time) {
  HOTFIX(NextPoint, time);
  if (mLineDataList.size() < 2) return;
  if (++mCurrLineIndex + 1 >= int(mLineDataList.size())) {
    mCurrLineIndex = 0;
    if (--mCurrLoopNum <= 0) EndFashionShow();
  }
  begin(mCurrLineIndex, time);
}
// Index -1, before the first leg, gives entry 0, and so does an index past the end. Unlike
// NextPoint, this can return the last point.
Shared<LineData> ShowScript::GetNextPoint() {
  HOTFIX(GetNextPoint);
  const auto next = std::size_t(mCurrLineIndex + 1);
  return mLineDataList.empty() ? nullptr : mLineDataList[next < mLineDataList.size() ? next : 0];
}

// The list of parts ahead has to be refilled before NextSubLineData takes the first one from it.
// The leg is held by a shared pointer of its own, so it lives on even if the list of legs changes
// meanwhile.
void ShowScript::begin(int index, float time) {
  const Shared<LineData> leg = mLineDataList.at(std::size_t(index));
  mCurrLineIndex = index;
  mCurrLineData = leg;
  leg->CopyToCurrLineList();
  leg->NextSubLineData();
  leg->mCurrSubTime = time;
  mLineFrameNoteList.clear();
  // Runs over a copy, so the leg's list may change while a sign is being bound.
  for (const auto& cue : std::vector(leg->mFrameNoteDataList)) {
    if (!cue->mFashionShowSign) continue;
    cue->mFashionShowSign->BindHero(mDancePlayer, mCube);
    cue->mCurrTime = 0;
    mLineFrameNoteList.push_back(cue);
  }
  // A turn of mRotationTime that starts here is half done when the leg ends. With a half time of
  // 0.25, a leg of 2 seconds gives 1.75.
  mRotKeyTime = leg->mTime - mHalfRotationTime;
}

// Goes through all legs, so if several carry the number, the last of them stays the current one.
void ShowScript::GotoFashionShow(int lineNumber) {
  HOTFIX(GotoFashionShow, lineNumber);
  for (std::size_t i = 0; i < mLineDataList.size(); ++i) {
    const Shared<LineData> leg = mLineDataList[i];
    if (!leg->IsHaveLineNumber(lineNumber)) continue;
    become(LoopType::MAIN);
    // The change to MAIN may just have started a turn. It has to stop, as the marker is put
    // straight into its new position and rotation below.
    StopRotation();
    mCurrLineTime = 0;
    begin(int(i), 0);
    if (!mCube) continue;
    mCube->get_transform()->set_localPosition(leg->mStartPosition);
    if (isSet(leg->mAngle)) mCube->get_transform()->set_localRotation(leg->mAngle);
  }
}

// Hands out one cue at a time and removes it, so a caller repeats this until it gets null. Cues
// are taken in list order, not by time: with start times of 2 and 0.5, time 1 gives the second and
// leaves the first. A cue with start time 0 is not yet due at time 0.
Shared<FrameNoteData> ShowScript::CheckFrameNode(float time) {
  HOTFIX(CheckFrameNode, time);
  auto& cues = mLineFrameNoteList;
  const auto due = std::find_if(cues.begin(), cues.end(), [&](auto& cue) { return time > cue->mStartTime; });
  if (due == cues.end()) return nullptr;
  const Shared<FrameNoteData> cue = *due;
  cues.erase(due);
  return cue;
}

// Turns the marker to the current leg's facing, or to the next leg's if that is allowed for all
// legs or by a MIXROTATION sign on the next one. The turn starts from the marker's present
// rotation, so one that replaces an unfinished turn doesn't jump.
void ShowScript::StartRotation(bool next) {
  HOTFIX(StartRotation, next);
  const Shared<LineData> leg = next ? GetNextPoint() : mCurrLineData;
  if (!mCube || !leg || !leg->mCurrSubLineData) return;
  if (next && !mAutoMixRotationKey && !leg->IsHaveSign(FashionShowType::MIXROTATION)) return;
  mSrcQuaternion = mCube->get_transform()->get_localRotation();
  mTargetQuaternion = leg->mCurrSubLineData->mAngle;
  mCurrRotationTime = 0;
  MainLoopScript::AddUpdateHandler(EUpdatePriority::Realtime, TimeHandler::to<&ShowScript::updateRotation>(this));
}
void ShowScript::StopRotation() {
  HOTFIX(StopRotation);
  MainLoopScript::DelUpdateHandler(TimeHandler::to<&ShowScript::updateRotation>(this));
}
void ShowScript::updateRotation(float delta) {
  HOTFIX(updateRotation, delta);
  if (!mCube) return;
  mCurrRotationTime += delta;
  // With a turn of 0.5 seconds and steps of 0.2, the shares are 0.4 and 0.8; the third step is
  // past the end, so it sets the exact target and stops the handler.
  const bool turns = mCurrRotationTime <= mRotationTime;
  const float part = mRotationTime > 0 ? mCurrRotationTime / mRotationTime : 1;
  mCube->get_transform()->set_localRotation(turns ? lerp(mSrcQuaternion, mTargetQuaternion, part) : mTargetQuaternion);
  // The dancer gets the marker's rotation in the world, as the two need not have the same parent.
  if (mDancePlayer) mDancePlayer->get_transform()->set_rotation(mCube->get_transform()->get_rotation());
  if (!turns) StopRotation();
}

void ShowScript::StartFashionShow() {
  HOTFIX(StartFashionShow);
  mIsEndKey = false, mKey = true;
  // Kept so that EndFashionShow can turn the dancer back. If no show has started, it may still be
  // unset, which is tested there.
  if (mDancePlayer) mStartFashionShowRotation = mDancePlayer->get_transform()->get_rotation();
}
void ShowScript::EndFashionShow() {
  HOTFIX(EndFashionShow);
  mKey = false, mIsEndKey = true;
  if (mDancePlayer && isSet(mStartFashionShowRotation)) mDancePlayer->get_transform()->set_rotation(mStartFashionShowRotation);
}

// The marker goes to the current part first, as the dancer then takes its position in the world.
// HideCube needs the dancer to be set, and Reset starts the way again, which also hands the dancer
// to the signs of the first leg. Null only unbinds.
void ShowScript::BindHero(DancePlayer* dancePlayer) {
  HOTFIX(BindHero, dancePlayer);
  mDancePlayer = dancePlayer;
  if (!mDancePlayer) return;
  placeMarker();
  if (mCube) mDancePlayer->get_transform()->set_position(mCube->get_transform()->get_position());
  HideCube();
  Reset();
}
// The marker's children stay visible until there is a dancer to take their place.
void ShowScript::HideCube() {
  HOTFIX(HideCube);
  if (mDancePlayer && mCube) hideChildren(*mCube);
}
void ShowScript::placeMarker() {
  const auto part = mCurrLineData ? mCurrLineData->mCurrSubLineData : nullptr;
  if (!mCube || !part) return;
  mCube->get_transform()->set_localPosition(part->mStartPosition);
  mCube->get_transform()->set_localRotation(part->mAngle);
}

void ShowScript::become(LoopType state) {
  if (state == mCurrState) return;
  // Set before the call, because ChangeState reads it.
  mCurrState = state;
  ChangeState();
}
void ShowScript::ChangeState() {
  HOTFIX(ChangeState);
  if (mUseDefaultActionKey && mCurrState == LoopType::MAIN && mDancePlayer) StartRotation(false);
}
void ShowScript::StopHandUp() {
  HOTFIX(StopHandUp);
  // mHandUpState holds the state to go back to, and NONE means that no hand is up. It is cleared
  // before become runs, so ChangeState already finds it empty.
  if (mHandUpState != LoopType::NONE) become(std::exchange(mHandUpState, LoopType::NONE));
}

// The test also turns NaN away. Times that layParts has already worked out are not changed here.
void ShowScript::SetMoveSpeed(float speed) {
  HOTFIX(SetMoveSpeed, speed);
  if (speed > 0)
    mSpeed = speed;
  else
    engine_log::warning(owner().path() + ": nobody walks at a speed of " + Any(speed).toText());
}

// Lists each move once, in the order of first use: with idle 1, walk 2 and a sign that plays 2 and
// 3, the result is 1, 2, 3.
std::vector<int> ShowScript::GetAllActionId() {
  HOTFIX(GetAllActionId);
  std::vector<int> all;
  const auto add = [&](int id) { if (std::find(all.begin(), all.end(), id) == all.end()) all.push_back(id); };
  add(mDefaultIdleAction), add(mDefaultWalkAction);
  for (const RunwaySign* sign : owner().componentsBelow<RunwaySign>()) {
    if (sign->mType == FashionShowType::ChangeDefaultParameter) add(sign->mDefaultIdleAction), add(sign->mDefaultWalkAction);
    if (sign->mType == FashionShowType::PLAYACTION) std::for_each(sign->mActionIdList.begin(), sign->mActionIdList.end(), add);
  }
  return all;
}
// The time of one pass in milliseconds, cut to whole seconds: 12.7 seconds give 12000. Of the
// signs, only those of type SHOW add time, as the dancer's walk over the legs is counted already.
int ShowScript::GetTime() {
  HOTFIX(GetTime);
  float seconds = 0;
  for (auto& leg : mLineDataList) seconds += leg->mTime;
  for (const RunwaySign* sign : owner().componentsBelow<RunwaySign>())
    if (sign->mType == FashionShowType::SHOW) seconds += sign->mTime;
  return saturate<int>(std::trunc(double(seconds)) * 1000);
}

LineRenderer* ShowScript::line() {
  if (!mLineRenderer) mLineRenderer = owner().component<LineRenderer>();
  return mLineRenderer;
}
void ShowScript::DrawPathLine() {
  HOTFIX(DrawPathLine);
  if (!mShowLineKey) return ClearPathLine();
  if (!line()) return;
  // The children are looked through only while the list is empty, so points added later are not
  // drawn. The line uses positions in the world, whereas Init works with local ones.
  if (mLinePosList.empty())
    for (SceneObject* child : owner().children()) {
      if (isPathPoint(*child))
        mLinePosList.emplace_back(child);
      else
        mFictitiousPlayer = child;
    }
  std::vector<Vector3> points;
  // A point that is gone still counts, as the origin, so the number of points stays the same.
  for (auto& point : mLinePosList) points.push_back(point ? point->get_transform()->get_position() : Vector3());
  if (mFictitiousPlayer && !points.empty()) mFictitiousPlayer->get_transform()->set_position(points.front());
  way(line(), points);
}
void ShowScript::ClearPathLine() {
  HOTFIX(ClearPathLine);
  // line() looks the renderer up if need be and stores it in mLineRenderer, which is why the field
  // can be used right after.
  if (line()) mLineRenderer->points.clear();
}

MEMBERS(ShowScript) {
  return {FIELD(mLineDataList), FIELD(mRadius), FIELD(mShowLineKey), FIELD(mUseDefaultActionKey), FIELD(mDefaultWalkAction),
          FIELD(mDefaultIdleAction), FIELD(mSmoothNum), FIELD(mMoveType), METHOD(Init), BASE_CALL(Init), METHOD(Reset),
          METHOD(NextPoint), METHOD(GetNextPoint), METHOD(GotoFashionShow), METHOD(CheckFrameNode), METHOD(StartRotation),
          METHOD(StopRotation), METHOD(updateRotation), METHOD(StartFashionShow), METHOD(StopFashionShow),
          METHOD(ContinueFashionShow), METHOD(EndFashionShow), METHOD(BindHero), PROPERTY(DancePlayer), METHOD(getCurrState),
          METHOD(ChangeState), METHOD(StopHandUp), METHOD(isHandUp), METHOD(Show), METHOD(Hide), METHOD(isInitialData),
          METHOD(SetMainLine), METHOD(IsMainLine), METHOD(SetMoveSpeed), METHOD(SetIsAutoMixRotation), METHOD(GetAllActionId),
          METHOD(GetTime), METHOD(SetUpdateHandler), METHOD(RegisterEventTimeHandler), METHOD(UnregisterEventTimeHandler),
          METHOD(DrawPathLine), METHOD(ClearPathLine), HIDDEN(HideCube), HIDDEN(Awake), BASE_CALL(Awake), HIDDEN(OnDestroy),
          BASE_CALL(OnDestroy), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(mCurrState),
          HIDDEN_FIELD(mHandUpState), HIDDEN_FIELD(mChildList), HIDDEN_FIELD(mCube), HIDDEN_FIELD(mCurrLineIndex),
          HIDDEN_FIELD(mCurrLineTime), HIDDEN_FIELD(mCurrLineData), HIDDEN_FIELD(mLineFrameNoteList),
          HIDDEN_FIELD(mRotationTime), HIDDEN_FIELD(mHalfRotationTime), HIDDEN_FIELD(mSrcQuaternion),
          HIDDEN_FIELD(mTargetQuaternion), HIDDEN_FIELD(mCurrRotationTime), HIDDEN_FIELD(mRotKeyTime),
          HIDDEN_FIELD(mDancePlayer), HIDDEN_FIELD(mKey), HIDDEN_FIELD(mIsEndKey), HIDDEN_FIELD(mMainLine),
          HIDDEN_FIELD(mInitDataKey), HIDDEN_FIELD(mLineRenderer), HIDDEN_FIELD(mLinePosList), HIDDEN_FIELD(mFictitiousPlayer),
          HIDDEN_FIELD(mTimeHandler), HIDDEN_FIELD(mEventTimeHandler), HIDDEN_FIELD(mSpeed), HIDDEN_FIELD(mAutoMixRotationKey),
          HIDDEN_FIELD(mCurrLoopNum), HIDDEN_FIELD(mStartFashionShowRotation), HOST_CONSTRUCTOR};
}

}  // namespace dance
