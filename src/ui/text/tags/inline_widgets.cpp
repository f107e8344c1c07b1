// The widgets inside texts. Scripts make their objects from templates, and a script class gives each its behaviour.
#include "luahost/script_class.h"

namespace dance {

static const ScriptClass inlineWidgets[] = {
    {"UILabelMessage"},
    {.name = "UISpriteWidget", .base = extends("UILabelMessage")},
    {.name = "UITextureWidget", .base = extends("UILabelMessage")},
    {.name = "UIAnimSpriteWidget", .base = extends("UILabelMessage")},
    {.name = "UIAnimTextureWidget", .base = extends("UILabelMessage")},
    {.name = "UILinkWidget", .base = extends("UILabelMessage")},
    {.name = "UIUrlWidget", .handlers = executed({"OnClick"})},
};

}  // namespace dance
