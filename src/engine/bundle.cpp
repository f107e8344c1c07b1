#include "engine/bundle.h"

#include <archive.h>
#include <archive_entry.h>

#include "engine/log.h"
#include "engine/scene_file.h"

namespace dance {

namespace {

[[noreturn]] void fail(const std::string& why) { throw std::runtime_error("the bundle can not be opened: " + why); }

/// Calls `visit(archive, entry)` for each file.
template <class F>
void eachFile(const Bytes& bytes, F&& visit) {
  const std::unique_ptr<archive, int (*)(archive*)> in(archive_read_new(), archive_read_free);
  archive_read_support_format_zip(in.get());
  archive_read_support_format_tar(in.get());
  archive_read_support_filter_gzip(in.get());
  if (archive_read_open_memory(in.get(), bytes.data(), bytes.size()) != ARCHIVE_OK) fail(archive_error_string(in.get()));
  archive_entry* entry;
  int status;
  while ((status = archive_read_next_header(in.get(), &entry)) == ARCHIVE_OK)
    if (archive_entry_filetype(entry) == AE_IFREG) visit(in.get(), entry);
  if (status != ARCHIVE_EOF) fail(archive_error_string(in.get()));
}

}  // namespace

AssetBundle::Files AssetBundle::read(const Bytes& bytes, std::size_t cap) {
  const auto take = [](std::size_t& room, std::size_t size) {
    if (size > room) fail("it is too large");
    room -= size;
  };
  // One that says itself that it is too large need not be unpacked to find out.
  eachFile(bytes, [&, room = cap](archive*, archive_entry* entry) mutable { take(room, std::size_t(archive_entry_size(entry))); });
  Files files;
  eachFile(bytes, [&](archive* in, archive_entry* entry) {
    // The sizes are not believed: the file grows as data appears.
    Bytes& file = files[archive_entry_pathname(entry)];
    for (std::uint8_t part[65536];;) {
      const auto got = archive_read_data(in, part, sizeof part);
      if (got < 0) fail(archive_error_string(in));
      if (got == 0) break;
      take(cap, std::size_t(got));
      file.insert(file.end(), part, part + got);
    }
  });
  return files;
}

Shared<BundleRequest> AssetBundle::openFromMemory(Bytes archive) {
  auto request = make<BundleRequest>();
  request->files_ = std::async(std::launch::async, [archive = std::move(archive)] { return read(archive); });
  return request;
}

std::vector<std::string> AssetBundle::names() const {
  std::vector<std::string> all;
  for (auto& [name, bytes] : *files_) all.push_back(name);
  return all;
}
std::optional<Bytes> AssetBundle::file(const std::string& name) const {
  const auto it = files_->find(name);
  return it == files_->end() ? std::nullopt : std::optional(it->second);
}
Shared<Object> AssetBundle::LoadAsset(std::string name) const {
  return loadAsset(name, [this](const std::string& n) { return file(n); });
}

bool BundleRequest::get_isDone() const { return !files_.valid() || files_.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }

AssetBundle* BundleRequest::get_assetBundle() {
  if (!files_.valid() || !get_isDone()) return bundle_;
  try {
    auto files = std::make_shared<const AssetBundle::Files>(files_.get());
    bundle_ = make<AssetBundle>();
    bundle_->files_ = files;
    addAssetSource([files](const std::string& name) -> std::optional<Bytes> {
      const auto it = files->find(name);
      return it == files->end() ? std::nullopt : std::optional(it->second);
    });
  } catch (const std::exception& failure) {
    engine_log::error(failure.what());
  }
  return bundle_;
}

AssetBundle* BundleRequest::wait() {
  if (files_.valid()) files_.wait();
  return get_assetBundle();
}

MEMBERS(AssetBundle) { return {METHOD(names), METHOD(LoadAsset)}; }
MEMBERS(BundleRequest) { return {READONLY(isDone), READONLY(assetBundle)}; }

}  // namespace dance
