// The names and types of a Thrift structure's fields. Schemas are loaded from definition files into one of several sets. A
// class refers only to classes of its own set.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/codec/compact_protocol.h"
#include "data/codec/script_names.h"

namespace dance {

struct ThriftCodeClass;

struct ThriftCodeVar {
  ThriftType DataType = ThriftType::Stop;
  bool IsBinary = false;  // a string holds raw bytes, not text
  std::int16_t VarFieldId = 0;
  std::string VarName;       // the key in a script table
  std::string VarClassName;  // the class of the structure, or of a container's elements
  ThriftType KeyType = ThriftType::Stop;
  ThriftType ValueType = ThriftType::Stop;

  const ThriftCodeClass* varClass = nullptr;  // the class named VarClassName; null when the set lacks it
  int nameKey = ScriptNames::newKey();
};

struct ThriftCodeClass {
  explicit ThriftCodeClass(std::string_view name) : name(name) {}

  std::string name;
  int nameKey = ScriptNames::newKey();
  std::vector<ThriftCodeVar> listIdVars;  // in the order of their definition
  std::vector<std::pair<std::int16_t, std::uint16_t>> mapIdVars;  // ids with their index in listIdVars, sorted by id

  /// `next` is where the last search ended: fields mostly arrive in the order of their ids.
  const ThriftCodeVar* find(std::int16_t id, std::size_t& next) const {
    if (next >= mapIdVars.size() || mapIdVars[next].first != id) next = search(id);
    return next < mapIdVars.size() && mapIdVars[next].first == id ? &listIdVars[mapIdVars[next++].second] : nullptr;
  }

 private:
  std::size_t search(std::int16_t id) const;
};

/// All classes of one set. A set never changes: loading makes a new one, so that workers can safely go on reading the one they
/// hold. Sets are only looked up and loaded on the main thread.
class ThriftCodeSet {
 public:
  const ThriftCodeClass* find(std::string_view name) const;

  /// Null before the set's first load.
  static std::shared_ptr<const ThriftCodeSet> of(int thriftType);
  /// Adds the classes of a definition file. A class replaces an older one of the same name. When the content is cut short,
  /// everything before the cut is still loaded. False when the content is no definition file.
  static bool load(std::span<const std::uint8_t> content, int thriftType);
  /// Forgets all sets. For use between tests.
  static void clear();

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  void resolve();
  std::unordered_map<std::string, ThriftCodeClass, Hash, std::equal_to<>> classes_;
};

}  // namespace dance
