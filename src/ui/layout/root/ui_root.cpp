/*
 * Scales the root object so that the fitted height of the design spans two world units. Awake
 * enters the root in a static list, which Broadcast uses to reach the objects below every root,
 * and OnDestroy takes it out. Start and Update both call fit, which checks the display's size,
 * takes over the matching design and its masks if the size has changed, and then sets the scale.
 */
#include "ui/layout/root/ui_root.h"

#include <cmath>

#include "engine/scene_object.h"
#include "engine/system_facts.h"
#include "foundation/log/client_log.h"
#include "ui/layout/root/ui_auto_align_root.h"
#include "widgets/ortho_camera.h"

namespace dance {

std::vector<Handle<UIRoot>> UIRoot::get_list() {
  HOTFIX_STATIC(get_list);
  return mRoots;
}

Vector2 UIRoot::get_manualHeight() {
  HOTFIX(get_manualHeight);
  return m_ManualHeight;
}
void UIRoot::set_manualHeight(Vector2 value) {
  HOTFIX(set_manualHeight, value);
  // Sizes that are not positive are ignored, since later steps divide by them.
  if (m_ManualHeight == value || value.x <= 0 || value.y <= 0) return;
  m_ManualHeight = value;
  CalculateScreenSize();
}

void UIRoot::CalculateScreenSize() {
  HOTFIX(CalculateScreenSize);
  if (systemFacts.screenWidth <= 0 || systemFacts.screenHeight <= 0)
    return;  // the old size stays until the display has one
  constexpr float narrow = 1.3f;
  offest1 = float(systemFacts.screenWidth) / float(systemFacts.screenHeight);
  // At 2340 x 1080 the ratio is 2.17, so a 1136 x 640 design keeps its height and gets a width of
  // 1387. Below 1.3 the width is kept and the height follows.
  onrequst = offest1 >= narrow;
  // The fitted side keeps its length from the design.
  ScreenSize = onrequst ? Vector2{std::ceil(m_ManualHeight.y * offest1), m_ManualHeight.y}
                        : Vector2{m_ManualHeight.x, std::ceil(m_ManualHeight.x / offest1)};
}

float UIRoot::pixelsPerUnit() { return ScreenSize.y > 0 ? float(systemFacts.screenHeight) / ScreenSize.y : 1; }

void UIRoot::CheckResetManualHeight() {
  HOTFIX(CheckResetManualHeight);
  // Unlike UIAutoAlignRoot, this compares the sides unsorted, so a rotation counts as a change.
  if (systemFacts.screenWidth == m_iSaveScreenWidth && systemFacts.screenHeight == m_iSaveScreenHeight)
    return;
  m_iSaveScreenWidth = systemFacts.screenWidth;
  m_iSaveScreenHeight = systemFacts.screenHeight;
  // Needed even though set_manualHeight calculates too, because that returns early if the design
  // stays the same. The masks below also need the new ratio.
  CalculateScreenSize();
  // Forced, because the stored match may belong to the old size. It also renews the flag that
  // CheckShowUIAlignMask reads.
  const int match = UIAutoAlignRoot::GetMatchAlignIndex(true);
  set_manualHeight(UIAutoAlignRoot::designSize(UIAutoAlignRoot::Resolution(match)));
  CheckShowUIAlignMask(match);
}

void UIRoot::CheckShowUIAlignMask(int iMatchIndex) {
  HOTFIX(CheckShowUIAlignMask, iMatchIndex);
  if (!m_UIAlignMask) return;
  auto* left = m_UIAlignMask->child("Left/UIMask");
  auto* right = m_UIAlignMask->child("Right/UIMask");
  const Vector2 design = UIAutoAlignRoot::designSize(UIAutoAlignRoot::Resolution(iMatchIndex));
  const float seen = std::trunc(offest1 * design.y);
  const bool wanted = !UIAutoAlignRoot::get_PerfectMatchAlign() && left && right && design.x < seen;
  m_UIAlignMask->SetActive(wanted);
  if (!wanted) return;
  // With a 960 x 640 design and a ratio of 1.5625, 1000 units are seen. The band is 20 + 1 = 21
  // wide and centred at 490.5, so it runs from 480 to 501, just past the edge at 500.
  const float band = std::trunc((seen - design.x) * 0.5f) + 1, place = (design.x + band) * 0.5f;
  for (const auto& [mask, x] : {std::pair(left, -place), std::pair(right, place)}) {
    const Vector3 size = mask->get_transform()->get_localScale();
    mask->get_transform()->set_localScale({band, size.y, size.z});
    mask->get_transform()->set_localPosition({x, 0, 0});
  }
}

void UIRoot::Awake() {
  HOTFIX(Awake);
  mTrans = get_transform();
  mRoots.push_back(this);
  CalculateScreenSize();
}

void UIRoot::OnDestroy() {
  HOTFIX(OnDestroy);
  // Handles whose root is already gone are removed as well.
  std::erase_if(mRoots, [this](auto& root) { return !root || root.get() == this; });
}

void UIRoot::Start() {
  HOTFIX(Start);
  // Must come before fit, which records the size and then leaves the masks alone until it changes.
  m_UIAlignMask = SceneObject::find("/UI Root (2D)/UICamera/Anchor/UIRootPanel/UIAlignMask");
  fit();  // objects below the root need the edges of the display when they start
  for (auto* pixels : owner().componentsBelow<OrthoCamera>(true)) {
    ClientLog::Instance->LogWarning(
        "UIRoot should not be active at the same time as UIOrthoCamera. Disabling UIOrthoCamera.", pixels);
    pixels->set_enabled(false);
    if (auto* camera = pixels->owner().component<Camera>()) camera->orthographicSize = 1;
    break;
  }
}

void UIRoot::Update() {
  HOTFIX(Update);
  fit();
}
void UIRoot::fit() {
  CheckResetManualHeight();
  // The ratio stays 0 until the display has had a size, and it is a divisor below.
  if (offest1 <= 0 || m_ManualHeight.x <= 0 || m_ManualHeight.y <= 0) return;
  const float high = onrequst ? m_ManualHeight.y : m_ManualHeight.x / offest1, scale = 2 / high;
  // This comes to twice the design's ratio less the display's: 2 * (1.775 - 2.167), about -0.78,
  // for 1136 x 640 on 2340 x 1080. It is negative on a wider display.
  difference = m_ManualHeight.x * (2 / m_ManualHeight.y - 2 / (m_ManualHeight.x / offest1));
  if (const Vector3 wanted(scale, scale, scale); get_transform()->get_localScale() != wanted)
    get_transform()->set_localScale(wanted);
}

void UIRoot::Broadcast(std::string funcName) {
  HOTFIX_STATIC(Broadcast, funcName);
  // Walks a copy, because a receiver may create or destroy roots and so change the list.
  for (const auto& root : std::vector(mRoots))
    if (root) root->owner().send(funcName, {}, false, SceneObject::Reach::Descendants);
}
void UIRoot::Broadcast(std::string funcName, Any param) {
  HOTFIX_STATIC(Broadcast, funcName, param);
  // An empty parameter is reported and nothing is sent; the overload without one is for that case.
  if (!param) {
    ClientLog::Instance->LogError(
        "SendMessage is bugged when you try to pass 'null' in the parameter field. It behaves as if no "
        "parameter was specified.");
    return;
  }
  for (const auto& root : std::vector(mRoots))
    if (root) root->owner().send(funcName, param, false, SceneObject::Reach::Descendants);
}

MEMBERS(UIRoot) {
  return {FIELD(mRoots), READONLY(list), FIELD(automatic), FIELD(m_ManualHeight), PROPERTY(manualHeight), FIELD(onrequst),
          FIELD(ScreenSize), FIELD(difference), OVERLOAD(Broadcast, std::string), OVERLOAD(Broadcast, std::string, Any),
          METHOD(Update), HIDDEN(Awake), HIDDEN(Start), HIDDEN(OnDestroy), HIDDEN(CalculateScreenSize),
          HIDDEN(CheckResetManualHeight), HIDDEN(CheckShowUIAlignMask), HIDDEN_FIELD(m_iSaveScreenWidth),
          HIDDEN_FIELD(m_iSaveScreenHeight), HIDDEN_FIELD(m_UIAlignMask), HIDDEN_FIELD(mTrans), HIDDEN_FIELD(offest1),
          HOST_CONSTRUCTOR};
}
MEMBERS(UIAnchor) { return {HOST_CONSTRUCTOR}; }

}  // namespace dance
