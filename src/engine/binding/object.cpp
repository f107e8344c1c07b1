/*
 * Ends the life of shared objects, copies records and keeps the registry of classes. An object
 * takes a place in the handle table with its first handle; retiring it raises the place's
 * generation, which turns older handles null. Records are copied member by member, while CloneMap
 * redirects references to the copies. Queries to the registry first run the late entries, so that
 * their classes are found too.
 */
#include "engine/binding/object.h"

#include <cassert>
#include <vector>

#include "engine/binding/class_table.h"
#include "engine/binding/late_classes.h"

namespace dance {

namespace {
// Never destroyed, since objects in static storage may still need it at the very end.
std::vector<HandleTable::Place>& table() {
  // Place 0 is taken from the start and stays null, so a default handle reads as null and place_ 0
  // can mean "none yet".
  static auto& places = *new std::vector<HandleTable::Place>{{nullptr, 0}};
  return places;
}
std::vector<std::uint32_t>& freePlaces() {
  static auto& list = *new std::vector<std::uint32_t>;
  return list;
}
}  // namespace

std::uint32_t HandleTable::placeOf(Object& object) {
  if (object.place_) return object.place_;
  auto& all = table();
  auto& free = freePlaces();
  if (free.empty()) {
    all.push_back({&object, 1});
    // Growing may move the vector, and handles read through this raw pointer.
    places = all.data();
    object.place_ = std::uint32_t(all.size() - 1);
  } else {
    object.place_ = free.back();
    free.pop_back();
    // The generation was already raised on release: if place 5 was freed at 1, it is now at 2, and
    // old handles with 1 stay null.
    all[object.place_].object = &object;
  }
  return object.place_;
}

void HandleTable::release(Object& object) {
  if (!object.place_) return;
  auto& place = table()[object.place_];
  place.object = nullptr;
  // A place whose generations are used up is never given out again.
  if (++place.generation != 0) freePlaces().push_back(object.place_);
  // A second retire() then finds no place, and can't put it on the free list twice.
  object.place_ = 0;
}

// The class is taken and cleared at once, so constructors of derived classes can make further
// objects, each with its own class.
Object::Object() : class_(std::exchange(Maker::making, nullptr)) { assert(class_ && "objects are made by make()"); }

Object::~Object() {
  if (alive_) retire();
  if (twin_) twin_->object = nullptr;  // a script has seen the object, but its constructor failed
}

void failMissing(const ClassInfo& type) { throw std::runtime_error("there is no " + std::string(type.name)); }

void Object::retire() {
  // This comes first because Handle gives no place to an object that isn't alive, so none is taken
  // after the release.
  alive_ = false;
  HandleTable::release(*this);
  if (std::exchange(lends_, false)) FieldLists::recall(*this);
  // Script values keep counted objects alive, but not scene objects, so the twins of these have to forget them.
  if (twin_ && class_->sceneOwned) std::exchange(twin_, nullptr)->object = nullptr;
}

void Record::copyFrom(const Record& original, const CloneMap& map) {
  for (auto* info = &classInfo(); info; info = info->base)
    for (auto& member : info->members())
      if (member.copy) member.copy(*this, original, map, member.data);
}

Shared<Record> CloneMap::copyRecord(const Record& original) const {
  const ClassInfo& info = original.classInfo();
  // The copy is held before it is filled, so an exception in copyFrom doesn't leak it.
  Shared<Record> copy = static_cast<Record*>(info.create(info));
  copy->copyFrom(original, *this);
  return copy;
}

void CloneMap::turn(Any& value) const {
  Object* original = value.object();
  // A known copy goes first. Other records are copied here, and all other objects stay shared with
  // the original.
  if (Object* copy = find(original))
    value = copy;
  else if (original && original->classInfo().is(classOf<Record>()))
    value = copyRecord(static_cast<Record&>(*original));
}

// ---- classes and enumerations by name

namespace {
std::vector<const ClassInfo*>& registered() {
  static std::vector<const ClassInfo*> all;
  return all;
}
std::unordered_map<std::string_view, const ClassInfo*>& byName() {
  static std::unordered_map<std::string_view, const ClassInfo*> map;
  return map;
}
}  // namespace

void ClassRegistry::add(ClassInfo& info, std::string_view name) {
  // C++ writes nested names with "::", scripts with a dot. The texts live as long as the process.
  static std::vector<std::unique_ptr<std::string>> written;
  if (name.find("::") != name.npos) {
    // A short text lies inside the string object itself, so the vector holds pointers: growing
    // must not move what the names refer to.
    auto& dotted = *written.emplace_back(std::make_unique<std::string>(name));
    for (std::size_t at; (at = dotted.find("::")) != dotted.npos;) dotted.replace(at, 2, ".");
    name = dotted;
  }
  info.name = name;
  [[maybe_unused]] const bool first = byName().emplace(name, &info).second;
  assert(first && "two classes share a name");
  registered().push_back(&info);
}

namespace {
std::vector<void (*)()>& late() {
  static std::vector<void (*)()> all;
  return all;
}
}  // namespace

LateClasses::LateClasses(void (*enter)()) { late().push_back(enter); }

void LateClasses::enterAll() {
  if (late().empty()) return;
  // The list is emptied before the calls, so an entry that queries the registry doesn't start the
  // same round again.
  for (auto* enter : std::exchange(late(), {})) enter();
}

const ClassInfo* ClassRegistry::find(std::string_view name) {
  LateClasses::enterAll();
  const auto it = byName().find(name);
  return it == byName().end() ? nullptr : it->second;
}

const std::vector<const ClassInfo*>& ClassRegistry::all() {
  LateClasses::enterAll();
  return registered();
}

void ClassInfo::fill() const {
  listed = true;
  if (list) *own = list();
  for (auto* more : *extensions) {
    const MemberList given = more();
    own->insert(own->end(), given.begin(), given.end());
  }
}

// The search goes from the class up to its bases, so a derived member hides one of the same name
// and kind further up.
const Member* ClassInfo::find(std::string_view member, Member::Kind kind) const {
  for (auto* info = this; info; info = info->base)
    for (auto& m : info->members())
      if (m.kind == kind && m.name == member) return &m;
  return nullptr;
}

}  // namespace dance
