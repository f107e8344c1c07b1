// Scripts work on the pixels of pictures and on their files. Whole arrays stay here, under numbers that the scripts choose:
//
//   LuaTextureUtility.GetPixels_3(7, photo)
//   LuaTextureUtility.SetPixels(7, 0, 1, 0, 0, 1)  -- the lower left pixel becomes red
//   LuaTextureUtility.SetPixels_4(7, photo)
//   LuaTextureUtility.RemovePixels(7)
#include "engine/binding/map.h"
#include "engine/drawing/picture_copy.h"
#include "engine/drawing/picture_files.h"
#include "luahost/facades/scene/flat.h"

namespace dance {

namespace {
using Pixels = Shared<List<Color>>;
using File = std::optional<Bytes>;
}  // namespace

// The free functions further down reach the two stores through these methods, except where bytes
// must be tested or changed in the form in which they are stored.
class LuaTextureUtility : public Object {
  CLASS(LuaTextureUtility, Object)
 public:
  LuaTextureUtility() { HOTFIX_NEW(); }
  // Pixels and bytes are numbered separately, so 7 may stand for an array in one map and for an
  // unrelated one in the other. An entry stays until it is replaced or removed.
  static inline Shared<Map> m_PixelDic = make<Map>(), m_ByteDic = make<Map>();

