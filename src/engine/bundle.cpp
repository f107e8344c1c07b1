/*
 * Unpacks an archive into a map from names to bytes, and loads assets from it. openFromMemory
 * starts the reading and returns a request. The request takes the result once, on the thread that
 * asks for the bundle, and passes it to hold, which also offers the files to the engine as an
 * asset source. Unload ends that.
 */
#include "engine/bundle.h"

#include <archive.h>
#include <archive_entry.h>
#include <locale.h>

#include "engine/guard_call.h"
#include "engine/requests/url.h"
#include "engine/scene_file.h"

namespace dance {

namespace {

[[noreturn]] void failToRead(const std::string& why) {
  throw std::runtime_error("the bundle can not be opened: " + why);
}

/// The archive library gives names in the thread's character set. This makes it UTF-8, whatever the device's language.
class NamesAsUtf8 {
 public:
  // If the locale can't be made, uselocale(nullptr) changes nothing and just returns the current
  // one. `utf8_` must be declared before `before_`, whose initialiser uses it.
  NamesAsUtf8() : utf8_(newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr)), before_(uselocale(utf8_)) {}
  ~NamesAsUtf8() {
    // The old locale goes back first, because a locale in use must not be freed.
    uselocale(before_);
    if (utf8_) freelocale(utf8_);
  }
  NamesAsUtf8(const NamesAsUtf8&) = delete;
  NamesAsUtf8& operator=(const NamesAsUtf8&) = delete;

 private:
  locale_t utf8_, before_;
};

/// Calls `visit(archive, entry)` for each file.
template <class F>
void eachFile(std::span<const std::uint8_t> bytes, F&& visit) {
  // Both guards also clean up when `visit` throws. The archive reads `bytes` in place, so they
  // must outlive this call.
  const std::unique_ptr<archive, int (*)(archive*)> in(archive_read_new(), archive_read_free);
  const NamesAsUtf8 names;
  archive_read_support_format_zip(in.get());
  archive_read_support_format_tar(in.get());
  archive_read_support_filter_gzip(in.get());
  if (archive_read_open_memory(in.get(), bytes.data(), bytes.size()) != ARCHIVE_OK)
    failToRead(archive_error_string(in.get()));
  archive_entry* entry;
  int status;
  // A warning concerns a single entry, which can be used all the same.
  while ((status = archive_read_next_header(in.get(), &entry)) == ARCHIVE_OK || status == ARCHIVE_WARN)
    if (archive_entry_filetype(entry) == AE_IFREG) visit(in.get(), entry);
  // The loop also ends on a damaged archive; only the end-of-file status means that the entries
  // were all seen.
  if (status != ARCHIVE_EOF) failToRead(archive_error_string(in.get()));
}

}  // namespace

AssetBundle::Files AssetBundle::read(std::span<const std::uint8_t> bytes, std::size_t cap) {
  // Compares before subtracting, as the unsigned `room` would wrap. With 100 bytes of room, a file
  // of 60 leaves 40, and one of 50 then throws. A negative size turns into a huge one and is
  // refused.
  const auto take = [](std::size_t& room, std::size_t size) {
    if (size > room) failToRead("it is too large");
    room -= size;
  };
  // An archive whose own headers say that it is too large isn't unpacked at all.
  eachFile(bytes, [&, room = cap](archive*, archive_entry* entry) mutable {
    take(room, std::size_t(archive_entry_size(entry)));
  });
  Files files;
  eachFile(bytes, [&](archive* in, archive_entry* entry) {
    const char* name = archive_entry_pathname(entry);
    if (!name) {
      engine_log::warning("a file of the bundle is left out: its name can not be read");
      return;
    }
    // The headers' sizes aren't trusted: the bytes are counted again as they are unpacked.
    Bytes& file = files[name];
    file.reserve(std::size_t(archive_entry_size(entry)));  // the sum was checked above
    for (std::uint8_t part[65536];;) {
      const auto got = archive_read_data(in, part, sizeof part);
      if (got < 0) failToRead(archive_error_string(in));
      if (got == 0) break;
      // Counts down `cap` itself, over all files together. The first pass worked on its own copy,
      // so the full amount is still there.
      take(cap, std::size_t(got));
      file.insert(file.end(), part, part + got);
    }
  });
  return files;
}

