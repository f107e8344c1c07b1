// A data table as one pack: many rows of one schema class behind a hash index over their keys. The pack stands in a
// scratch file, and memory holds the index alone. All numbers are little-endian:
//
//   u32 groups, u32 buckets, u32 length of the script chunk, u32 place of the group table
//   the script chunk, the rows, then each group's entries:  u32 key, u32 place of the row, u32 length of the row
//   the group table:                                        u32 bucket, u8 entries, u32 place of the entries
//
// A merge pack holds several: u8 count, then u8 length of the name, the name, u32 length of the pack, the pack.
#pragma once
#include <unordered_map>

#include "data/records/structure.h"
#include "engine/asset.h"
#include "foundation/bytes/streams.h"

namespace dance {

class TxtDataFormatter : public Object {
  CLASS(TxtDataFormatter, Object)
 public:
  static constexpr int MAX_GROUP_DATA_COUNT = 10;  // as many as a group has on average, or fewer
  class OneDataInfo;
  class GroupDataInfo;

  TxtDataFormatter() { HOTFIX_NEW(); }
  std::string GetDataClassName() { HOTFIX(GetDataClassName); return m_szDataClassName; }
  void SetDataClassName(std::string name) { HOTFIX(SetDataClassName, name); m_szDataClassName = std::move(name); }

  /// Takes a pack, once, and answers its script chunk. A pack that is cut short throws.
  std::optional<std::string> Read(std::string_view pack);
  /// A row's bytes, which start at 0. A text key stands in the pack as its checksum, and one without a checksum finds
  /// nothing.
  std::optional<std::string> GetDataBytes(std::uint32_t id, Ref<int> start, Ref<int> length);
  std::optional<std::string> GetDataBytes(std::string key, Ref<int> start, Ref<int> length);
  /// The row as a structure; null when there is none.
  template <class T, class Key>
  Shared<T> GetData(const Key& key) {
    HOTFIX_AS(Shared<T>, GetData, key);
    int start = 0, length = 0;
    return decoded<T>(GetDataBytes(key, start, length));
  }
  Shared<Stream> GetDataStream() { HOTFIX(GetDataStream); return m_DataStream; }
  /// Nothing is found from then on.
  void CloseDataStream();

  /// Writes the rows, by their keys, as a pack. Without rows nothing is written.
  void Write(std::string path, Shared<Map> rows, std::string script);

  /// The packs of a merge pack by name.
  static Shared<Map> ReadMergeData(std::string_view bytes);
  /// Hands them to the data loader, and answers where each stands there.
  static Shared<Map> ReadMergeData1(TextAsset* asset);
  static void WriteMergeData(std::string path, Shared<Map> packs);

  /// 0 where fewer than four bytes are left.
  static std::uint32_t ReadInt32(std::string_view bytes, std::uint32_t start);
  static void WriteInt32(Stream* stream, std::uint32_t value);

 private:
  template <class T>
  static Shared<T> decoded(const std::optional<std::string>& row) {
    if (!row) return nullptr;
    const auto data = make<T>();
    data->Read(make<TProtocol>(Bytes(row->begin(), row->end())));
    return data;
  }
  std::uint32_t GetStringCRCKey(std::string text);
  void WriteDataBufToFile(std::string_view pack);

  std::uint32_t m_iGroupCount = 0, m_iGroupHashCount = 0;
  std::string m_szDataClassName;
  Shared<Stream> m_DataStream;
  const Shared<Map> m_GroupInfo = make<Map>();     // groups by bucket
  const Shared<Map> m_dicStringCRC = make<Map>();  // checksums by text
};

/// Where a row stands, as the pack tells it.
class TxtDataFormatter::OneDataInfo {
  PLAIN_CLASS(OneDataInfo, void)
 public:
  std::uint32_t Key = 0, DataStart = 0, DataLength = 0;

  /// Moves the offset on. Where too few bytes are left, nothing happens.
  void Read(std::string_view bytes, Ref<std::uint32_t> offset);
  void Write(Stream* stream) const;
  bool operator==(const OneDataInfo&) const = default;
};

/// The rows whose keys fall into one bucket.
class TxtDataFormatter::GroupDataInfo : public Object {
  CLASS(GroupDataInfo, Object)
 public:
  std::uint8_t DataCount = 0;
  std::uint32_t DataInfoStart = 0;
  Shared<List<OneDataInfo>> DataInfoList;  // read when a row of the group is first asked for

  GroupDataInfo() { HOTFIX_NEW(); }
  std::optional<std::string> GetDataBytes(std::uint32_t key, TxtDataFormatter* parent, Ref<int> start, Ref<int> length);
  template <class T>
  Shared<T> GetData(std::uint32_t key, TxtDataFormatter* parent) {
    HOTFIX_AS(Shared<T>, GetData, key, parent);
    int start = 0, length = 0;
    return decoded<T>(GetDataBytes(key, parent, start, length));
  }
  void ReadInfoList(Stream* stream);
  /// Writes the entries and notes their place.
  void Write(Stream* stream);
};

}  // namespace dance
