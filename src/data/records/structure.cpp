/*
 * Implements what all structures share, driven by the field table in their Layout. Values lie in a
 * vector indexed by field id, and presence flags in one 64-bit number beside it. Layout turns the
 * table into script members, whose callbacks get a pointer to their Field or ClassInfo and go
 * through `value` and `assign`, as typed host access does. Read and Write handle fields and flags,
 * and leave the single values to TProtocolFile.
 */
#include "data/records/structure.h"

#include "data/records/protocol_file.h"
#include "foundation/text/format.h"

namespace dance {

std::int64_t wholeNumber(const Any& value) {
  if (auto* whole = value.exactly<std::int64_t>()) return *whole;
  if (auto* member = value.exactly<Any::EnumMember>()) return member->value;
  if (auto* whole = value.exactly<std::int32_t>()) return *whole;
  // A double counts as whole only if it survives the way to an integer and back: 3.0 gives 3,
  // while 3.5 and 1e30 throw.
  if (auto* number = value.exactly<double>())
    if (const auto whole = saturate<std::int64_t>(*number); double(whole) == *number) return whole;
  throw ProtocolError("a whole number is expected, not " + value.toText());
}

namespace {

// Gives a field its value before anything is assigned or read. Strings, records and containers
// start as null, so they are not written even where flags don't matter.
Any zero(const FieldType& type) {
  using enum ThriftType;
  switch (type.wire) {
    case Bool: return false;
    case Double: return 0.0;
    case Byte:
    case I16:
    case I32:
    case I64: return type.enumeration ? Any(Any::EnumMember{&type.enumeration(), 0}) : Any(std::int64_t(0));
    default: return nullptr;
  }
}

/// Converts what a script assigns, by the rules of the declared type.
Any fromScript(lua_State* L, int i, const FieldType& type) {
  using enum ThriftType;
  // Accepts a member of this very enumeration, one of its names, or a number. Names are tried
  // before numbers, as lua_isnumber also accepts a string such as "3".
  if (type.enumeration) {
    const Any value(L, i);
    if (auto* member = value.exactly<Any::EnumMember>(); member && member->type == &type.enumeration()) return value;
    if (auto* name = value.exactly<std::string>())
      if (auto number = type.enumeration().valueOf(*name)) return Any::EnumMember{&type.enumeration(), *number};
    if (!value.missing() && !lua_isnumber(L, i)) vm::wrongKind(L, i, type.enumeration().type.name);
    return Any::EnumMember{&type.enumeration(), get<int>(L, i)};
  }
  switch (type.wire) {
    case Bool: return get<bool>(L, i);
    // The smaller whole numbers are widened to 64 bits, the form in which readValue stores them
    // too.
    case Byte: return std::int64_t(get<std::uint8_t>(L, i));
    case I16: return std::int64_t(get<std::int16_t>(L, i));
    case I32: return std::int64_t(get<std::int32_t>(L, i));
    case I64: return get<std::int64_t>(L, i);
    case Double: return get<double>(L, i);
    // Nil makes the string missing. It is then not written, although assigning it may have set the
    // field's flag.
    case String: return lua_isnoneornil(L, i) ? Any() : get<std::string>(L, i);
    case Struct: return vm::objectAt(L, i, *type.record);
    case Map: return get<Shared<dance::Map>>(L, i);
    default: return get<Shared<dance::List<Any>>>(L, i);
  }
}

/// Returns a field's value as ToString shows it: without the contents of containers and bytes.
std::string textOf(const FieldType& type, const Any& value) {
  // Only containers have an element type and only maps a key type, so a set is shown as "list".
  if (type.element) return type.key ? "map" : "list";
  return type.wire == ThriftType::String && !type.isText ? "bytes" : dance::textOf(value);
}

// ---- members that are rows of the table

template <class T>
const T& row(lua_State* L) {
  // The first upvalue is the member's `data` pointer. It is not owned, so it must point into
  // something that lives as long as the scripts do, such as a static layout.
  return *static_cast<const T*>(lua_touserdata(L, lua_upvalueindex(1)));
}

int readField(lua_State* L, const void* field) {
  return thunks::guarded(L, [&] {
    vm::self<Structure>(L)->value(*static_cast<const Field*>(field)).push(L);
    return 1;
  });
}
int writeField(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& field = row<Field>(L);
    // Goes through `assign`, so that a replaced setter runs and the family's rule for the flag
    // applies.
    vm::self<Structure>(L)->assign(field, fromScript(L, 2, field.type));
    return 0;
  });
}
int construct(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& type = row<ClassInfo>(L);
    push(L, Shared<Object>(type.create(type)));
    return 1;
  });
}

// The __isset of every structure is a single number, so these functions serve them all.

int readFlags(lua_State* L, const void* type) {
  return thunks::guarded(L, [&] {
    // The script gets a copy. Changing a flag in it does not affect the structure until the copy
    // is assigned back to __isset.
    const auto flags = vm::self<Structure>(L)->flags;
    *static_cast<std::uint64_t*>(vm::pushValue(L, *static_cast<const ClassInfo*>(type))) = flags;
    return 1;
  });
}
int writeFlags(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& type = row<ClassInfo>(L);
    // A table is filled in over zero, not over the current flags.
    std::uint64_t flags = 0;
    if (Box* box = vm::boxAt(L, 2); box && box->type == &type)
      flags = *static_cast<std::uint64_t*>(box->value);
    else if (lua_istable(L, 2))
      vm::fillValue(L, 2, type, &flags);
    else
      vm::wrongKind(L, 2, type.name);
    vm::self<Structure>(L)->flags = flags;
    return 0;
  });
}
int constructFlags(lua_State* L) {
  *static_cast<std::uint64_t*>(vm::pushValue(L, row<ClassInfo>(L))) = 0;
  return 1;
}
std::uint64_t& flagsAt(lua_State* L) { return *static_cast<std::uint64_t*>(vm::boxAt(L, 1)->value); }
int readFlag(lua_State* L, const void* field) {
  lua_pushboolean(L, (flagsAt(L) & static_cast<const Field*>(field)->flag()) != 0);
  return 1;
}
int writeFlag(lua_State* L) {
  const auto flag = row<Field>(L).flag();
  // By Lua's rules only nil and false clear a flag, so assigning 0 sets it. Clearing flag 4 in
  // flags 5 leaves 1.
  flagsAt(L) = lua_toboolean(L, 2) ? flagsAt(L) | flag : flagsAt(L) & ~flag;
  return 0;
}

}  // namespace

