// An asset bundle: an ordinary archive (zip, tar) with scenes, pictures and texts, opened from memory.
#pragma once
#include <future>
#include <map>

#include "engine/asset.h"

namespace dance {

/// Assets that somebody asked for and will take later.
class AssetRequest : public Object {
  PLAIN_CLASS(AssetRequest, Object)
 public:
  bool isDone = false;
  Shared<UntypedList> allAssets;
};

class AssetBundle : public Object {
  PLAIN_CLASS(AssetBundle, Object)
 public:
  /// Reads the archive on a worker. A scene inside can be loaded by name as long as somebody holds the bundle.
  static Shared<class BundleRequest> openFromMemory(Bytes archive);
  ~AssetBundle() override { Unload(false); }

  std::vector<std::string> names() const;
  std::optional<Bytes> file(const std::string& name) const;
  Shared<Object> LoadAsset(std::string name) const;
  /// The files are in memory, so this is done at once. What can not be read is missing among the assets, with a log line.
  Shared<AssetRequest> LoadAssetAsync(std::string name) const;
  /// Every file, in the order of their names.
  Shared<UntypedList> LoadAllAssets() const;
  /// The first of them; null in an empty bundle.
  Shared<Object> get_mainAsset() const;
  /// Forgets the files, and with `all` also ends what was loaded from them.
  void Unload(bool all);

  using Files = std::map<std::string, Bytes>;
  /// Throws when the bytes are no archive, or hold more than fits a phone.
  static Files read(const Bytes& archive, std::size_t cap = 200 << 20);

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
  /// The same, when it is there.
  AssetBundle* wait();

 private:
  friend class AssetBundle;
  std::future<AssetBundle::Files> files_;
  Shared<AssetBundle> bundle_;
};

}  // namespace dance
