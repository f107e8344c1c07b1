#include "data/codec/schema.h"

#include <algorithm>
#include <map>

#include "engine/log.h"
#include "foundation/bytes/byte_reader.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {

constexpr std::uint8_t magic[] = {'#', '$', '&', '*'};

std::map<int, std::shared_ptr<const ThriftCodeSet>>& sets() {
  static std::map<int, std::shared_ptr<const ThriftCodeSet>> byType;
  return byType;
}

/// Reads values from the content. Beyond its end, they are zeros and empty texts.
class Input {
 public:
  explicit Input(std::span<const std::uint8_t> content) : rest_(content) {}
  bool ended() const { return ended_; }
  std::uint8_t byte() {
    const auto one = take(1);
    return one.empty() ? 0 : std::uint8_t(one[0]);
  }
  std::int16_t number() {
    const unsigned low = byte();
    return std::int16_t(low | byte() << 8);
  }
  std::string_view text() { return take(byte()); }

 private:
  std::string_view take(std::size_t count) {
    ended_ = ended_ || count > rest_.size();
    if (ended_) return {};
    const auto taken = asText(rest_.first(count));
    rest_ = rest_.subspan(count);
    return taken;
  }
  std::span<const std::uint8_t> rest_;
  bool ended_ = false;
};

ThriftType usable(std::uint8_t type) {
  const bool known = type < 16 && compact::wireTypes[type];
  return known ? ThriftType(type) : ThriftType::Stop;
}

/// A stored name may begin with a generic type: "List<Prize> prizeList" becomes PrizeList.
std::string fieldName(std::string_view stored) {
  const auto bracket = stored.rfind('>');
  if (bracket == stored.npos) return std::string(stored);
  if (bracket + 1 < stored.size()) stored.remove_prefix(bracket + 1);
  std::string name(trimmed(stored));
  if (!name.empty() && name[0] >= 'a' && name[0] <= 'z') name[0] -= 'a' - 'A';
  return name;
}

ThriftCodeVar readVar(Input& in) {
  ThriftCodeVar var;
  const std::uint8_t type = in.byte();
  var.IsBinary = type & 0x80;
  var.DataType = usable(type & 0x7f);
  var.VarName = fieldName(in.text());
  if (in.byte() == 1) var.VarClassName = in.text();
  if (in.byte() == 1) {
    var.KeyType = usable(in.byte());
    var.ValueType = usable(in.byte());
  }
  return var;
}

ThriftCodeClass readClass(Input& in, std::string_view name) {
  ThriftCodeClass made(name);
  for (std::int16_t id; (id = in.number()) > 0;) {
    ThriftCodeVar var = readVar(in);
    if (in.ended()) break;
    const auto at = std::lower_bound(made.mapIdVars.begin(), made.mapIdVars.end(), std::pair(id, std::uint16_t(0)));
    if (at != made.mapIdVars.end() && at->first == id) continue;
    made.mapIdVars.insert(at, {id, std::uint16_t(made.listIdVars.size())});
    var.VarFieldId = id;
    made.listIdVars.push_back(std::move(var));
  }
  return made;
}

}  // namespace

std::size_t ThriftCodeClass::search(std::int16_t id) const {
  return std::size_t(std::lower_bound(mapIdVars.begin(), mapIdVars.end(), std::pair(id, std::uint16_t(0))) -
                     mapIdVars.begin());
}

const ThriftCodeClass* ThriftCodeSet::find(std::string_view name) const {
  const auto it = classes_.find(name);
  return it == classes_.end() || name.empty() ? nullptr : &it->second;
}

void ThriftCodeSet::resolve() {
  for (auto& [name, each] : classes_)
    for (auto& var : each.listIdVars) var.varClass = find(var.VarClassName);
}

std::shared_ptr<const ThriftCodeSet> ThriftCodeSet::of(int thriftType) {
  const auto it = sets().find(thriftType);
  return it == sets().end() ? nullptr : it->second;
}

bool ThriftCodeSet::load(std::span<const std::uint8_t> content, int thriftType) {
  if (content.size() < std::size(magic) || !std::equal(std::begin(magic), std::end(magic), content.begin())) return false;
  const auto old = of(thriftType);
  const auto made = old ? std::make_shared<ThriftCodeSet>(*old) : std::make_shared<ThriftCodeSet>();
  Input in(content.subspan(std::size(magic)));
  for (std::string_view name; !(name = in.text()).empty();) {
    made->classes_.insert_or_assign(std::string(name), readClass(in, name));
    if (in.ended()) engine_log::warning("The schema definitions end inside the class " + std::string(name));
  }
  made->resolve();
  sets()[thriftType] = made;
  return true;
}

void ThriftCodeSet::clear() {
  sets().clear();
}

}  // namespace dance
