// Typefaces by name. Scripts add them; "msyh" is the one on the scene's object /CommonScript/DefaultFont, once that has one.
#pragma once
#include "engine/binding/map.h"
#include "foundation/scene/scene_data.h"

namespace dance {

struct FontTools {
  CLASS(FontTools, void)
 public:
  static Shared<Font> FindTTFFont(std::string fontName);
  static Shared<Font> GetDefaultFont();
  static Shared<Material> GetText3DMaterial();
  /// If a name is added twice, the first font stays.
  static void AddExtraFont(std::string fontName, Shared<Font> font);

 private:
  inline static const auto m_mapExtraFonts = make<Map>();
  inline static Shared<Font> m_DefaultFont;
  inline static Shared<Material> m_Text3DMaterial;
};

}  // namespace dance
