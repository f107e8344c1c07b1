/*
 * Keeps the bytes of a table's pack in a stream and finds rows in it by key. Read copies the pack
 * to the stream and turns the group table into one object per bucket. A lookup takes the key's
 * remainder by the number of buckets, picks that group, lets it load its entries on first use, and
 * copies the row out of the stream. A text key is first turned into its checksum and then goes the
 * same way. The class name has to be set before Read, which names the scratch file after it.
 */
#include "data/tables/txt_data_formatter.h"

#include "data/tables/client_data_loader.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"

namespace dance {

namespace {

// The header is four numbers of four bytes, and an entry is three: key, offset and length.
constexpr std::uint32_t headerSize = 16, entrySize = 12;

// substr throws when the start lies beyond the end, so the start is capped and such an offset
// gives an empty view.
std::string_view behind(std::string_view bytes, std::size_t start) { return bytes.substr(std::min(start, bytes.size())); }

/// Returns a part of the stream; nothing when the stream is too short.
std::optional<std::string_view> partOf(Stream& stream, std::uint64_t start, std::uint64_t length) {
  const auto all = asText(stream.content());
  // The sum is made in 64 bits. In 32 bits, a start of 0xFFFFFFF0 and a length of 32 would wrap to
  // 16 and pass as inside the stream.
  if (start + length > all.size()) return std::nullopt;
  return all.substr(start, length);
}

}  // namespace

std::optional<std::string> TxtDataFormatter::Read(std::string_view pack) {
  HOTFIX(Read, pack);
  if (pack.empty()) return std::nullopt;
  // The stream gets its own copy, so the caller's pack is needed only during this call.
  WriteDataBufToFile(pack);
  m_iGroupCount = ReadInt32(pack, 0);
  m_iGroupHashCount = ReadInt32(pack, 4);
  const std::uint32_t chunkLength = ReadInt32(pack, 8), tableStart = ReadInt32(pack, 12);

  std::optional<std::string> chunk;
  // The chunk follows the header directly. A length of 0, or one not below the size of the whole
  // pack, counts as no chunk.
  if (chunkLength && chunkLength < pack.size()) chunk = ByteReader(asBytes(behind(pack, headerSize))).text(chunkLength);
  ByteReader table(asBytes(behind(pack, tableStart)));
  for (std::uint32_t i = 0; i < m_iGroupCount; ++i) {
    const auto group = make<GroupDataInfo>();
    // Groups from an earlier call are still in the map, so a second Read with the same buckets
    // ends here too.
    if (!m_GroupInfo->items.try_emplace(std::int64_t(table.number<std::uint32_t>()), group).second)
      throw std::runtime_error("the data table " + m_szDataClassName + " has a group twice");
    group->DataCount = table.number<std::uint8_t>();
    group->DataInfoStart = table.number<std::uint32_t>();
  }
  return chunk;
}

void TxtDataFormatter::WriteDataBufToFile(std::string_view pack) {
  HOTFIX(WriteDataBufToFile, pack);
  constexpr int attempts = 10;  // a file that another table still reads can't be replaced, so the next name is tried
  // The length is given because the literal would otherwise end at its zero byte, leaving only the
  // slash.
  constexpr std::string_view separators("/\0", 2);
  // The class name becomes part of a file name. One with a slash could lead to another folder, so
  // such a table skips the files and stays in memory.
  const bool isName = m_szDataClassName.find_first_of(separators) == std::string::npos;
  m_DataStream = nullptr;
  // For a class named Song, this tries Song0.txt, then Song1.txt, up to Song9.txt. A failure is
  // logged and leaves the stream null, which makes the loop go on.
  for (int i = 0; isName && i < attempts && !m_DataStream; ++i) try {
      const std::string folder = AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_TXTDATA);
      FileIO::get_Instance()->CheckOrCreateDirectory(folder);
      const std::string path = folder + "/" + m_szDataClassName + std::to_string(i) + ".txt";
      replaceFile(path, asBytes(pack));
      m_DataStream = make<FileStream>(OpenFile(path, FileMode::Open, OpenFile::reading, OpenFile::reading));
    } catch (const std::exception& failure) {
      ClientLog::Instance->LogError(std::string("==> TxtDataFormatter WriteDataBufToFile Error - ") + failure.what());
    }
  if (!m_DataStream) m_DataStream = make<MemoryStream>(Bytes(pack.begin(), pack.end()));
}

std::optional<std::string> TxtDataFormatter::GetDataBytes(std::uint32_t id, Ref<int> start, Ref<int> length) {
  HOTFIX(GetDataBytes, id, start, length);
  if (!m_DataStream) return std::nullopt;
  // This must match the way Write spreads the rows: with 3 buckets, key 47 is in bucket 2. With a
  // bucket count of 0 the key itself is the bucket, which also avoids a division by zero.
  auto* group = m_GroupInfo->find(std::int64_t(m_iGroupHashCount ? id % m_iGroupHashCount : id)).object<GroupDataInfo>();
  return group ? group->GetDataBytes(id, this, start, length) : std::nullopt;
}

std::optional<std::string> TxtDataFormatter::GetDataBytes(std::string key, Ref<int> start, Ref<int> length) {
  HOTFIX(GetDataBytes, key, start, length);
  const std::uint32_t id = m_DataStream ? GetStringCRCKey(std::move(key)) : 0;
  return id ? GetDataBytes(id, start, length) : std::nullopt;
}

std::uint32_t TxtDataFormatter::GetStringCRCKey(std::string text) {
  HOTFIX(GetStringCRCKey, text);
  // The brackets add an empty value for a new text, which the next line fills. The map thus grows
  // with each different text asked for, even if no row has it.
  Any& known = m_dicStringCRC->items[text];
  if (!known) known = std::int64_t(CRCUtility::GetShortStringCrcInt(text));
  return known.as<std::uint32_t>();
}