// The members keep the addresses of the layout's fields and slots, not copies. The layout must
// therefore outlive them, and replacing a function affects all objects of the class.
MemberList Layout::members(const ClassInfo& type, const MemberList& own) const {
  MemberList all = own;
  all.push_back({.name = ".ctor", .kind = Member::Constructor, .isStatic = true, .call = construct, .slot = &constructed,
                 .fit = thunks::fit<>, .data = &type});
  all.push_back({.name = "Read", .call = thunks::call<&Structure::Read>, .slot = &read});
  all.push_back({.name = "Write", .call = thunks::call<&Structure::Write>, .slot = &write});
  if (family == Family::Row) all.push_back({.name = "ToString", .call = thunks::call<&Structure::ToString>, .slot = &text});
  all.push_back({.name = "__isset", .kind = Member::Value, .set = writeFlags, .data = flags, .read = readFlags});
  for (auto& field : fields)
    all.push_back({.name = field.property, .kind = Member::Value, .set = writeField, .slot = &field.get, .setSlot = &field.set,
                   .data = &field, .read = readField});
  return all;
}

MemberList Layout::flagMembers() const {
  MemberList all{{.name = ".ctor", .kind = Member::Constructor, .isStatic = true, .call = constructFlags,
                  .fit = thunks::fit<>, .data = flags}};
  for (auto& field : fields)
    all.push_back({.name = field.name, .kind = Member::Value, .set = writeFlag, .data = &field, .read = readFlag});
  return all;
}

// Returns null for an unknown id, which lets Read skip fields that this table does not know.
const Field* Layout::find(int id) const {
  const auto it = std::find_if(fields.begin(), fields.end(), [&](auto& field) { return field.id == id; });
  return it == fields.end() ? nullptr : &*it;
}

// ---- structures

Structure::Structure(const Layout& layout) : layout_(layout), values_(std::size_t(layout.fields.back().id)) {
  // There is a place for each id up to the last one, so gaps cost an empty value: ids 1, 2 and 5
  // would take five places, with field 5 in place 4.
  for (auto& field : layout.fields) values_[place(field)] = zero(field.type);
}

Structure::~Structure() = default;

Any Structure::value(const Field& field) const {
  if (field.get) [[unlikely]]
    return field.get.call<Any>(this);
  return values_[place(field)];
}

void Structure::assign(const Field& field, Any value) {
  // A replacement takes over completely: the lines below, which store the value and set the flag,
  // do not run.
  if (field.set) [[unlikely]]
    return field.set.call<void>(this, value);
  values_[place(field)] = std::move(value);
  if (layout_.family != Plain) flags |= field.flag();
}

void Structure::Read(TProtocol* iprot) {
  if (layout_.read) [[unlikely]]
    return layout_.read.call<void>(this, iprot);
  if (!iprot) throw ProtocolError("nothing to read from");
  iprot->in.readStruct([&](CompactReader::Field arrived) {
    const Field* field = layout_.find(arrived.id);
    if (!field) return iprot->in.skip(arrived.type);
    // The value is read straight into its place, past any replaced getter or setter.
    Any& value = values_[place(*field)];
    if (TProtocolFile::ReadFile(field->type, value, arrived.type, iprot)) {
      flags |= field->flag();
      // The setter was bypassed above, so for a Row its replacement is called now, with the value
      // already stored and the flag set.
      if (field->set && layout_.family == Row) assign(*field, value);
    } else if (layout_.family != Row) {
      // Only the flag changes here. The earlier value stays, and in a Message the cleared flag
      // keeps it from being written.
      flags &= ~field->flag();
    }
  });
}

void Structure::Write(TProtocol* oprot) {
  if (layout_.write) [[unlikely]]
    return layout_.write.call<void>(this, oprot);
  if (!oprot) throw ProtocolError("nothing to write to");
  TProtocolFile::WriteTStruct(oprot);
  oprot->out.writeStruct([&] {
    // `value` is called for each field, so a replaced getter runs even for a field that is then
    // left out.
    for (auto& field : layout_.fields)
      TProtocolFile::WriteField(oprot, field, value(field), layout_.family == Plain || flags & field.flag());
  });
}

std::string Structure::ToString() {
  if (layout_.text) [[unlikely]]
    return layout_.text.call<std::string>(this);
  std::string all;
  for (auto& field : layout_.fields) {
    const Any value = this->value(field);
    // A field shows up only if it is flagged and not null. A MsgRelevance with just ID 7 and a
    // list set gives "MsgRelevance(ID: 7, MsgRelevanceInfo: list)".
    if (!(flags & field.flag()) || value.missing()) continue;
    all += (all.empty() ? "" : ", ") + std::string(field.property) + ": " + textOf(field.type, value);
  }
  return std::string(layout_.name) + "(" + all + ")";
}

}  // namespace dance
