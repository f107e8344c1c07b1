// Records of what the tags of a text say. A tag is "<", a flag that names the kind, the kind's fields with ":" between them,
// and ">". When the widgets are made, scripts get these records, with the places that the label has chosen. Scripts also build
// the tags:
//
//   local text = "See " .. Host.UILinkWidget.LinkParam.MakeLinkXml("shop")   -- See <LK:shop><->
//
// A new kind is a record with its `fields`, its rows in MEMBERS, and a row of tagKinds().
#pragma once
#include <tuple>

#include "engine/scene_object.h"
#include "foundation/paths/speaker_data.h"
#include "ui/text/tags/label_ext_widget.h"

namespace dance {

/// Where a label puts a widget.
struct WidgetPlace {
  int index = 0;  // among the label's widgets
  SceneObject& label;
  Vector3 size, center;  // in the label's own space
  float closer = 0;      // how much closer to the player than the label
  /// The centre in the space of the label's siblings.
  Vector3 besideLabel() const;
};

class WidgetParam : public Record {
  PLAIN_CLASS(WidgetParam, Record)
 public:
  int nWidgetIndex = 0;
  Handle<SceneObject> objParent;

  /// The room that the text leaves for the widget.
  virtual Vector3 room() const { return {}; }
  virtual void place(const WidgetPlace& at) { nWidgetIndex = at.index; }
};

/// A widget that lies over a gap in the text. Its object is a sibling of the label.
class PictureParam : public WidgetParam {
  PLAIN_CLASS(PictureParam, WidgetParam)
 public:
  Vector3 vPos, vSize;
  std::string szUserData;
  Handle<SceneObject> objMsgReciver;

  Vector3 room() const override { return vSize; }
  void place(const WidgetPlace& at) override;
};

/// A widget that lies over a run of letters. Its object is a child of the label.
class CoverParam : public WidgetParam {
  PLAIN_CLASS(CoverParam, WidgetParam)
 public:
  Vector3 size, center;
  std::string szUserData;
  Handle<SceneObject> objMsgReciver;

  void place(const WidgetPlace& at) override;
};

namespace UISpriteWidget {
class SpriteParam : public PictureParam {
  CLASS(SpriteParam, PictureParam)
 public:
  SpriteParam() { HOTFIX_NEW(); }
  inline static std::string splitFlag = "Sp:";
  std::string szRes, szName;
  auto fields() { return std::tie(vSize.x, vSize.y, szRes, szName, szUserData); }
};
}  // namespace UISpriteWidget

namespace UITextureWidget {
class TexParam : public PictureParam {
  CLASS(TexParam, PictureParam)
 public:
  TexParam() { HOTFIX_NEW(); }
  inline static std::string splitFlag = "Tex:";
  std::string szRes;
  auto fields() { return std::tie(vSize.x, vSize.y, szRes, szUserData); }
};
}  // namespace UITextureWidget

namespace UIAnimSpriteWidget {
class AnimSpriteParam : public PictureParam {
  CLASS(AnimSpriteParam, PictureParam)
 public:
  AnimSpriteParam() { HOTFIX_NEW(); }
  inline static std::string splitFlag = "AS:";
  std::string szRes, szPrefix;
  int nFrameRate = 0;
  bool bLoop = false;
  auto fields() { return std::tie(vSize.x, vSize.y, szRes, szPrefix, nFrameRate, bLoop, szUserData); }
};
}  // namespace UIAnimSpriteWidget

namespace UIAnimTextureWidget {
class AnimTexParam : public PictureParam {
  CLASS(AnimTexParam, PictureParam)
 public:
  AnimTexParam() { HOTFIX_NEW(); }
  inline static std::string splitFlag = "AT:";
  std::string szRes;
  int nTexWidth = 0, nTexHeight = 0, nFrameRate = 0, nFrameCount = 0, nFrameIndex = 0;
  bool bLoop = false;
  auto fields() {
    return std::tie(vSize.x, vSize.y, szRes, nTexWidth, nTexHeight, nFrameRate, nFrameCount, nFrameIndex, bLoop, szUserData);
  }
  /// Copies what is shown, but not its place, user data and receiver.
  void CopyTo(AnimTexParam* CopyTarget);
};
}  // namespace UIAnimTextureWidget

namespace UILinkWidget {
class LinkParam : public CoverParam {
  CLASS(LinkParam, CoverParam)
 public:
  LinkParam() { HOTFIX_NEW(); }
  inline static std::string splitFlag = "LK:";
  auto fields() { return std::tie(szUserData); }
};
}  // namespace UILinkWidget

namespace UIUrlWidget {
class UrlParam : public CoverParam {
  CLASS(UrlParam, CoverParam)
 public:
  UrlParam() { HOTFIX_NEW(); }
  inline static std::string splitFlag = "URL:";
  static constexpr bool lastFieldHasColons = true;
  auto fields() { return std::tie(szUserData); }
};
}  // namespace UIUrlWidget

/// A voice message. A tag of this kind shows nothing: only scripts add voice messages.
class SpeakerParam : public WidgetParam {
  CLASS(SpeakerParam, WidgetParam)
 public:
  SpeakerParam(int index, SceneObject* parent, Vector3 pos, std::string SndData, ESpeakerType type);
  inline static std::string splitFlag = "SND:";
  Vector3 vPos;
  Shared<SpeakerData> data;
};

/// One kind of tag, with the widget that it stands for.
struct TagKind {
  ELabelExtWidgetType type;
  const std::string& flag;
  Shared<WidgetParam> (*parse)(const std::string& body);  // null: a tag of this kind shows nothing
  const char* factory;                                    // the script function that makes the widget
  float closer;                                           // see WidgetPlace
};
/// All kinds, in the order in which they are tried on a tag.
std::span<const TagKind> tagKinds();

}  // namespace dance
