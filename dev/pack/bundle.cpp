/*
 * Packs named contents into a zip archive in memory. libarchive passes its output to a callback,
 * which appends it to the string that is returned.
 */
#include "bundle.h"

#include <archive.h>
#include <archive_entry.h>

#include <stdexcept>

namespace pack {

Bytes bundleOf(const Files& files) {
  Bytes bundle;
  archive* zip = archive_write_new();
  archive_write_set_format_zip(zip);
  archive_write_open(
      zip, &bundle, nullptr,
      [](archive*, void* to, const void* data, std::size_t size) {
        static_cast<Bytes*>(to)->append(static_cast<const char*>(data), size);
        // Tells libarchive that the whole part was taken; a smaller number would mean a partial
        // write.
        return la_ssize_t(size);
      },
      nullptr);
  for (auto& [name, content] : files) {
    archive_entry* entry = archive_entry_new();
    archive_entry_set_pathname(entry, name.c_str());
    archive_entry_set_size(entry, la_int64_t(content.size()));
    archive_entry_set_filetype(entry, AE_IFREG);
    archive_entry_set_perm(entry, 0644);
    archive_write_header(zip, entry);
    archive_write_data(zip, content.data(), content.size());
    archive_entry_free(entry);
  }
  // Closing writes the zip's directory through the callback, so the bundle is complete only after
  // this.
  const bool good = archive_write_close(zip) == ARCHIVE_OK;
  archive_write_free(zip);
  if (!good) throw std::runtime_error("a bundle could not be made");
  return bundle;
}

}  // namespace pack
