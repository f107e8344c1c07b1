// A file under construction: it has ".part" behind its name until it is whole, and goes away when that never comes.
#pragma once
#include <string>
#include <string_view>

namespace dance {

/// For what a new installation saves first.
void makeFolderFor(const std::string& file);

/// Removes what a killed client left below the folder. Files that somebody writes just now stay.
void removeLostParts(const std::string& folder);

class PartFile {
 public:
  PartFile() = default;
  PartFile(const PartFile&) = delete;
  PartFile& operator=(const PartFile&) = delete;
  ~PartFile() { discard(); }

  /// Fails while another request writes the same file. A private one is for its owner's eyes only.
  void open(std::string name, bool isPrivate = false);
  void write(std::string_view bytes);
  /// Gives the file its name, in place of an older one.
  void keep();
  void discard();

 private:
  std::string part() const { return name_ + ".part"; }
  void close();

  std::string name_;
  int handle_ = -1;
};

}  // namespace dance
