// Scenes and templates are JSON texts. Components are named by class, and their fields are those of the class lists:
//
//   {"objects": [{
//     "name": "Stage", "active": true, "layer": 8,
//     "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//     "components": [
//       {"class": "Camera", "depth": 1, "clear": "SolidColor", "color": [0.1, 0.1, 0.2, 1]},
//       {"class": "SomePanel", "title": "Hello", "picture": "@logo.png", "target": "@/Stage/Lamp",
//        "label": "@/Stage/Lamp:Label", "records": [{"class": "LuaParamInjection", "name": "speed", "strParam": "3"}]}
//     ],
//     "children": [{"name": "Lamp", "template": "lamp.json"}]
//   }]}
//
// Everything but the name may be left out; the layer is then that of the parent. Values: numbers, truth values, texts;
// enumeration members by name; vectors, rotations (x, y, z, w) and colours as arrays; lists as arrays; records as objects
// with their class. A text that begins with "@" refers to a scene object by path, to one of its components, or to a file
// beside the scene; "@@" begins a plain text with one "@". "template" takes an object from another file, on which the
// entry's own lines are laid; of a component that it has already they change the fields they name.
//
// What is wrong in a file is logged with file, object and reason, and the rest is loaded.
#pragma once
#include <string_view>

#include "engine/asset.h"
#include "engine/scene_object.h"

namespace dance {

/// Adds a scene's objects to the stage; they wake when all of them stand. False when the text is no scene at all.
bool buildScene(const std::string& file, std::string_view text, const AssetSource& assets, SceneObject* parent = nullptr);

/// Scenes by name, in place of the present one at the end of the frame. They come from the bundles that were opened and
/// from the program's own resources.
bool loadScene(const std::string& name);
/// A template by name, from the same places; null when there is none.
SceneObject* loadTemplate(const std::string& name, SceneObject* parent = nullptr);
/// The one record of a file, in the form of scenes. Null when there is none.
Shared<Object> loadRecord(const std::string& file, std::string_view text);
/// A place to look in. The newest is asked first. The number is for those who take it away again.
int addAssetSource(AssetSource source);
void removeAssetSource(int number);

}  // namespace dance
