// Archives in memory, for bundles and packages.
#pragma once
#include <archive.h>
#include <archive_entry.h>

#include <map>
#include <string>

#include "engine/binding/marshal.h"

namespace dance {

inline Bytes zipped(const std::map<std::string, std::string>& files) {
  // Room for the texts, plus 512 a file and 4096 besides for headers and directory; used receives
  // what was really written.
  std::size_t used = 0, size = 4096;
  for (auto& [name, text] : files) size += text.size() + 512;
  Bytes bytes(size);
  archive* const out = archive_write_new();
  archive_write_set_format_zip(out);
  archive_write_open_memory(out, bytes.data(), bytes.size(), &used);
  for (auto& [name, text] : files) {
    archive_entry* const entry = archive_entry_new();
    archive_entry_set_pathname(entry, name.c_str());
    // The size goes into the header, so it has to be set before that and match the text written
    // after it.
    archive_entry_set_size(entry, std::int64_t(text.size()));
    archive_entry_set_filetype(entry, AE_IFREG);
    archive_entry_set_perm(entry, 0644);
    archive_write_header(out, entry);
    archive_write_data(out, text.data(), text.size());
    archive_entry_free(entry);
  }
  // Freeing also closes the archive and writes its directory, so used is complete only from here
  // on.
  archive_write_free(out);
  bytes.resize(used);
  return bytes;
}

}  // namespace dance