void TxtDataFormatter::CloseDataStream() {
  HOTFIX(CloseDataStream);
  // The member is null before the stream is closed, so lookups stop at their null check and a
  // second call does nothing.
  if (const auto stream = std::exchange(m_DataStream, nullptr)) stream->Close();
}

std::optional<std::string> TxtDataFormatter::GroupDataInfo::GetDataBytes(std::uint32_t key, TxtDataFormatter* parent,
                                                                         Ref<int> start, Ref<int> length) {
  HOTFIX(GetDataBytes, key, parent, start, length);
  // The start refers to the returned bytes, not to the place in the pack, so it stays 0 even when
  // a row is found.
  start.value = length.value = 0;
  const auto stream = parent ? parent->GetDataStream() : nullptr;
  if (!stream) return std::nullopt;
  if (!DataInfoList) ReadInfoList(stream);
  // A linear search is enough, as a group's count is one byte and so at most 255.
  const auto entry = std::ranges::find(DataInfoList->items, key, &OneDataInfo::Key);
  if (entry == DataInfoList->items.end()) return std::nullopt;
  const auto row = partOf(*stream, entry->DataStart, entry->DataLength);
  if (!row) return std::nullopt;
  length.value = int(row->size());
  return std::string(*row);
}

void TxtDataFormatter::GroupDataInfo::ReadInfoList(Stream* stream) {
  HOTFIX(ReadInfoList, stream);
  // The list is set even if the entries lie outside the stream. The group then stays empty, and
  // later lookups don't try to read it again.
  DataInfoList = make<List<OneDataInfo>>();
  const auto entries = stream ? partOf(*stream, DataInfoStart, DataCount * entrySize) : std::nullopt;
  // Read moves `at` by 12 bytes each time: 3 entries take 36 bytes, so `at` goes 0, 12, 24 and
  // stops at 36. The loop relies on a whole number of entries, since Read doesn't move when fewer
  // than 12 bytes are left.
  for (std::uint32_t at = 0; entries && at < entries->size();) DataInfoList->items.emplace_back().Read(*entries, at);
}

void TxtDataFormatter::OneDataInfo::Read(std::string_view bytes, Ref<std::uint32_t> offset) {
  if (behind(bytes, offset.value).size() < entrySize) return;
  // The order is that of the pack and has to stay the same as in Write.
  for (auto* field : {&Key, &DataStart, &DataLength}) {
    *field = ReadInt32(bytes, offset.value);
    offset.value += sizeof *field;
  }
}

std::uint32_t TxtDataFormatter::ReadInt32(std::string_view bytes, std::uint32_t start) {
  HOTFIX_STATIC(ReadInt32, bytes, start);
  const auto rest = behind(bytes, start);
  return rest.size() < sizeof(std::uint32_t) ? 0 : ByteReader(asBytes(rest)).number<std::uint32_t>();
}

Shared<Map> TxtDataFormatter::ReadMergeData(std::string_view bytes) {
  HOTFIX_STATIC(ReadMergeData, bytes);
  const auto packs = make<Map>();
  if (bytes.empty()) return packs;
  ByteReader in(asBytes(bytes));
  for (int left = in.number<std::uint8_t>(); left; --left) {
    std::string name = in.text(in.number<std::uint8_t>());
    const bool isNew = packs->items.try_emplace(name, in.text(in.number<std::uint32_t>())).second;
    if (!isNew) throw std::runtime_error("a merge pack has " + name + " twice");
  }
  return packs;
}

Shared<Map> TxtDataFormatter::ReadMergeData1(TextAsset* asset) {
  HOTFIX_STATIC(ReadMergeData1, asset);
  // Without bytes the loader isn't called, so the packs it stored before remain.
  if (!asset || asset->bytes.empty()) return make<Map>();
  return ClientDataLoader::SetTxtReadData(ReadMergeData(asText(asset->bytes)));
}

MEMBERS(TxtDataFormatter) {
  // GetDataBytes is listed with its parameters, because its name alone doesn't tell the two
  // overloads apart.
  return {METHOD(GetDataClassName), METHOD(SetDataClassName), METHOD(Read),
          OVERLOAD(GetDataBytes, std::uint32_t, Ref<int>, Ref<int>), OVERLOAD(GetDataBytes, std::string, Ref<int>, Ref<int>),
          GENERIC(GetData), METHOD(GetDataStream), METHOD(CloseDataStream), METHOD(Write), METHOD(ReadMergeData),
          METHOD(ReadMergeData1), METHOD(WriteMergeData), METHOD(ReadInt32), METHOD(WriteInt32), HIDDEN(GetStringCRCKey),
          HIDDEN(WriteDataBufToFile), FIELD(MAX_GROUP_DATA_COUNT), HIDDEN_FIELD(m_iGroupCount), HIDDEN_FIELD(m_iGroupHashCount),
          HIDDEN_FIELD(m_szDataClassName), HIDDEN_FIELD(m_DataStream), HIDDEN_FIELD(m_GroupInfo), HIDDEN_FIELD(m_dicStringCRC),
          CONSTRUCTOR()};
}
MEMBERS(TxtDataFormatter::GroupDataInfo) {
  return {FIELD(DataCount), FIELD(DataInfoStart), FIELD(DataInfoList), METHOD(GetDataBytes), GENERIC(GetData),
          METHOD(ReadInfoList), METHOD(Write), CONSTRUCTOR()};
}
MEMBERS(TxtDataFormatter::OneDataInfo) {
  return {FIELD(Key), FIELD(DataStart), FIELD(DataLength), METHOD(Read), METHOD(Write), CONSTRUCTOR()};
}

}  // namespace dance
