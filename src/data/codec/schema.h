// What the fields of a Thrift structure are called and hold. Schemas come from definition files, into one of several
// sets: a class refers to classes of its own set alone.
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
  bool IsBinary = false;  // texts are raw bytes
  std::int16_t VarFieldId = 0;
  std::string VarName;       // the key in a script table
  std::string VarClassName;  // of the structure, or of a container's elements
  ThriftType KeyType = ThriftType::Stop;
  ThriftType ValueType = ThriftType::Stop;

  const ThriftCodeClass* varClass = nullptr;  // of that name; null when the set has none
  int nameKey = ScriptNames::newKey();
};

struct ThriftCodeClass {
  explicit ThriftCodeClass(std::string_view name) : name(name) {}

  std::string name;
  int nameKey = ScriptNames::newKey();
  std::vector<ThriftCodeVar> listIdVars;  // as defined
  std::vector<std::pair<std::int16_t, std::uint16_t>> mapIdVars;  // id and place in the list, by id

  /// `next` is where the last search ended: fields mostly arrive in the order of their ids.
  const ThriftCodeVar* find(std::int16_t id, std::size_t& next) const {
    if (next >= mapIdVars.size() || mapIdVars[next].first != id) next = search(id);
    return next < mapIdVars.size() && mapIdVars[next].first == id ? &listIdVars[mapIdVars[next++].second] : nullptr;
  }

 private:
  std::size_t search(std::int16_t id) const;
};

/// All classes of one set. It never changes: a load makes a new one, so that workers read the one they hold in peace.
/// Sets are found and loaded on the main thread.
class ThriftCodeSet {
 public:
  const ThriftCodeClass* find(std::string_view name) const;

  /// Null before the set's first load.
  static std::shared_ptr<const ThriftCodeSet> of(int thriftType);
  /// Adds the classes of a definition file's content; a class replaces an older one of its name. What stands before a
  /// damaged place counts. False when the content is no definition file.
  static bool load(std::span<const std::uint8_t> content, int thriftType);
  /// Forgets all sets: between tests.
  static void clear();

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  void resolve();
  std::unordered_map<std::string, ThriftCodeClass, Hash, std::equal_to<>> classes_;
};

}  // namespace dance