// The task shares the bytes through a pointer, since std::async copies the callable. A `start`
// past the end gives an empty span. Dropping the request while the worker still reads blocks until
// it has finished.
Shared<BundleRequest> AssetBundle::openFromMemory(Bytes archive, std::string from, std::size_t start) {
  auto request = make<BundleRequest>();
  request->from_ = masked(from);
  const auto files = [archive = std::make_shared<const Bytes>(std::move(archive)), start] {
    return read(std::span(*archive).subspan(std::min(start, archive->size())));
  };
  request->files_ = std::async(files);  // if no thread can be started, the archive is read when the bundle is first needed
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
  auto asset = loadAsset(name, [this](const std::string& n) { return file(n); });
  // Drops entries whose asset is gone, so that repeated loading doesn't grow the list without end.
  // It is kept for Unload(true).
  std::erase_if(loaded_, [](auto& each) { return !each; });
  loaded_.emplace_back(asset.get());
  return asset;
}

Shared<AssetRequest> AssetBundle::LoadAssetAsync(std::string name) const {
  auto request = make<AssetRequest>();
  auto assets = make<List<Any>>();
  // When loading fails, the list stays empty but the request is still done, so a script waiting
  // for it goes on.
  guardCall([&] { if (auto asset = LoadAsset(name)) assets->Add(asset); }, name);
  request->allAssets = assets.get();
  request->isDone = true;
  return request;
}
Shared<UntypedList> AssetBundle::LoadAllAssets() const {
  auto assets = make<List<Any>>();
  for (auto& name : names()) guardCall([&] { if (auto asset = LoadAsset(name)) assets->Add(asset); }, name);
  return assets.get();
}
Shared<Object> AssetBundle::get_mainAsset() const { return files_->empty() ? nullptr : LoadAsset(files_->begin()->first); }

// The source shares the map and doesn't refer to the bundle, so replacing `files_` can't pull it
// away during a lookup. Call this once per bundle: a second call would overwrite `source_`, and
// the first source could no longer be removed.
void AssetBundle::hold(Files files) {
  files_ = std::make_shared<const Files>(std::move(files));
  source_ = addAssetSource([files = files_](const std::string& name) -> std::optional<Bytes> {
    const auto it = files->find(name);
    return it == files->end() ? std::nullopt : std::optional(it->second);
  });
}

void AssetBundle::Unload(bool all) {
  removeAssetSource(source_);
  // An empty map instead of null, so that names, file and get_mainAsset still work afterwards.
  files_ = std::make_shared<Files>();
  // The list is emptied before the first asset is retired, so the loop runs over a list that
  // nothing else can change.
  for (auto& asset : std::exchange(loaded_, {}))
    if (all && asset) asset->retire();
}

// An invalid future means that the result was already taken. A deferred one counts as done too: it
// starts only when asked for its result, so polling for "ready" would never end.
bool BundleRequest::get_isDone() const {
  return !files_.valid() || files_.wait_for(std::chrono::seconds(0)) != std::future_status::timeout;
}

// get() makes the future invalid even when it throws. So a failure is logged once, and later calls
// return the null `bundle_` straight away.
AssetBundle* BundleRequest::get_assetBundle() {
  if (!files_.valid() || !get_isDone()) return bundle_;
  try {
    auto files = files_.get();
    bundle_ = make<AssetBundle>();
    bundle_->hold(std::move(files));
  } catch (const std::exception& failure) {
    engine_log::error(from_ + ": " + failure.what());
  }
  return bundle_;
}

AssetBundle* BundleRequest::wait() {
  // Runs a deferred read right here, on the calling thread.
  if (files_.valid()) files_.wait();
  return get_assetBundle();
}

MEMBERS(AssetBundle) {
  return {METHOD(names), METHOD(LoadAsset), METHOD(LoadAssetAsync), METHOD(LoadAllAssets), READONLY(mainAsset), METHOD(Unload)};
}
MEMBERS(AssetRequest) { return {FIELD(isDone), FIELD(allAssets), CONSTRUCTOR()}; }
MEMBERS(BundleRequest) { return {READONLY(isDone), READONLY(assetBundle)}; }

}  // namespace dance
