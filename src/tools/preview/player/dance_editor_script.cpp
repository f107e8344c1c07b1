/*
 * Follows the tool's line and turns its time into dances. Update reads the line through
 * readDanceIni, which also loads another song or changes the pause, and passes a new time to
 * PlayAni. PlayAni picks the dance, leads over to the next one shortly before it begins, and
 * starts it through PlayAnimByIndex and startDance, once for each dancer. The methods share
 * m_curDance, where -1 means no dance, and m_CrossIndex, which keeps a dance from leading over
 * twice. Two line numbers, m_DanceIniVersion and m_DancePlayVersion, tell whether a line has been
 * dealt with.
 */
#include "tools/preview/player/dance_editor_script.h"

#include <cmath>

#include "engine/chance.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/gui.h"
#include "foundation/events/event_mgr.h"
#include "foundation/text/text_file.h"

namespace dance {

namespace {

constexpr float fading = 0.5f;  // seconds from one dance to the next
constexpr float startWindow = 0.1f;  // how late a dance can still start; after that, the tool has jumped into its middle

}  // namespace

void DanceEditorScript::Start() {
  HOTFIX(Start);
  SetFilePath();
  m_bLoading = true;
  m_bPause = false;
  m_curDance = -1;
  const auto take = [this](const char* name, auto& dancer, auto& driver, auto& animation) {
    dancer = SceneObject::find(name);
    if (!dancer) return;
    driver = make<DanceEditorPlayerAnim>(dancer.get(), this);
    animation = dancer->template component<Animation>();
  };
  take("Nude_Boy_AllBone", m_DancePlayerMale, m_MaleAnimCtr, m_MaleAnimation);
  take("Nude_Girl_AllBone", m_DancePlayerFemale, m_FemaleAnimCtr, m_FemaleAnimation);
  // The list of animations has to be there before LoadMICAnimation and reloadMusic, since both
  // look up their clip names in it.
  m_animitionArray = DanceEditorLoader::LoadAnimationList(m_pathActionList);
  m_MusicList = DanceEditorLoader::LoadMusicList(m_pathMusicList);
  m_CameraList = DanceEditorLoader::LoadCameraList(m_pathCameraList);
  InitMICModel();
  LoadMICAnimation();
  reloadMusic();
  m_bLoading = false;
  LoadCameraAssetByName(SceneObject::find("/CommonScript/CameraGroup"));
}

void DanceEditorScript::reloadMusic() {
  HOTFIX(reloadMusic);
  m_danceIdArr.clear();
  m_dynInputArr = DanceEditorLoader::LoadMusicXml(m_pathMusic);
  const Shared song(getDanceInfoByIndex(m_nMusicIndex));
  if (!song || !song->vDanceData) return;

  if (m_MusicList && song->sMusicInfo)
    for (auto& each : m_MusicList->items) {
      // The search doesn't stop at a match, so the last of several rows with the same id counts.
      auto* row = each.object<MusicListTabLine>();
      if (row && row->get<"M_wId">() == song->sMusicInfo->nID) m_CurMisicInfo = row;
    }

  const auto& endings = song->vEndingDance;
  const int count = endings ? endings->get_Count() : 0;
  m_vEndingDance.clear();
  // With three ending dances, the choice is between the first two. With one, max keeps the range
  // at one, so that dance is taken, and with none the id is 0. The two picks are independent and
  // may be the same.
  for (int i = 0; i < 2; ++i)  // the last ending dance is only used by songs that have no other
    m_vEndingDance.push_back(count ? endings->get_Item(int(chance::oneOf(std::size_t(std::max(count - 1, 1)))))->nId : 0);

  const auto load = [this](int position, bool leadsOver) {
    for (const bool male : {true, false}) {
      const std::string name = getDanceNameByIndex(position, male).value_or("");
      LoadAnimationAsset(name, position, male);
      if (leadsOver && !name.empty()) LoadAnimationAsset(name + "_ff", position, male);
    }
  };
  const int dances = song->vDanceData->get_Count();
  // The two positions past the chart are the ending dances picked above, so those must be chosen
  // first. With 10 dances, positions 10 and 11 are the endings, and they get no "_ff" clip to lead
  // over to them.
  for (int i = 0; i < dances + 2; ++i) load(i, i < dances);
  LoadAnimationAsset("playerpkg_b_idle", 0, true);
  LoadAnimationAsset("playerpkg_g_idle", 0, false);
}

void DanceEditorScript::Update() {
  HOTFIX(Update);
  EventMgr::get_Instance()->Update();
  // While bundles are still loading, the line isn't even read, so it is still new once the clips
  // are there.
  if (m_bundleCount != 0 || m_bLoading) return;
  const int time = readDanceIni();
  // The camera is looked up only when the time differs from the last one. The -1 for nothing new
  // also passes here, and StartPlayCameraData ignores it.
  if (time != m_CameraStartTime) {
    m_CameraStartTime = time;
    StartPlayCameraData(time);
  }
  if (time > 0) PlayAni(float(time) / 1000, true);
}

int DanceEditorScript::readDanceIni() {
  HOTFIX(readDanceIni);
  if (!isFile(m_pathDanceIni)) return -1;
  const std::string line = readText(m_pathDanceIni);
  if (line.empty()) return -1;
  std::vector<int> values;
  for (std::string_view left = line; values.size() < 4;) {
    const auto end = left.find('\t');
    values.push_back(parseInteger<int>(left.substr(0, end)).value_or(0));
    if (end == left.npos) break;
    left.remove_prefix(end + 1);
  }
  // A line with fewer than four fields counts as four zeros, rather than being used in part.
  if (values.size() < 4) values.assign(4, 0);

  if (values[2] != m_nCurMusicNumber) {
    m_nCurMusicNumber = values[2];
    reloadMusic();
  }
  // The pause is applied before the check of the line's number, so it also takes effect on a line
  // that was dealt with already.
  values[3] ? pauseMusic() : continueMusic();
  // PlayAni takes over the number only when it changes the dance outside a pause. Until then, the
  // same line gives its time again on every update.
  if (values[0] == m_DancePlayVersion) return -1;
  m_DanceIniVersion = values[0];
  return values[1];
}

void DanceEditorScript::pauseMusic() {
  HOTFIX(pauseMusic);
  // Only the change into the pause stops the drivers. Stopping them again on later updates would
  // wipe out the pose that PlayAni shows.
  if (std::exchange(m_bPause, true)) return;
  for (auto& driver : {m_MaleAnimCtr, m_FemaleAnimCtr})
    if (driver) driver->Stop();
}
void DanceEditorScript::continueMusic() {
  HOTFIX(continueMusic);
  if (!std::exchange(m_bPause, false)) return;
  for (auto& driver : {m_MaleAnimCtr, m_FemaleAnimCtr})
    if (driver) driver->Play();
}

void DanceEditorScript::StartPlayCameraData(int time) {
  HOTFIX(StartPlayCameraData, time);
  if (m_bDisableCamera || time <= 0 || m_bPause) return;
  auto* song = getDanceInfoByIndex(m_nMusicIndex);
  if (!song || !song->vCameraArray) return;
  const auto& cuts = song->vCameraArray->items;
  // The cameras are in order of time, so the first match is the nearest. With cameras at 0, 4000
  // and 9000, a time of 4500 gives index 2. Past the last camera, the index stays as it was.
  const auto next = std::ranges::find_if(cuts, [&](auto& cut) { return cut->nOffset >= time; });
  if (next != cuts.end()) m_curCameraIndex = int(next - cuts.begin());
}

/// Returns the last dance that has begun at that time, or -1.
int DanceEditorScript::danceAt(float time) {
  // With dances at 0, 4000 and 8000, a time of 5000 stops at the third and returns 1. At exactly
  // 4000 the result is still 0, because a dance counts as begun only after its offset. Without a
  // chart, the first offset is already never, and the result is -1.
  int next = 0;
  for (int begins; (begins = getDanceOffsetByIndex(next)) > 0 || next == 0; ++next)  // only the first may begin at 0
    if (begins == never || !(time > float(begins))) break;
  return next - 1;
}

void DanceEditorScript::PlayAni(float seconds, bool reset) {
  HOTFIX(PlayAni, seconds, reset);
  refreshUI(saturate<int>(seconds));
  const float time = std::round(seconds * 1000);  // whole ms, or a pause at a dance's beginning could already show that dance
  if (m_bPause) {
    // The pose is set once for each new time, not on every update of the pause.
    if (seconds != m_JumpOffset) {
      m_JumpOffset = seconds;
      m_curDance = danceAt(time);
      m_CrossIndex = -1;
      PlayAnimByIndex(0, seconds);
    }
    // With no current dance, the first call after the pause sees a change and chooses the dance
    // anew.
    m_curDance = -1;
    return;
  }

  const float speed = GetNextAnimSpeed();
  const int next = getDanceOffsetByIndex(m_curDance + 1);
  // If the next dance begins at 8000, the lead starts at 7500 at speed 1, and at 7750 at speed 2,
  // where the fade also takes only a quarter of a second. Before the first dance, both indices are
  // -1, so nothing leads over to it.
  if (next > 0 && m_CrossIndex != m_curDance && time >= float(next) - 1000 * fading / speed) {
    for (const bool male : {true, false}) leadOver(male, fading / speed);
    m_CrossIndex = m_curDance;
  }
  if (reset) {
    const int now = danceAt(time);
    // The dance goes on undisturbed as long as the time stays within it.
    if (now == m_curDance) return;
    engine_log::error("not same : " + std::to_string(now) + "    old:  " + std::to_string(m_curDance));
    m_CrossIndex = -1;
    m_curDance = now;
  }
  if (m_danceIdArr.empty()) return engine_log::error("Dont has anim data");
  // From here on, readDanceIni returns -1 for this line, until the tool writes one with another
  // number.
  m_DancePlayVersion = m_DanceIniVersion;
  if (m_curDance < 0) return engine_log::error("Index is error");
  const auto begins = float(getDanceOffsetByIndex(m_curDance));
  // A dance at 4000 still starts at 4.05 seconds, but not at 4.2. It remains the current dance
  // even then, so the next one is led over to as usual.
  if (time < begins || (seconds - startWindow) * 1000 > begins) return;
  engine_log::error("Cur Index : " + std::to_string(m_curDance));
  PlayAnimByIndex(0, 0);
}

void DanceEditorScript::leadOver(bool male, float seconds) {
  const auto name = getDanceNameByIndex(m_curDance + 1, male);
  auto& driver = male ? m_MaleAnimCtr : m_FemaleAnimCtr;
  if (driver && name) driver->CrossFadePlayAnim(clipOf(*name + "_ff"), 1, seconds, 0);
}

/// Returns the speed at which the dance's clip lasts as long as the chart says, or 1 when the clip or the dance has no length.
float DanceEditorScript::speedOf(const AnimationState& dance) {
  // The count is a divisor in startDance, so it must not be 0.
  if (m_nAnimClipCount == 0) m_nAnimClipCount = 1;
  const float length = dance.clip->get_length() * float(m_nAnimClipCount);
  const float lasts = float(getDanceTimeByIndex(m_curDance)) / 1000;
  // A clip of 4 seconds for a dance of 2000 ms runs at speed 2. The result is always above 0,
  // which PlayAni needs, as it divides by it.
  return length > 0 && lasts > 0 ? length / lasts : 1;
}

float DanceEditorScript::GetNextAnimSpeed() {
  HOTFIX(GetNextAnimSpeed);
  const auto name = getDanceNameByIndex(m_curDance, true);
  // The male dancer's clip sets the timing of the lead for both dancers, while startDance works
  // out the speed from each one's own clip.
  auto* dance = name && m_MaleAnimation ? m_MaleAnimation->GetState(clipOf(*name)) : nullptr;
  return dance ? speedOf(*dance) : 1;
}

void DanceEditorScript::PlayAnimByIndex(int index, float seek) {
  HOTFIX(PlayAnimByIndex, index, seek);
  // The clip number and the hand have to be set before startDance, because CheckSingAnimation
  // reads both.
  m_nCurrentPlayingAnimClip = 0;
  m_nCurrentPlayingAnimIndex = m_curDance;
  m_CurMICHand = GetDanceMICHandByIndex(m_curDance);
  for (const bool male : {true, false}) startDance(male, seek);
  ++m_nCurrentPlayingAnimClip;
}

void DanceEditorScript::startDance(bool male, float seek) {
  const std::string name = getDanceNameByIndex(m_curDance, male).value_or("");
  auto& animation = male ? m_MaleAnimation : m_FemaleAnimation;
  auto* state = animation ? animation->GetState(clipOf(name)) : nullptr;
  // Without the clip, this dancer keeps its state, microphone included. Only the male dancer's
  // miss is noted.
  if (!state) {
    if (male) m_errString.push_back("Obj Or Animition not found:  " + name);
    return;
  }
  const float speed = m_nAnimClipSpeed = speedOf(*state);
  // The bones get their names for this dance before its clip fades in.
  CheckSingAnimation(male);
  // Turns the time in the song into a time in the clip. For a dance that begins at 4000, a seek of
  // 6 means 2 seconds gone, which at speed 1.5 is 3 seconds into the clip. A seek of 0 stands for
  // a normal start.
  const float gone = seek == 0 ? 0 : seek - float(getDanceOffsetByIndex(m_curDance)) / 1000;
  if (auto& driver = male ? m_MaleAnimCtr : m_FemaleAnimCtr)
    driver->CrossFadePlayAnim(clipOf(name), speed, fading, gone * speed / float(m_nAnimClipCount));
  auto* dance = getDanceByIndex(m_curDance);
  // Ending dances have no entry in the chart's list, so during them the dancers keep facing as
  // before.
  if (dance) SetFacePos(male ? m_DancePlayerMale : m_DancePlayerFemale, dance->bFaceToFace, male);
}

void DanceEditorScript::refreshUI(int seconds) {
  HOTFIX(refreshUI, seconds);
  // The label is searched for until it turns up, and then kept.
  if (!m_MusicLabel)
    if (auto* object = SceneObject::find("/UI Root (2D)/UICamera/Anchor/UIRootPanel/TimeLabel"))
      m_MusicLabel = object->component<UILabel>();
  if (!m_MusicLabel || m_bPause) return;
  std::string text;
  if (auto* song = getDanceInfoByIndex(m_nMusicIndex)) {
    // A song without this part shows zeros. The seconds aren't padded: 125 seconds appear as
    // "2:5".
    const auto info = song->sMusicInfo ? song->sMusicInfo : make<DanceEditorMusicInfo>();
    text = "MusicId: " + std::to_string(info->nID) + "  Level:" + std::to_string(info->nLevel) +
           "  Time:" + std::to_string(seconds / 60) + ":" + std::to_string(seconds % 60) +
           "  DanceId:" + std::to_string(getDanceIdByIndex(m_curDance));
  }
  m_MusicLabel->set_text(toUtf16(text));
}

void DanceEditorScript::OnGUI() {
  HOTFIX(OnGUI);
  needGui();
  guiText("MusicID:    Level:     Time:     DanceID:     ", {0, 10, 1000, 20});
  if (guiButton("DisableCamera", {0, 50, 100, 30})) {
    // The camera goes back to its parent's origin once, at the click. The flag then keeps
    // StartPlayCameraData from choosing cameras. It is set from the beginning, until PlayCamera
    // clears it.
    if (auto* camera = Camera::get_main()) {
      camera->get_transform()->set_localPosition({});
      camera->get_transform()->set_localRotation(Quaternion());
    }
    m_bDisableCamera = true;
  }
  if (guiButton("PlayCamera", {0, 100, 100, 30})) m_bDisableCamera = false;
}

MEMBERS(DanceEditorScript) {
  return {FIELD(m_runMode), HIDDEN_FIELD(m_bLoading), HIDDEN_FIELD(m_bPause), HIDDEN_FIELD(m_bDisableCamera),
          HIDDEN_FIELD(m_CameraStartTime), HIDDEN_FIELD(m_curCameraIndex), HIDDEN_FIELD(m_CameraList),
          HIDDEN_FIELD(m_nCurMusicNumber), HIDDEN_FIELD(m_CrossIndex), HIDDEN_FIELD(m_nCurrentPlayingAnimIndex),
          HIDDEN_FIELD(m_DanceIniVersion), HIDDEN_FIELD(m_DancePlayVersion), HIDDEN_FIELD(m_JumpOffset),
          HIDDEN_FIELD(m_nAnimClipCount), HIDDEN_FIELD(m_nAnimClipSpeed), HIDDEN_FIELD(m_MusicLabel),
          HIDDEN_FIELD(m_errString), METHOD(PlayAni), METHOD(GetNextAnimSpeed), METHOD(StartPlayCameraData), HIDDEN(Start),
          HIDDEN(Update), HIDDEN(OnGUI), HIDDEN(readDanceIni), HIDDEN(reloadMusic), HIDDEN(refreshUI), HIDDEN(pauseMusic),
          HIDDEN(continueMusic), HIDDEN(PlayAnimByIndex), HOST_CONSTRUCTOR};
}

}  // namespace dance
