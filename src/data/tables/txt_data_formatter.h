// A data table in one pack: many rows of one schema class, and a hash index over their keys. The pack is kept in a scratch
// file, so that only the index takes up memory. All numbers are little-endian:
//
//   u32 groups, u32 buckets, u32 length of the script chunk, u32 offset of the group table
//   the script chunk, the rows, then each group's entries:  u32 key, u32 offset of the row, u32 length of the row
//   the group table:                                        u32 bucket, u8 entries, u32 offset of the entries
//
// A merge pack holds several packs: u8 count, then for each u8 length of the name, the name, u32 length of the pack, the pack.
#pragma once
#include <unordered_map>

#include "data/records/structure.h"
#include "engine/asset.h"
#include "foundation/bytes/streams.h"

namespace dance {

class TxtDataFormatter : public Object {
  CLASS(TxtDataFormatter, Object)
 public:
  static constexpr int MAX_GROUP_DATA_COUNT = 10;  // the average number of rows in a bucket stays below this
  class OneDataInfo;
  class GroupDataInfo;

  TxtDataFormatter() { HOTFIX_NEW(); }
  std::string GetDataClassName() { HOTFIX(GetDataClassName); return m_szDataClassName; }
  void SetDataClassName(std::string name) { HOTFIX(SetDataClassName, name); m_szDataClassName = std::move(name); }

  /// Reads the table's pack and returns its script chunk. To be called only once. A pack that is cut short throws.
  std::optional<std::string> Read(std::string_view pack);
  /// Returns a row's bytes; `start` becomes 0, `length` their number. Packs know a text key by its checksum, and a key with the
  /// checksum 0 finds nothing.
  std::optional<std::string> GetDataBytes(std::uint32_t id, Ref<int> start, Ref<int> length);
  std::optional<std::string> GetDataBytes(std::string key, Ref<int> start, Ref<int> length);
  /// Returns the row as a structure; null when there is none.
  template <class T, class Key>
  Shared<T> GetData(const Key& key) {
    HOTFIX_AS(Shared<T>, GetData, key);
    int start = 0, length = 0;
    return decoded<T>(GetDataBytes(key, start, length));
  }
  Shared<Stream> GetDataStream() { HOTFIX(GetDataStream); return m_DataStream; }
  /// Closes the pack. From then on, no row is found.
  void CloseDataStream();

  /// Writes a pack with the rows, which the map holds by key. Without rows, nothing is written.
  void Write(std::string path, Shared<Map> rows, std::string script);

  /// Returns the packs in a merge pack by their names.
  static Shared<Map> ReadMergeData(std::string_view bytes);
  /// Passes the packs in an asset on to the data loader, and returns the index of each by its name.
  static Shared<Map> ReadMergeData1(TextAsset* asset);
  static void WriteMergeData(std::string path, Shared<Map> packs);

  /// Returns 0 where fewer than four bytes are left.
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

/// The pack's index entry for one row.
class TxtDataFormatter::OneDataInfo {
  PLAIN_CLASS(OneDataInfo, void)
 public:
  std::uint32_t Key = 0, DataStart = 0, DataLength = 0;

  /// Reads the entry at `offset` and moves `offset` past it. When too few bytes are left, nothing happens.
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
  Shared<List<OneDataInfo>> DataInfoList;  // read when a row of the group is first requested

  GroupDataInfo() { HOTFIX_NEW(); }
  std::optional<std::string> GetDataBytes(std::uint32_t key, TxtDataFormatter* parent, Ref<int> start, Ref<int> length);
  template <class T>
  Shared<T> GetData(std::uint32_t key, TxtDataFormatter* parent) {
    HOTFIX_AS(Shared<T>, GetData, key, parent);
    int start = 0, length = 0;
    return decoded<T>(GetDataBytes(key, parent, start, length));
  }
  void ReadInfoList(Stream* stream);
  /// Writes the entries, and sets DataInfoStart to their offset.
  void Write(Stream* stream);
};

}  // namespace dance