  static Pixels GetPixels(int guid);
  static void AddPixels(int guid, Pixels bytes);
  static void RemovePixels(int guid, bool isGC);
  static File GetBytes(int guid);
  static void AddBytes(int guid, File bytes);
  static void RemoveBytes(int guid, bool isGC);
};

// ---- the stores; a removed array is freed as soon as no script holds it, whatever `isGC` says

namespace {

template <class T>
T stored(const Shared<Map>& all, int guid) {
  return all->find(guid).to<T>();
}
/// Does nothing for an index beyond the end.
template <class T>
void replace(std::vector<T>& all, std::int64_t index, T by) {
  // This test must come before the cast: -1 as a std::size_t would be a huge number and would be
  // ignored like an index beyond the end. With four elements, index 4 changes nothing and index -1
  // throws.
  if (index < 0) throw std::out_of_range("there is no element " + std::to_string(index));
  if (std::size_t(index) < all.size()) all[std::size_t(index)] = by;
}

}  // namespace

Pixels LuaTextureUtility::GetPixels(int guid) {
  HOTFIX_STATIC(GetPixels, guid);
  return stored<Pixels>(m_PixelDic, guid);
}
void LuaTextureUtility::AddPixels(int guid, Pixels bytes) {
  HOTFIX_STATIC(AddPixels, guid, bytes);
  m_PixelDic->set_Item(guid, bytes);
}
void LuaTextureUtility::RemovePixels(int guid, bool isGC) {
  HOTFIX_STATIC(RemovePixels, guid, isGC);
  m_PixelDic->Remove(guid);
}
File LuaTextureUtility::GetBytes(int guid) {
  HOTFIX_STATIC(GetBytes, guid);
  return stored<File>(m_ByteDic, guid);
}
void LuaTextureUtility::AddBytes(int guid, File bytes) {
  HOTFIX_STATIC(AddBytes, guid, bytes);
  // An absent file is stored as an empty value and not as empty Bytes, which keeps it distinct
  // from a file of length zero.
  m_ByteDic->set_Item(guid, bytes ? Any(*std::move(bytes)) : Any());
}
void LuaTextureUtility::RemoveBytes(int guid, bool isGC) {
  HOTFIX_STATIC(RemoveBytes, guid, isGC);
  m_ByteDic->Remove(guid);
}

namespace {

using Self = LuaTextureUtility;

bool pixelsMissing(int guid) { return !Self::GetPixels(guid); }
// Asks for an Any and not for Bytes, so an entry that a script stored as a text counts as present
// too.
bool bytesMissing(int guid) { return !stored<Any>(Self::m_ByteDic, guid); }
// Changes the stored list in place. A picture shows the new colour only after one of the members
// built on give has written the array to it.
void setPixel(int guid, std::int64_t index, Color color) { replace(Self::GetPixels(guid)->items, index, color); }
void setByte(int guid, std::int64_t index, int value) {
  if (bytesMissing(guid)) throw ScriptError("there are no bytes " + std::to_string(guid));
  Any& entry = Self::m_ByteDic->items[std::int64_t(guid)];
  if (!entry.exactly<Bytes>()) entry = entry.to<Bytes>();  // a script may have stored a text
  // The cast lets one byte change inside the entry, without copying the array out and back. The
  // value keeps its low eight bits: 256 is stored as 0 and -1 as 255.
  replace(const_cast<Bytes&>(*entry.exactly<Bytes>()), index, std::uint8_t(value));
}

// ---- pixels of pictures

void keep(int guid, Picture& tex, int x, int y, int blockWidth, int blockHeight, int miplevel) {
  // Stores a new list instead of refilling the old one, so a script that still holds the former
  // list sees no change in it.
  Self::AddPixels(guid, make<List<Color>>(tex.GetPixels(x, y, blockWidth, blockHeight, miplevel)));
}
void give(int guid, Picture& tex, int x, int y, int blockWidth, int blockHeight, int miplevel) {
  tex.SetPixels(x, y, blockWidth, blockHeight, Self::GetPixels(guid)->items, miplevel);
}
// Act is keep or give, so block, level and whole serve both directions. A block without a level
// means level 0, the picture in full size.
template <auto Act>
void block(int guid, Picture& tex, int x, int y, int blockWidth, int blockHeight) {
  Act(guid, tex, x, y, blockWidth, blockHeight, 0);
}
template <auto Act>
void level(int guid, Picture& tex, int miplevel) {
  // Only the size is taken from the clamped level; Act still receives the script's own number.
  // With 3 levels and miplevel 5, the block has the size of level 2, but the picture is asked for
  // level 5. The picture needs at least one level, because std::clamp requires ordered bounds.
  const int known = std::clamp(miplevel, 0, tex.get_levels() - 1);
  Act(guid, tex, 0, 0, tex.levelWidth(known), tex.levelHeight(known), miplevel);
}
template <auto Act>
void whole(int guid, Picture& tex) {
  level<Act>(guid, tex, 0);
}

void readTarget(Picture& tex, float x, float y, float width, float height, int destX, int destY) {
  // A plain cast of a float outside the range of int is undefined in C++, hence saturate.
  tex.ReadTarget(saturate<int>(x), saturate<int>(y), saturate<int>(width), saturate<int>(height), destX, destY);
}

// ---- files of pictures

void encodeAsPng(int guid, Picture& tex) { Self::AddBytes(guid, encodePng(tex)); }
void encodeAsJpeg(int guid, Picture& tex, int quality) { Self::AddBytes(guid, encodeJpeg(tex, quality)); }
void encodeAsUsualJpeg(int guid, Picture& tex) { encodeAsJpeg(guid, tex, 75); }
void encodeAsExr(int guid, Picture& tex, int flags) { Self::AddBytes(guid, encodeExr(tex, flags)); }
void encodeAsUsualExr(int guid, Picture& tex) { encodeAsExr(guid, tex, 0); }

void decode(int guid, Picture& tex, bool markNonReadable) {
  const File file = Self::GetBytes(guid);
  if (!file) throw ScriptError("there is no file " + std::to_string(guid));
  // A missing file throws above, but a file that can't be decoded raises no error here. The pixels
  // are dropped only after a successful decode.
  if (tryDecodePicture(*file, tex) && markNonReadable) tex.DropPixels();
}
void decodeReadable(int guid, Picture& tex) { decode(guid, tex, false); }

}  // namespace

// The suffixes of the getters and setters don't match: GetPixels_3 takes the whole picture, while
// SetPixels_3 takes a level. The true after RemovePixels and RemoveBytes fills in isGC when a
// script leaves it out.
FACADE(LuaTextureUtility) {
  return {
      CONSTRUCTOR(),
      FIELD(m_PixelDic),
      FIELD(m_ByteDic),
      FLAT(GetPixel, &Picture::GetPixel),
      FLAT(ReadPixels, readTarget),
      FLAT(GeneralTexture2D, readableCopy),

      FLAT(GetPixels_3, whole<keep>),
      FLAT(GetPixels_1, level<keep>),
      FLAT(GetPixels_2, block<keep>),
      FLAT(GetPixels_4, keep),
      FLAT(SetPixels_4, whole<give>),
      FLAT(SetPixels_3, level<give>),
      FLAT(SetPixels_1, block<give>),
      FLAT(SetPixels_2, give),
      METHOD(GetPixels),
      FLAT(SetPixels, setPixel),
      METHOD(AddPixels),
      METHOD(RemovePixels, true),
      FLAT(PixelsIsNull, pixelsMissing),

      FLAT(EncodeToPNG, encodeAsPng),
      FLAT(EncodeToJPG_1, encodeAsJpeg),
      FLAT(EncodeToJPG_2, encodeAsUsualJpeg),
      FLAT(EncodeToEXR_1, encodeAsExr),
      FLAT(EncodeToEXR_2, encodeAsUsualExr),
      FLAT(LoadImage_1, decode),
      FLAT(LoadImage_2, decodeReadable),
      METHOD(GetBytes),
      FLAT(SetBytes, setByte),
      METHOD(AddBytes),
      METHOD(RemoveBytes, true),
      FLAT(BytesIsNull, bytesMissing),
  };
}

}  // namespace dance
