// A file that is being written: it has ".part" after its name until it is complete, and is deleted if it never gets there.
#pragma once
#include <string>
#include <string_view>

namespace dance {

/// Makes the folder that the file goes into, which a new installation lacks.
void makeFolderFor(const std::string& file);

/// Removes the parts that a killed client left below the folder. Files that are still being written stay.
void removeLostParts(const std::string& folder);

class PartFile {
 public:
  PartFile() = default;
  PartFile(const PartFile&) = delete;
  PartFile& operator=(const PartFile&) = delete;
  ~PartFile() { discard(); }

  /// Throws while something else is writing the same file. A private file can only be read by its owner.
  void open(std::string name, bool isPrivate = false);
  void write(std::string_view bytes);
  /// Gives the file its real name, and replaces an older one.
  void keep();
  /// Like keep, for what exists nowhere else. Waits until the device has stored it, which can take longer than a frame. Without
  /// that, a power cut within the next half minute could leave an empty file.
  void store();
  void discard();

 private:
  std::string part() const { return name_ + ".part"; }
  void close();

  std::string name_;
  int handle_ = -1;
};

}  // namespace dance
