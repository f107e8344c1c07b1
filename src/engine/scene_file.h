// Scenes and templates are JSON texts. A component is given by its class, with fields from that class's member list:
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
// Everything can be left out. The name is then "Object", and the layer the parent's. Values are numbers, booleans and strings;
// enumeration members by name; vectors, rotations (x, y, z, w) and colours as arrays; lists as arrays; records as objects with
// their class. A string that begins with "@" refers to a scene object by path, to one of its components, or to a file beside
// the scene; "@@" begins a plain string with one "@". "template" takes an object from another file and applies the entry's own
// lines to it. For a component that this object already has, they only change the fields that they name.
//
// Errors in a file are logged with file, object and reason, and the rest is loaded.
#pragma once
#include <string_view>

#include "engine/asset.h"
#include "engine/scene_object.h"

namespace dance {

/// Makes the objects of a scene; they wake once all of them exist. False when the text isn't a scene at all.
bool buildScene(const std::string& file, std::string_view text, const AssetSource& assets, SceneObject* parent = nullptr);

/// Replaces the current scene at the end of the frame. The new one is found by name, in the bundles that were opened and in the
/// program's own resources. False when it can't be loaded.
bool loadScene(const std::string& name);
/// Makes the object of a template, which is found in the same places; null when there is none.
SceneObject* loadTemplate(const std::string& name, SceneObject* parent = nullptr);
/// The single record in a file, written as in scene files. Null when there is none.
Shared<Object> loadRecord(const std::string& file, std::string_view text);
/// Adds a place to look for files. The newest is searched first. The result is the number for removeAssetSource.
int addAssetSource(AssetSource source);
void removeAssetSource(int number);

}  // namespace dance
