// Writes the packs of data tables. A file is written completely or not at all.
#include "data/tables/txt_data_formatter.h"
#include "foundation/log/client_log.h"

namespace dance {

namespace {

constexpr std::size_t most = 255;  // counts and lengths of names are stored in one byte

void writeByte(Stream& stream, std::size_t value) {
  if (value > most) throw std::length_error("a merge pack holds up to 255 packs, with names of up to 255 bytes");
  stream.Write(std::string(1, char(value)));
}

// The view points into the value itself, so the map has to keep that value while the view is in
// use.
std::string_view bytesOf(const Any& value) {
  if (const auto* text = value.exactly<std::string>()) return *text;
  throw std::invalid_argument("data tables hold bytes alone");
}

}  // namespace

// Works in two passes. The first sorts all rows into groups and checks them, and the second builds
// the pack in memory. Entries need the offsets of their rows, and the group table needs the
// offsets of the entries, so they are written in that order.
void TxtDataFormatter::Write(std::string path, Shared<Map> rows, std::string script) {
  HOTFIX(Write, path, rows, script);
  if (!rows || rows->items.empty()) return;
  // The added 1 keeps the count above 0 and the average below the limit: 9 rows give 1 bucket, 10
  // give 2 and 25 give 3.
  const auto buckets = std::uint32_t(rows->items.size() / MAX_GROUP_DATA_COUNT + 1);
  std::vector<std::pair<std::uint32_t, Shared<GroupDataInfo>>> groups;  // in the order of their first rows
  // These pointers stay valid while the vector grows, as it moves only the references and not the
  // groups.
  std::unordered_map<std::uint32_t, GroupDataInfo*> byBucket;
  for (auto& [key, row] : rows->items) {
    const auto* id = std::get_if<std::int64_t>(&key);
    if (!id || !std::in_range<std::uint32_t>(*id))
      throw std::invalid_argument("a row's key is a whole number of 32 bits");
    const auto bucket = std::uint32_t(*id) % buckets;
    auto& group = byBucket[bucket];
    if (!group) {
      group = groups.emplace_back(bucket, make<GroupDataInfo>()).second;
      group->DataInfoList = make<List<OneDataInfo>>();
    }
    group->DataInfoList->items.push_back({.Key = std::uint32_t(*id), .DataLength = std::uint32_t(bytesOf(row).size())});
    // The table stores a group's size in one byte. Nothing has been written yet, so an existing
    // file stays as it is.
    if (group->DataInfoList->items.size() > most)
      return ClientLog::Instance->LogError("==> Error, TxtDataFormatter GroupDataList > 255 - " + path);
  }

  const auto out = make<MemoryStream>();
  // The last 0 holds the place of the table's offset, which is known only at the end.
  for (const std::size_t number : {groups.size(), std::size_t(buckets), script.size(), std::size_t(0)})
    WriteInt32(out, std::uint32_t(number));
  out->Write(script);
  for (auto& [bucket, group] : groups)
    for (auto& row : group->DataInfoList->items) {
      row.DataStart = std::uint32_t(out->get_Position());
      out->Write(bytesOf(rows->items.at(std::int64_t(row.Key))));
    }
  // Each call also sets the group's DataInfoStart, which the table below needs.
  for (auto& [bucket, group] : groups) group->Write(out);
  const auto table = std::uint32_t(out->get_Position());
  for (auto& [bucket, group] : groups) {
    WriteInt32(out, bucket);
    writeByte(*out, group->DataInfoList->items.size());
    WriteInt32(out, group->DataInfoStart);
  }
  // The fourth header number starts at byte 12, and the real offset now replaces its 0.
  out->set_Position(12);
  WriteInt32(out, table);
  replaceFile(path, out->bytes);
}

void TxtDataFormatter::GroupDataInfo::Write(Stream* stream) {
  HOTFIX(Write, stream);
  if (!stream || !DataInfoList) return;
  DataInfoStart = std::uint32_t(stream->get_Position());
  for (auto& entry : DataInfoList->items) entry.Write(stream);
}

void TxtDataFormatter::OneDataInfo::Write(Stream* stream) const {
  for (const std::uint32_t number : {Key, DataStart, DataLength}) WriteInt32(stream, number);
}

void TxtDataFormatter::WriteInt32(Stream* stream, std::uint32_t value) {
  HOTFIX_STATIC(WriteInt32, stream, value);
  // Copies the number as it lies in memory, which is the pack's byte order on little-endian
  // processors.
  if (stream) stream->Write({reinterpret_cast<const char*>(&value), sizeof value});
}

void TxtDataFormatter::WriteMergeData(std::string path, Shared<Map> packs) {
  HOTFIX_STATIC(WriteMergeData, path, packs);
  if (!packs || packs->items.empty()) return;
  const auto out = make<MemoryStream>();
  // More than 255 packs throw here, before the file is touched. The order of the fields is the one
  // that ReadMergeData expects.
  writeByte(*out, packs->items.size());
  for (auto& [key, pack] : packs->items) {
    const auto& name = std::get<std::string>(key);
    writeByte(*out, name.size());
    out->Write(name);
    WriteInt32(out, std::uint32_t(bytesOf(pack).size()));
    out->Write(bytesOf(pack));
  }
  replaceFile(path, out->bytes);
}

}  // namespace dance
