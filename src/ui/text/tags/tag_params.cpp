/*
 * Converts tags to records and values to tags, and completes the records once a label has chosen
 * the widgets' places. parsed() reads the pieces between colons into the record's fields(), in
 * that order; each Builder lists its value types in the same order, so the two must change
 * together. tagKinds() ties a flag to its parser, and Markup::ParseXml goes through that table.
 * Later place() fills in index, position, parent and receiver, which no tag can state.
 */
#include "ui/text/tags/tag_params.h"

#include "engine/binding/operation.h"
#include "foundation/log/client_log.h"
#include "foundation/text/parse.h"
#include "foundation/text/string_format.h"

namespace dance {
namespace {

/// Texts come from other players: what can't be read counts as 0, and no picture is larger than the largest screens.
constexpr float largestPicture = 4096;

void read(std::string_view piece, float& size) {
  const float value = parseNumber<float>(piece).value_or(0);
  // NaN would pass through clamp, so it is caught first. Infinity becomes 0 as well, while "9999"
  // becomes 4096 and "-5" becomes 0.
  size = std::isfinite(value) ? std::clamp(value, 0.f, largestPicture) : 0;
}
void read(std::string_view piece, int& number) { number = parseInteger<int>(piece).value_or(0); }
void read(std::string_view piece, bool& truth) { truth = parseBool(piece).value_or(false); }
void read(std::string_view piece, std::string& text) { text = piece; }

/// The record for a tag's text, or null when fields are missing. Anything after the last field is ignored.
template <class P>
Shared<P> parsed(std::string body) {
  if (!body.starts_with(P::splitFlag)) return nullptr;
  const auto made = make<P>();
  // A view into `body`, from whose front each piece is cut; text fields copy their piece, so
  // nothing in the record points here afterwards.
  std::string_view left = body;
  bool more = true;
  // Cuts off the text up to the next colon, or all of it if `whole`. `more` then tells whether a
  // colon followed, which means that another field exists, even an empty one.
  const auto piece = [&](bool whole) {
    const auto end = whole ? left.npos : left.find(':');
    const auto cut = left.substr(0, end);
    more = end != left.npos;
    left.remove_prefix(more ? end + 1 : left.size());
    return cut;
  };
  piece(false);  // the flag
  const bool complete = std::apply(
      [&](auto&... field) {
        // Runs from left to right and stops at the first missing field. "Sp:32:32:Faces:smile:" is
        // complete, since the last colon announces an empty szUserData; without that colon the
        // result is null. With lastFieldHasColons each field takes the whole rest, so "URL:a:b"
        // gives "a:b", and such a record can have only one field.
        return (... && (more && (read(piece(requires { P::lastFieldHasColons; }), field), true)));
      },
      made->fields());
  return complete ? made : nullptr;
}

/// How many of a tag's first text fields mustn't be empty, and what the log says when one is.
struct Needs {
  int texts = 0;
  const char* complaint = "";
};

/// The functions that build the tags of a kind from the values of its fields.
template <class P, Name bodyName, const Needs& needs, class... A>
struct Builder {
  static std::string body(A... values) {
    int needed = needs.texts;
    bool missing = false;
    // Counts texts only, skipping numbers and truth values. With two needed, (32, 32, "Faces", "",
    // "") is reported for its empty second text, but an empty third one is fine.
    const auto check = [&](const auto& value) {
      if constexpr (std::is_same_v<std::remove_cvref_t<decltype(value)>, std::string>)
        missing |= needed-- > 0 && value.empty();
    };
    (check(values), ...);
    // The complaint is only logged; the tag is built all the same.
    if (missing) ClientLog::Instance->LogError(needs.complaint);
    // The flag brings its own colon, so the first value follows it directly: three values give
    // "{0}{1}:{2}:{3}", and a link's single value gives "LK:shop".
    std::string pattern = "{0}{1}";
    for (std::size_t i = 2; i <= sizeof...(A); ++i) pattern += ":{" + std::to_string(i) + "}";
    return StringFormat::Format(pattern, Rest{Any(P::splitFlag), Any(values)...});
  }
  /// The tag and its closing tag with nothing between them, ready for use in a text.
  static std::string tag(A... values) {
    return "<" + thunks::Operation<P, bodyName, &body>::template run<std::string, A...>(values...) + "><->";
  }
};

template <class P>
bool sameWidget(P& a, Any b) {
  // Two records are equal when they stand for the same place under the same parent, whatever their
  // other fields say.
  auto* other = b.object<P>();
  return other && other->nWidgetIndex == a.nWidgetIndex && other->objParent == a.objParent;
}
template <class P>
int widgetHash(P& a) {
  const std::size_t parent = a.objParent ? std::hash<const void*>()(a.objParent.get()) : 0;
  // Made from the same two values that sameWidget compares, so equal records have equal hashes.
  // Whoever changes one has to change the other.
  return int(std::hash<std::string>()(std::to_string(a.nWidgetIndex) + std::to_string(parent)));
}

#define SAME_WIDGET OPERATION(Equals, sameWidget<Self>), OPERATION(GetHashCode, widgetHash<Self>)

using Text = std::string;
// Builder takes these by reference as template arguments, so they have to be objects with static
// storage.
constexpr Needs noNeeds, atlasAndSprite{2, "Label Tex Ctrl Need a PKG and Sprite Name, Check it."},
    texture{1, "Label Tex Ctrl Need a TexPKG, Check it."},
    frames{1, "Label Anim Tex Ctrl Need a TexPKG, Check it."};

}  // namespace

MEMBERS(WidgetParam) { return {FIELD(nWidgetIndex), FIELD(objParent)}; }
MEMBERS(PictureParam) { return {FIELD(vPos), FIELD(vSize), FIELD(szUserData), FIELD(objMsgReciver)}; }
MEMBERS(CoverParam) { return {FIELD(size), FIELD(center), FIELD(szUserData)}; }

// The Builder's types stand for width, height, szRes, szName and szUserData.
MEMBERS(UISpriteWidget::SpriteParam) {
  using Make = Builder<Self, "MakeSpriteData", atlasAndSprite, int, int, Text, Text, Text>;
  return {OPERATION(MakeSpriteData, Make::body),
          OPERATION(MakeLabelXml, Make::tag),
          OPERATION(ParseSpriteData, parsed<Self>),
          SAME_WIDGET,
          FIELD(splitFlag),
          FIELD(szRes),
          FIELD(szName),
          CONSTRUCTOR()};
}
MEMBERS(UITextureWidget::TexParam) {
  using Make = Builder<Self, "MakeTexData", texture, int, int, Text, Text>;
  return {OPERATION(MakeTexData, Make::body),
          OPERATION(MakeLabelXml, Make::tag),
          OPERATION(ParseTexData, parsed<Self>),
          SAME_WIDGET,
          FIELD(splitFlag),
          FIELD(szRes),
          CONSTRUCTOR()};
}
MEMBERS(UIAnimSpriteWidget::AnimSpriteParam) {
  using Make = Builder<Self, "MakeAnimSpriteData", frames, int, int, Text, Text, int, bool, Text>;
  return {OPERATION(MakeAnimSpriteData, Make::body),
          OPERATION(MakeAnimSpriteXml, Make::tag),
          OPERATION(ParseAnimSpriteData, parsed<Self>),
          SAME_WIDGET,
          FIELD(splitFlag),
          FIELD(szRes),
          FIELD(szPrefix),
          FIELD(nFrameRate),
          FIELD(bLoop),
          CONSTRUCTOR()};
}
// The 16-bit value is nFrameIndex, which parsed() reads back into an int.
MEMBERS(UIAnimTextureWidget::AnimTexParam) {
  using Make = Builder<Self, "MakeAnimTexData", frames, int, int, Text, int, int, int, int, std::int16_t, bool, Text>;
  return {OPERATION(MakeAnimTexData, Make::body),
          OPERATION(MakeAnimTexXml, Make::tag),
          OPERATION(ParseAnimTexData, parsed<Self>),
          SAME_WIDGET,
          METHOD(CopyTo),
          FIELD(splitFlag),
          FIELD(szRes),
          FIELD(nTexWidth),
          FIELD(nTexHeight),
          FIELD(nFrameRate),
          FIELD(nFrameCount),
          FIELD(nFrameIndex),
          FIELD(bLoop),
          CONSTRUCTOR()};
}
// An empty link text is accepted without a complaint, and "LK:" parses to an empty szUserData.
MEMBERS(UILinkWidget::LinkParam) {
  using Make = Builder<Self, "MakeLinkData", noNeeds, Text>;
  return {OPERATION(MakeLinkData, Make::body),
          OPERATION(MakeLinkXml, Make::tag),
          OPERATION(ParseLinkData, parsed<Self>),
          SAME_WIDGET,
          FIELD(splitFlag),
          FIELD(objMsgReciver),
          CONSTRUCTOR()};
}
MEMBERS(UIUrlWidget::UrlParam) {
  using Make = Builder<Self, "MakeURLData", noNeeds, Text>;
  return {OPERATION(MakeURLData, Make::body),
          OPERATION(MakeURLXml, Make::tag),
          OPERATION(ParseURLData, parsed<Self>),
          SAME_WIDGET,
          FIELD(splitFlag),
          CONSTRUCTOR()};
}
// This record has no fields(), so it offers neither a parser nor a builder, and scripts use the
// constructor.
MEMBERS(SpeakerParam) {
  return {SAME_WIDGET, FIELD(splitFlag), FIELD(vPos), FIELD(data),
          CONSTRUCTOR(int, SceneObject*, Vector3, std::string, ESpeakerType)};
}

template <class P, Name parser>
static TagKind kind(ELabelExtWidgetType type, const char* factory, float closer) {
  // Captures nothing, so that it converts to the plain function pointer in TagKind.
  const auto parse = [](const std::string& body) -> Shared<WidgetParam> {
    return thunks::Operation<P, parser, parsed<P>>::template run<Shared<P>, std::string>(body);
  };
  // TagKind refers to the flag instead of copying it, so a changed splitFlag takes effect in the
  // table too.
  return {type, P::splitFlag, parse, factory, closer};
}

std::span<const TagKind> tagKinds() {
  using enum ELabelExtWidgetType;
  // The first match wins, so no flag may begin with another kind's flag that stands above it. The
  // voice row has no parser, which is why its tags leave no record.
  static const TagKind kinds[] = {
      kind<UILinkWidget::LinkParam, "ParseLinkData">(Link, "CreateNewLink", 8),
      {Voice, SpeakerParam::splitFlag, nullptr, "CreateNewSpeaker", 10},
      kind<UIUrlWidget::UrlParam, "ParseURLData">(URL, "CreateNewURL", 15),
      kind<UISpriteWidget::SpriteParam, "ParseSpriteData">(Sprite, "CreateNewSprite", 3),
      kind<UITextureWidget::TexParam, "ParseTexData">(Tex, "CreateNewTex", 3),
      kind<UIAnimSpriteWidget::AnimSpriteParam, "ParseAnimSpriteData">(AnimSprite, "CreateNewAnimSprite", 5),
      kind<UIAnimTextureWidget::AnimTexParam, "ParseAnimTexData">(AnimTex, "CreateNewAnimTex", 5),
  };
  return kinds;
}

Vector3 WidgetPlace::besideLabel() const {
  const Transform& of = *label.get_transform();
  const Vector3 scale = of.get_localScale(), at = of.get_localPosition();
  // With a scale of 24 and the label at x = 100, a centre of 10 lands at 10 * 24 + 100 = 340. The
  // distance to the player isn't scaled.
  return {center.x * scale.x + at.x, center.y * scale.y + at.y, at.z - closer};
}

void PictureParam::place(const WidgetPlace& at) {
  WidgetParam::place(at);
  // vSize stays as the tag gave it, since the gap in the text was made from it.
  vPos = at.besideLabel();
  objParent = at.label.parent();
  objMsgReciver = &at.label;
}

void CoverParam::place(const WidgetPlace& at) {
  WidgetParam::place(at);
  // A cover's tag states no size, so it comes from the letters it lies over. As a child of the
  // label it needs no conversion to the siblings' space.
  size = at.size;
  center = {at.center.x, at.center.y, -at.closer};
  objParent = objMsgReciver = &at.label;
}

void UIAnimTextureWidget::AnimTexParam::CopyTo(AnimTexParam* CopyTarget) {
  HOTFIX(CopyTo, CopyTarget);
  if (!CopyTarget) return;
  AnimTexParam& to = *CopyTarget;
  // szUserData is one of the fields(), so the assignment below overwrites it and it has to be put
  // back.
  const std::string kept = to.szUserData;
  // fields() holds only x and y of the size; this brings z along.
  to.vSize = vSize;
  // Both sides are tuples of references, so this assigns field by field into the target. A field
  // added to fields() is copied without a change here.
  to.fields() = fields();
  to.szUserData = kept;
}

SpeakerParam::SpeakerParam(int index, SceneObject* parent, Vector3 pos, std::string SndData,
                           ESpeakerType type)
    : vPos(pos), data(make<SpeakerData>(SndData, type)) {
  // These two belong to the base class, so the initialiser list can't set them.
  nWidgetIndex = index;
  objParent = parent;
  HOTFIX_NEW(index, parent, pos, SndData, type);
}

}  // namespace dance
