/*
 * Finds fonts by name and caches the scene's default font and its material for 3D text. Both come
 * from one SaveDefaultFont component at a fixed path, while other fonts have to be added with
 * AddExtraFont before they can be found.
 */
#include "ui/tools/font_tools.h"

#include "engine/scene_object.h"

namespace dance {

static SaveDefaultFont* sceneFonts() {
  // Null if the object or its component is missing. The getters then cache nothing and look again
  // next time.
  const auto* holder = SceneObject::find("/CommonScript/DefaultFont");
  return holder ? holder->component<SaveDefaultFont>() : nullptr;
}

Shared<Font> FontTools::GetDefaultFont() {
  HOTFIX_STATIC(GetDefaultFont);
  if (!m_DefaultFont)
    if (const auto* fonts = sceneFonts()) m_DefaultFont = fonts->DefaultFont;
  return m_DefaultFont;
}
Shared<Material> FontTools::GetText3DMaterial() {
  HOTFIX_STATIC(GetText3DMaterial);
  if (!m_Text3DMaterial)
    if (const auto* fonts = sceneFonts()) m_Text3DMaterial = fonts->Text3DMaterial;
  return m_Text3DMaterial;
}

Shared<Font> FontTools::FindTTFFont(std::string fontName) {
  HOTFIX_STATIC(FindTTFFont, fontName);
  if (fontName.empty()) return nullptr;
  // This name means the scene's default font. Without one, the extra fonts are searched for the
  // name like any other.
  if (fontName == "msyh")
    if (const auto font = GetDefaultFont()) return font;
  return m_mapExtraFonts->find(fontName).object<Font>();
}
void FontTools::AddExtraFont(std::string fontName, Shared<Font> font) {
  HOTFIX_STATIC(AddExtraFont, fontName, font);
  // A null font or an empty name is ignored.
  if (font && !fontName.empty()) m_mapExtraFonts->items.emplace(fontName, font);
}

MemberList FontTools::members() {
  return {METHOD(FindTTFFont),           METHOD(GetDefaultFont),        METHOD(GetText3DMaterial),
          METHOD(AddExtraFont),          HIDDEN_FIELD(m_mapExtraFonts), HIDDEN_FIELD(m_DefaultFont),
          HIDDEN_FIELD(m_Text3DMaterial)};
}

}  // namespace dance
