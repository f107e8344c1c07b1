// An asset bundle: an ordinary archive (zip, tar) with scenes, pictures and texts, opened from memory.
#pragma once
#include <future>
#include <map>
#include <span>

#include "engine/asset.h"

namespace dance {

/// Assets that were requested. They have arrived once `isDone` is true.
class AssetRequest : public Object {
  PLAIN_CLASS(AssetRequest, Object)
 public:
  bool isDone = false;
  Shared<UntypedList> allAssets;
};

class AssetBundle : public Object {
  PLAIN_CLASS(AssetBundle, Object)
 public:
  /// Reads the archive on a worker; it begins at byte `start`. A scene inside can be loaded by name as long as somebody holds
  /// the bundle. If the bytes can't be read, the log says where they were from.
  static Shared<class BundleRequest> openFromMemory(Bytes archive, std::string from, std::size_t start = 0);
  ~AssetBundle() override { Unload(false); }

  std::vector<std::string> names() const;
  std::optional<Bytes> file(const std::string& name) const;
  Shared<Object> LoadAsset(std::string name) const;
  /// Done at once, since the files are in memory. An asset that can't be read is left out, with a line in the log.
  Shared<AssetRequest> LoadAssetAsync(std::string name) const;
  /// An asset for each file that can be read, in order of name.
  Shared<UntypedList> LoadAllAssets() const;
  /// The first file by name; null in an empty bundle.
  Shared<Object> get_mainAsset() const;
  /// Forgets the files. With `all`, the assets that were loaded from them are destroyed as well.
  void Unload(bool all);

  using Files = std::map<std::string, Bytes>;
  /// Throws when the bytes aren't an archive, or hold more than `cap`, which is as much as a phone can take.
  static Files read(std::span<const std::uint8_t> archive, std::size_t cap = 200 << 20);

 private:
  friend class BundleRequest;
  void hold(Files files);

  std::shared_ptr<const Files> files_ = std::make_shared<Files>();
  int source_ = 0;
  mutable std::vector<Handle<Object>> loaded_;
};

class BundleRequest : public Object {
  PLAIN_CLASS(BundleRequest, Object)
 public:
  bool get_isDone() const;
  /// Null until done, and when the bytes could not be read; the reason is in the log.
  AssetBundle* get_assetBundle();
  /// Waits until the archive has been read, and returns the bundle. Null when that failed.
  AssetBundle* wait();

 private:
  friend class AssetBundle;
  std::future<AssetBundle::Files> files_;
  std::string from_;
  Shared<AssetBundle> bundle_;
};

}  // namespace dance
