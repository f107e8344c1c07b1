// An asset that a timeline needs, with what was loaded for it.
#pragma once
#include "engine/binding/map.h"
#include "engine/scene_object.h"
#include "foundation/switches/game_enums.h"

namespace dance {

class CharaAvatarPart : public Record {
  CLASS(CharaAvatarPart, Record)
 public:
  CharaAvatarPart() { HOTFIX_NEW(); }
  int Part = 0, AvatarId = 0;
};

class TlAssetInfo : public Record {
  CLASS(TlAssetInfo, Record)
 public:
  TlAssetInfo() { HOTFIX_NEW(); }

  std::string pkgEditorName, pkgEditorGUID;
  std::string pkgName, childPkgName, pkgGUID;
  EAssetResType resType = EAssetResType::AnimClip;
  std::vector<Shared<CharaAvatarPart>> CharaAvatarParts;
  Any ResObject;
  AnyList ResObjects;

  /// Returns the loaded object, if it is of the kind that `resType` asks for.
  Object* GetResObj();
  /// Returns the loaded animation clip called `childPkgName`, in any letter case. If it is the only object, any name will do.
  class AnimationClip* GetChildRes();
  std::string pkgNameOfGame();
  void EditorLoadAsset();
};

}  // namespace dance
