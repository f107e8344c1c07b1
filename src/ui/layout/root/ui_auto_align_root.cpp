/*
 * Compares the display's aspect ratio with the designed ones and keeps the chosen index, the
 * widening and the notch room in static members, so that static methods can answer without an
 * instance. Awake fills the lists of special settings and discards any earlier match. UpdateAlign,
 * called by Start and Update, matches again when the size of the display has changed, and stores
 * the result in m_AlignMode, on which the conversions between design and display depend.
 * GetMatchAlignIndex tries the designed ratios first, then the expansions, then the custom ranges.
 */
#include "ui/layout/root/ui_auto_align_root.h"

#include <cmath>

#include "engine/system_facts.h"
#include "foundation/events/event_mgr.h"
#include "foundation/global_function.h"
#include "foundation/log/client_log.h"
#include "foundation/state/global_value.h"
#include "platform/device/device_facts.h"
#include "ui/layout/root/notch.h"

namespace dance {

namespace {

/// The display's width divided by its height. Nothing while the window has no size.
std::optional<float> aspect() {
  if (systemFacts.screenWidth <= 0 || systemFacts.screenHeight <= 0) return std::nullopt;
  return float(systemFacts.screenWidth) / float(systemFacts.screenHeight);
}

template <class T>
T of(const std::vector<T>& table, UIAutoAlignRoot::Resolution resolution) {
  // The tables are public vectors that other code can shorten, so an index past the end throws
  // instead of reading beyond them.
  if (std::size_t(resolution) >= table.size())
    throw std::invalid_argument("no screens are designed for " + nameOf(resolution));
  return table[std::size_t(resolution)];
}

// The variable exists for its initialiser, which hands DeviceFacts a callback that forces a new
// match.
[[maybe_unused]] const bool makesRoom = (DeviceFacts::makeRoom = [] { UIAutoAlignRoot::GetMatchAlignIndex(true); }, true);

/// A length on the screen in units of a design.
float inDesign(float pixels, int screenSide, int designSide) {
  // For example, 120 pixels on a display 2340 wide are 120 / 1170 * 568, about 58.3 units of a
  // design 1136 wide. The screen side must not be zero.
  return pixels / (float(screenSide) * 0.5f) * (float(designSide) * 0.5f);
}

}  // namespace

Vector2 UIAutoAlignRoot::designSize(Resolution resolution) {
  return {float(of(ManualWidths, resolution)), float(of(ManualHeights, resolution))};
}

// ---- the match

int UIAutoAlignRoot::GetMatchAlignIndex() {
  HOTFIX_STATIC(GetMatchAlignIndex);
  return GetMatchAlignIndex(false);
}

int UIAutoAlignRoot::GetMatchAlignIndex(bool bForceRecal) {
  HOTFIX_STATIC(GetMatchAlignIndex, bForceRecal);
  const auto rate = aspect();
  // Even a forced call keeps the old match while the window has no size.
  if (m_iMatchIndex >= 0 && (!bForceRecal || !rate)) return m_iMatchIndex;
  // This stand-by answer is not stored, so the next call tries again.
  if (!rate) return int(Resolution::RES_3P2);

  m_bPerfectMatch = false;
  m_MatchExpandSetting = nullptr;
  // The loop needs the ratios in ascending order, because each shape that the display exceeds
  // replaces the one before.
  constexpr Resolution fromNarrow[] = {Resolution::RES_4P3, Resolution::RES_3P2, Resolution::RES_16P10,
                                       Resolution::RES_16P9_6, Resolution::RES_16P9};
  Resolution match = fromNarrow[0];
  for (const Resolution each : fromNarrow) {
    const float designed = of(ScreenRates, each);
    // A ratio of 1.5625 exceeds 1.5 but not 1.6 and is more than 0.03 from both, so it ends as
    // RES_3P2 without a perfect match. A display narrower than every shape keeps the first,
    // RES_4P3.
    m_bPerfectMatch = std::abs(*rate - designed) <= MAX_ASPECT_RATE_DELTA;
    if (m_bPerfectMatch || *rate > designed) match = each;
    // Going on would let the next shape overwrite the flag.
    if (m_bPerfectMatch) break;
  }
  // Overrides whatever the loop found, and the flag skips both kinds of special settings below.
  if (OpenKelmarVR) {
    match = Resolution::RES_16P9;
    m_bPerfectMatch = true;
  }
  // An expansion takes precedence over a custom range. Either one sets the flag, so it then means
  // that a setting covers the display, not that the ratios agree.
  if (!m_bPerfectMatch && (m_MatchExpandSetting = GetMatchExpandAlignSetting(*rate))) {
    const Expansion setting = m_MatchExpandSetting;  // CalcExpandAlignValue may match again, and replace the member
    CalcExpandAlignValue(setting, *rate);
    match = setting->BaseAlign;
    m_bPerfectMatch = true;
  }
  if (!m_bPerfectMatch && (m_MatchCustomSetting = GetMatchCustomAlignSetting(*rate))) {
    match = m_MatchCustomSetting->UseAlign;
    m_bPerfectMatch = true;
  }
  return m_iMatchIndex = int(match);
}

UIAutoAlignRoot::Expansion UIAutoAlignRoot::GetMatchExpandAlignSetting(float fAspectRate) {
  HOTFIX_STATIC(GetMatchExpandAlignSetting, fAspectRate);
  // The lower bound is included and the upper one is not, so two settings can meet at a ratio
  // without overlapping. The first that fits wins.
  for (auto& each : m_ExpandAlignList)
    if (each && of(ScreenRates, each->BaseAlign) <= fAspectRate && fAspectRate < each->AspectRateMax)
      return each;
  return nullptr;
}

UIAutoAlignRoot::Custom UIAutoAlignRoot::GetMatchCustomAlignSetting(float fAspectRate) {
  HOTFIX_STATIC(GetMatchCustomAlignSetting, fAspectRate);
  // Here both bounds are included, so where two ranges touch, the earlier entry wins.
  for (auto& each : s_CustomAlignList)
    if (each && each->AspectRateMin <= fAspectRate && fAspectRate <= each->AspectRateMax) return each;
  return nullptr;
}

void UIAutoAlignRoot::CalcExpandAlignValue(Expansion ExpandSetting, float fAspectRate) {
  HOTFIX_STATIC(CalcExpandAlignValue, ExpandSetting, fAspectRate);
  const float designed = of(ScreenRates, present(ExpandSetting.get()).BaseAlign);
  // A display narrower than the base design leaves the setting's values as they were.
  if (fAspectRate < designed) return;
  // For RES_16P9 on 2340 x 1080, the ratio 2.1667 is about 1.2188 times the designed 1.7777, so
  // each half of 568 units gains 124. A notch of 120 pixels takes about 58.3 of them, which leaves
  // an XAdd of about 65.7.
  const float half = float(of(ManualWidths, ExpandSetting->BaseAlign)) * 0.5f,
              wider = std::floor((fAspectRate / designed - 1) * half);
  // notch::inForce may end up in here again, so both values are only set afterwards.
  const float lost = notch::inForce() ? half * notch::pixels() / (float(systemFacts.screenWidth) * 0.5f) : 0;
  // The scale leaves the notch out of account; XAdd alone gives up room for it.
  ExpandSetting->XScale = wider / half + 1;
  ExpandSetting->XAdd = wider - lost;
}

UIAutoAlignRoot::Expansion UIAutoAlignRoot::GetMatchExpandSetting() {
  HOTFIX_STATIC(GetMatchExpandSetting);
  return m_MatchExpandSetting;
}

// ---- what a notch takes

float UIAutoAlignRoot::GetiPhoneXHeightMove() {
  HOTFIX_STATIC(GetiPhoneXHeightMove);
  return m_iPhoneXHeightMove;
}
float UIAutoAlignRoot::GetiPhoneXLeftRightMove() {
  HOTFIX_STATIC(GetiPhoneXLeftRightMove);
  // The editor's setting comes first, then the forced size, which is returned without conversion,
  // then the stored value. The width is raised to at least 1 to avoid dividing by zero.
  if (s_EditorNotchMode)
    return inDesign(s_EditorNotchSize, std::max(1, systemFacts.screenWidth), of(ManualWidths, Resolution::RES_16P9));
  if (GlobalFunction::ReadForceNotchScreenSwitch()) return GlobalFunction::ReadForceNotchScreenSize();
  return m_iPhoneXLeftRightMove;
}
void UIAutoAlignRoot::SetiPhoneXLeftRightMove(float value) {
  HOTFIX_STATIC(SetiPhoneXLeftRightMove, value);
  m_iPhoneXLeftRightMove = value;
}

// ---- the component

void UIAutoAlignRoot::Awake() {
  HOTFIX(Awake);
  // The lists are static and would otherwise still hold the entries of an earlier root.
  m_ExpandAlignList.clear();
  s_CustomAlignList.clear();
  if (const auto rate = aspect()) {
    GlobalValue::set_AndroidAspectRatio(*rate);
    // Settings whose base is wider than the display are dropped here. While the window has no
    // size, none are taken over.
    for (auto& each : ExpandAlignList)
      if (each && *rate >= of(ScreenRates, each->BaseAlign)) {
        CalcExpandAlignValue(each, *rate);
        m_ExpandAlignList.push_back(each);
      }
    constexpr float lift = 30;  // pixels
    // On a display 1080 high this gives 30 / 540 * 320, about 17.8 units.
    m_iPhoneXHeightMove = inDesign(lift, systemFacts.screenHeight, of(ManualHeights, Resolution::RES_16P9));
    // Set whether or not there is a notch; UISelfAlign asks notch::inForce before using it.
    m_iPhoneXLeftRightMove = inDesign(notch::pixels(), systemFacts.screenWidth, of(ManualWidths, Resolution::RES_16P9));
  }
  s_CustomAlignList = CustomAlignSetting;
  m_iSaveScreenW = m_iSaveScreenH = 0;  // makes UpdateAlign match the display again
  m_iMatchIndex = -1;  // any match so far was made without these lists
}

void UIAutoAlignRoot::Start() {
  HOTFIX(Start);
  UpdateAlign();
}
void UIAutoAlignRoot::Update() {
  HOTFIX(Update);
  UpdateAlign();
  // The static copies let GetiPhoneXLeftRightMove read this object's settings without an instance.
  s_EditorNotchMode = EditorNotchMode;
  s_EditorNotchSize = EditorNotchSize;
}

void UIAutoAlignRoot::UpdateAlign() {
  HOTFIX(UpdateAlign);
  // The longer side is compared with the saved width, so a rotation that merely swaps the sides
  // does not count as a change.
  const auto [smaller, larger] = std::minmax(systemFacts.screenWidth, systemFacts.screenHeight);
  if ((larger == m_iSaveScreenW && smaller == m_iSaveScreenH) || !aspect()) return;
  m_iSaveScreenW = larger;
  m_iSaveScreenH = smaller;
  m_AlignMode = Resolution(GetMatchAlignIndex(true));
  ResetUIAlign();
}

/// Some devices change the display while the game runs. On those, which scripts list, all layouts are applied again.
void UIAutoAlignRoot::ResetUIAlign() {
  HOTFIX(ResetUIAlign);
  // A failure is logged and goes no further, so it cannot break off Start or Update. The size is
  // already saved by then, so the events are not tried again until it changes.
  try {
    const std::string brand = DeviceFacts::GetAndroidDeviceBrand(), model = DeviceFacts::GetAndroidDeviceModel();
    for (int times = DeviceFacts::timesListed("ResetUIAlign", brand, model); times > 0; --times) {
      EventMgr::get_Instance()->FireEvent(EEventType::UpdateUIAlign, m_AlignMode);
      EventMgr::get_Instance()->FireEvent(EEventType::Chat_ChangeDpiRecord, {});
    }
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError("ResetUIAlign:" + std::string(failure.what()));
  }
}

// ---- between the design and the display

int UIAutoAlignRoot::GetRootWidth() {
  HOTFIX(GetRootWidth);
  return of(ManualWidths, m_AlignMode);
}
int UIAutoAlignRoot::GetRootHeight() {
  HOTFIX(GetRootHeight);
  return of(ManualHeights, m_AlignMode);
}
// Each axis has its own factor: with a design 1136 wide on a display 2272 wide, 10 becomes 20,
// whatever the heights are.
float UIAutoAlignRoot::Root2ScreenW(float v) {
  HOTFIX(Root2ScreenW, v);
  return float(systemFacts.screenWidth) / float(GetRootWidth()) * v;
}
float UIAutoAlignRoot::Root2ScreenH(float v) {
  HOTFIX(Root2ScreenH, v);
  return float(systemFacts.screenHeight) / float(GetRootHeight()) * v;
}
// The divisor is at least 1, so the result stays finite while the window has no width.
float UIAutoAlignRoot::Screen2RootW(float v) {
  HOTFIX(Screen2RootW, v);
  return float(GetRootWidth()) / float(std::max(1, systemFacts.screenWidth)) * v;
}
float UIAutoAlignRoot::Screen2RootH(float v) {
  HOTFIX(Screen2RootH, v);
  return float(GetRootHeight()) / float(std::max(1, systemFacts.screenHeight)) * v;
}
Vector2 UIAutoAlignRoot::Root2Screen(Vector2 vec) {
  HOTFIX(Root2Screen, vec);
  return {Root2ScreenW(vec.x), Root2ScreenH(vec.y)};
}
Vector2 UIAutoAlignRoot::Screen2Root(Vector2 vec) {
  HOTFIX(Screen2Root, vec);
  return {Screen2RootW(vec.x), Screen2RootH(vec.y)};
}

UIAutoAlignRoot::Resolution UIAutoAlignRoot::get_EditorInitAlignMode() {
  HOTFIX_STATIC(get_EditorInitAlignMode);
  return m_EditorInitAlignMode;
}
void UIAutoAlignRoot::set_EditorInitAlignMode(Resolution value) {
  HOTFIX_STATIC(set_EditorInitAlignMode, value);
  m_EditorInitAlignMode = value;
}
// This is the longer side at the last match, not necessarily the width, and 0 between Awake and
// the first match.
int UIAutoAlignRoot::get_CurrentScreenWidth() {
  HOTFIX_STATIC(get_CurrentScreenWidth);
  return m_iSaveScreenW;
}
// UpdateAlign compares the display with this value, so a differing one makes it match again.
void UIAutoAlignRoot::set_CurrentScreenWidth(int value) {
  HOTFIX_STATIC(set_CurrentScreenWidth, value);
  m_iSaveScreenW = value;
}
int UIAutoAlignRoot::get_CurrentScreenHeight() {
  HOTFIX_STATIC(get_CurrentScreenHeight);
  return m_iSaveScreenH;
}
void UIAutoAlignRoot::set_CurrentScreenHeight(int value) {
  HOTFIX_STATIC(set_CurrentScreenHeight, value);
  m_iSaveScreenH = value;
}
// Also true when an expansion, a custom range or OpenKelmarVR decided the match.
bool UIAutoAlignRoot::get_PerfectMatchAlign() {
  HOTFIX_STATIC(get_PerfectMatchAlign);
  return m_bPerfectMatch;
}

MEMBERS(UIAutoAlignRoot) {
  return {FIELD(ManualWidths), FIELD(ManualHeights), FIELD(ScreenRates), FIELD(MAX_ASPECT_RATE_DELTA), FIELD(m_AlignMode),
          FIELD(isSyncGameView), FIELD(EditorNotchMode), FIELD(EditorNotchSize), FIELD(ExpandAlignList),
          FIELD(CustomAlignSetting), FIELD(OpenKelmarVR), FIELD(s_EditorNotchMode), FIELD(s_EditorNotchSize),
          OVERLOAD(GetMatchAlignIndex), OVERLOAD(GetMatchAlignIndex, bool), METHOD(GetMatchExpandSetting),
          METHOD(GetiPhoneXHeightMove), METHOD(GetiPhoneXLeftRightMove), METHOD(SetiPhoneXLeftRightMove), METHOD(SetAlignMode),
          PROPERTY(EditorInitAlignMode), PROPERTY(CurrentScreenWidth), PROPERTY(CurrentScreenHeight),
          READONLY(PerfectMatchAlign), METHOD(GetRootWidth), METHOD(GetRootHeight), METHOD(Root2ScreenW), METHOD(Root2ScreenH),
          METHOD(Screen2RootW), METHOD(Screen2RootH), METHOD(Root2Screen), METHOD(Screen2Root), HIDDEN(Awake), HIDDEN(Start),
          HIDDEN(Update), HIDDEN(UpdateAlign), HIDDEN(ResetUIAlign), HIDDEN(GetMatchExpandAlignSetting),
          HIDDEN(GetMatchCustomAlignSetting), HIDDEN(CalcExpandAlignValue), HIDDEN_FIELD(m_iSaveScreenW),
          HIDDEN_FIELD(m_iSaveScreenH), HIDDEN_FIELD(m_EditorInitAlignMode), HIDDEN_FIELD(m_iMatchIndex),
          HIDDEN_FIELD(m_bPerfectMatch), HIDDEN_FIELD(m_iPhoneXHeightMove), HIDDEN_FIELD(m_iPhoneXLeftRightMove),
          HIDDEN_FIELD(m_MatchExpandSetting), HIDDEN_FIELD(m_ExpandAlignList), HIDDEN_FIELD(m_MatchCustomSetting),
          HIDDEN_FIELD(s_CustomAlignList), HOST_CONSTRUCTOR};
}

}  // namespace dance
