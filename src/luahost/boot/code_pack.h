// Script modules as they come to the device: 100 code packs, each an enciphered LZMA container with one record per module,
// and the list of checksums that tells which of them are current. These functions may run on any thread.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/binding/marshal.h"

namespace dance {

struct CodeModule {
  std::string name;  // Lua.Stage.Note
  Bytes body;        // with its signature in front
};

struct CodePack {
  std::vector<CodeModule> modules;
  std::string damage;  // why the other modules are missing; empty for a whole pack
};

/// The size of the steps in which packs are enciphered, in blocks (see StepCipher).
inline constexpr int codeCipherStep = 8;
CodePack readCodePack(Bytes stored);
/// Whether the pack can be deciphered and unpacked to its end. Schemas are packed like code, but have no records.
bool isWholePack(Bytes stored, bool isCode);

struct ChecksumList {
  std::map<std::string, std::uint32_t> files;
  bool doubled = false;  // a file was named twice
};

/// Reads lines of a file name and a CRC-32, up to the first empty line. Lines of any other form are skipped.
ChecksumList readChecksums(std::string_view text);

}  // namespace dance
