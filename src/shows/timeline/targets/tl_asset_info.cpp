/*
 * Picks out, from what was loaded for a timeline, the object that fits the asset's description.
 * GetResObj reads the single ResObject and checks its class against resType, while GetChildRes
 * searches the list ResObjects for an animation clip. pkgNameOfGame turns the stored package name
 * into the one used by the game, and may rewrite pkgName on the way.
 */
#include "shows/timeline/targets/tl_asset_info.h"

#include "engine/animation/animation_clip.h"
#include "engine/animation/avatar_mask.h"
#include "engine/asset.h"
#include "engine/drawing/font.h"
#include "engine/drawing/material.h"
#include "engine/drawing/texture.h"
#include "engine/sound/audio_clip.h"
#include "foundation/text/culture.h"
#include "foundation/text/replace.h"

namespace dance {

void TlAssetInfo::EditorLoadAsset() { HOTFIX(EditorLoadAsset); }

Object* TlAssetInfo::GetResObj() {
  HOTFIX(GetResObj);
  using enum EAssetResType;
  // The class is tested at run time, so an object of another kind gives null, just as an empty
  // ResObject does.
  const auto loaded = [this](const ClassInfo& kind) {
    Object* object = ResObject.object();
    return object && object->classInfo().is(kind) ? object : nullptr;
  };
  switch (resType) {
    // These two kinds skip the class test, so the caller gets whatever object is there.
    case AnimClip:
    case Test:
      return ResObject.object();
    case EAssetResType::Material:
      return loaded(classOf<dance::Material>());
    case EAssetResType::Texture:
      return loaded(classOf<dance::Texture>());
    case EAssetResType::AudioClip:
      return loaded(classOf<dance::AudioClip>());
    case EAssetResType::TextAsset:
      return loaded(classOf<dance::TextAsset>());
    case EAssetResType::Font:
      return loaded(classOf<dance::Font>());
    case EAssetResType::AvatarMask:
      return loaded(classOf<dance::AvatarMask>());
    case Prefab:
    case Stage:
    case NoClonePrefab:
      return loaded(classOf<SceneObject>());
    case Character:
      return loaded(classOf<Transform>());
    default:
      return nullptr;
  }
}

AnimationClip* TlAssetInfo::GetChildRes() {
  HOTFIX(GetChildRes);
  const std::string name = culture::lower(childPkgName);
  for (auto& object : ResObjects)
    if (auto* clip = object.object<AnimationClip>(); clip && (ResObjects.size() == 1 || culture::lower(clip->name) == name))
      return clip;
  return nullptr;
}

std::string TlAssetInfo::pkgNameOfGame() {
  HOTFIX(pkgNameOfGame);
  // A name without "pkg" in any letter case is returned as it is, with neither the replacement nor
  // the suffix below.
  if (culture::lower(pkgName).find("pkg") == std::string::npos) return pkgName;
  // The replacement is stored in pkgName, so a second call finds no "@" left and gives the same
  // result. The "_mt" for materials is added only to the returned text: "pkg_wall" gives
  // "pkg_wall_mt" on each call.
  if (resType == EAssetResType::AnimClip) pkgName = replaced<char>(pkgName, "@", "_");
  return resType == EAssetResType::Material ? pkgName + "_mt" : pkgName;
}

MEMBERS(CharaAvatarPart) { return {FIELD(Part), FIELD(AvatarId), CONSTRUCTOR()}; }
MEMBERS(TlAssetInfo) {
  return {FIELD(pkgEditorName), FIELD(pkgEditorGUID), FIELD(pkgName), FIELD(childPkgName), FIELD(pkgGUID), FIELD(resType),
          FIELD(CharaAvatarParts), FIELD(ResObject), FIELD(ResObjects), METHOD(GetResObj), METHOD(GetChildRes),
          METHOD(pkgNameOfGame), METHOD(EditorLoadAsset), CONSTRUCTOR()};
}

}  // namespace dance
