/*
 * Adds up the rate of every frame and, when an interval runs out, turns the sum into the figures
 * that the static getters return. The label's text is renewed at the same moment, in builds that
 * show it. While sampling is on, each finished interval also adds its rate to a total, which
 * EndSampleAverageFPS divides, so the average is to be read after that call.
 */
#include "ui/text/label/display_fps.h"

#include "engine/clock.h"
#include "engine/next_number.h"
#include "engine/system_facts.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/format.h"
#include "platform/device/device_facts.h"
#include "ui/layout/root/ui_root.h"

namespace dance {

void DisplayFPS::BeginSampleAverageFPS() {
  HOTFIX_STATIC(BeginSampleAverageFPS);
  SampleTimes = 0;
  AverageFPS = TotalSampleFPS = 0;
  SampleFPS = true;
}
void DisplayFPS::EndSampleAverageFPS() {
  HOTFIX_STATIC(EndSampleAverageFPS);
  SampleFPS = false;
  // Without a complete interval since the beginning, the average stays 0.
  if (SampleTimes > 0) AverageFPS = TotalSampleFPS / float(SampleTimes);
}
float DisplayFPS::get_SampleAverageFPS() {
  HOTFIX_STATIC(get_SampleAverageFPS);
  return AverageFPS;
}
float DisplayFPS::GetRealTimeFPS() {
  HOTFIX_STATIC(GetRealTimeFPS);
  return RealTimeFPS;
}

void DisplayFPS::Start() {
  HOTFIX(Start);
  m_uiLabel = owner().component<UILabel>();
  if (!m_uiLabel) m_uiLabel = &owner().add<UILabel>();
  m_nWidth = systemFacts.screenWidth;
  m_nHeight = systemFacts.screenHeight;
  if (auto* root = owner().componentAbove<UIRoot>()) {
    const Vector2 design = root->get_manualHeight();
    const float height = root->onrequst ? design.y : design.x, edge = 10;
    // Positions count from the middle of the screen. With a height of 720 on a 1280 x 720 screen
    // this gives x = 10 - 640 = -630 and y = 360 - 10 = 350.
    get_transform()->set_localPosition({edge - height / 2 * float(m_nWidth) / float(m_nHeight), height / 2 - edge, 0});
  }
  timeleft = updateInterval;
}

void DisplayFPS::Update() {
  HOTFIX(Update);
  const float delta = gameClock.delta;
  if (delta <= 0) return;  // the game stands still
  timeleft -= delta;
  accum += gameClock.timeScale / delta;
  frames = nextNumber(frames);
  CurMaxDeltaTime = std::max(CurMaxDeltaTime, delta);
  if (timeleft > 0) return;
  // This is the mean of the frames' rates, not frames divided by time: frames of 10 and 40 ms give
  // (100 + 25) / 2 = 62.5.
  RealTimeFPS = accum / float(frames);
  MaxFrameTime = std::exchange(CurMaxDeltaTime, 0.f) * 1000;
  if (CommonDefines::VersionShowFPS() && m_uiLabel) m_uiLabel->set_text(toUtf16(details()));
  accum = 0;
  frames = 0;
  // Adding keeps the overshoot. An interval that ended 0.01 seconds late makes the next one that
  // much shorter.
  timeleft += updateInterval;
  if (SampleFPS) TotalSampleFPS += RealTimeFPS, SampleTimes = nextNumber(SampleTimes);
}

std::string DisplayFPS::details() {
  showMemTime -= gameClock.delta;
  if (showMemTime < 0) {
    showMemTime = 1;
    const int total = DeviceFacts::GetTotalMemory() / 1024;
    const std::int64_t free = callPhone<DeviceFacts>("GetFreeMemory").as<std::int64_t>() / (1024 * 1024);
    szMem = formatText("{0}SysMem : {1}; Free : {2}", ClampColor(float(free), 30, 50, false), total, free);
  }
  return formatText("{0}{1:F2} FPS    ", ClampColor(RealTimeFPS, 10, 30, false), RealTimeFPS) + szMem +
         formatText("{0} Max Time : {1}\n", ClampColor(MaxFrameTime, 100, 33.33f, true), int(MaxFrameTime));
}

// The limit t1 for bad values is tested before t2. With 10 and 30, a value of 8 is red, 25 yellow
// and 30 green, since a value equal to a limit isn't beyond it. With inverse, 100 and 33.33, a
// value of 50 is yellow.
std::string DisplayFPS::ClampColor(float value, float t1, float t2, bool inverse) {
  HOTFIX(ClampColor, value, t1, t2, inverse);
  const auto beyond = [=](float limit) { return inverse ? value > limit : value < limit; };
  return beyond(t1) ? szColorRed : beyond(t2) ? szColorYellow : szColorGreen;
}

MEMBERS(DisplayFPS) {
  return {METHOD(BeginSampleAverageFPS), METHOD(EndSampleAverageFPS), READONLY(SampleAverageFPS), METHOD(GetRealTimeFPS),
          FIELD(updateInterval), FIELD(ScreenRates), FIELD(MAX_ASPECT_RATE_DELTA), HIDDEN(Start), HIDDEN(Update),
          HIDDEN(ClampColor), HIDDEN_FIELD(timeleft), HIDDEN_FIELD(accum), HIDDEN_FIELD(frames), HIDDEN_FIELD(showMemTime),
          HIDDEN_FIELD(szMem), HIDDEN_FIELD(szColorRed), HIDDEN_FIELD(szColorYellow), HIDDEN_FIELD(szColorGreen),
          HIDDEN_FIELD(m_uiLabel), HIDDEN_FIELD(m_nWidth), HIDDEN_FIELD(m_nHeight), HIDDEN_FIELD(RealTimeFPS),
          HIDDEN_FIELD(MaxFrameTime), HIDDEN_FIELD(CurMaxDeltaTime), HIDDEN_FIELD(SampleFPS), HIDDEN_FIELD(SampleTimes),
          HIDDEN_FIELD(TotalSampleFPS), HIDDEN_FIELD(AverageFPS), HOST_CONSTRUCTOR};
}

}  // namespace dance
