/*
 * Says for each kind of item which values it has, how each is parsed and written, and what scripts
 * may use. The templates turn a field or a property into an ItemValue holding two plain functions,
 * and the values() lists put these together. ChartFile walks the lists to read and write, and
 * itemMembers takes the script members from the same lists, so a value added to a list shows up in
 * the file and in scripts at once.
 */
#include "tools/export/chart_items.h"

#include "stage/chart/chart_record.h"

namespace dance {

namespace {

// Gives nothing when the text can't be parsed as T, which the read functions report as false.
template <class T>
std::optional<T> valueIn(std::string_view text) { return xml::parsed<T>(text); }
// Text is taken as it is, so a string value can't fail to be read, even when it is empty.
template <>
std::optional<std::string> valueIn<std::string>(std::string_view text) { return std::string(text); }

// The field's type picks the overload. A value of another type needs one here and a valueIn that
// can parse it.
std::string textOf(int value) { return std::to_string(value); }
std::string textOf(float value) { return chart::numberText(value); }
std::string textOf(const std::string& value) { return value; }

// The field is a template argument rather than a capture. Lambdas without captures convert to the
// plain function pointers that ItemValue holds. Both cast the item to the field's class without a
// check, so a list may only be used with items of its own type.
template <auto F>
ItemValue itemValue(ItemValue::Place place, const Member& member) {
  using Class = typename thunks::FieldOf<decltype(F)>::Class;
  using Value = typename thunks::FieldOf<decltype(F)>::Value;
  return {place, member,
          [](Object& item, std::string_view text) {
            const auto value = valueIn<Value>(text);
            // A text that doesn't parse leaves the field as it was.
            if (value) static_cast<Class&>(item).*F = *value;
            return value.has_value();
          },
          [](const Object& item) { return std::optional(textOf(static_cast<const Class&>(item).*F)); }};
}

/// For booleans: the stage's charts have "true" and "false", older exported charts have numbers.
template <auto F>
ItemValue markValue(ItemValue::Place place, const Member& member) {
  using Class = typename thunks::FieldOf<decltype(F)>::Class;
  // Keeps the place and the member, and replaces only the two functions.
  ItemValue value = itemValue<F>(place, member);
  value.read = [](Object& item, std::string_view text) {
    const auto number = valueIn<int>(text);
    // Numbers are tried first: "0" is false, and "2" is true and is later written as "true". Only
    // a text that is no number goes to parseBool.
    const auto word = number ? *number != 0 : parseBool(text);
    if (word) static_cast<Class&>(item).*F = *word;
    return word.has_value();
  };
  value.write = [](const Object& item) {
    return std::optional<std::string>(static_cast<const Class&>(item).*F ? "true" : "false");
  };
  return value;
}

// For values that remember whether they were set. Reading goes through the setter, so a 0 in the
// file counts as set and is written again, while a missing element stays missing.
template <auto Has, auto Get, auto Set>
ItemValue numberOnceSet(const Member& member) {
  using Class = typename thunks::FieldOf<decltype(Has)>::Class;
  return {ItemValue::Known, member,
          [](Object& item, std::string_view text) {
            const auto value = valueIn<int>(text);
            if (value) (static_cast<Class&>(item).*Set)(*value);
            return value.has_value();
          },
          [](const Object& item) -> std::optional<std::string> {
            // The getters aren't const, so the const item that write gets has to be cast. They are
            // called rather than the fields, which are private and whose getters can be replaced.
            auto& self = const_cast<Class&>(static_cast<const Class&>(item));
            return (self.*Has)() ? std::optional(textOf((self.*Get)())) : std::nullopt;
          }};
}

/// Lists what scripts can use of an item: its values, and `more`.
MemberList itemMembers(const ItemValues& values, MemberList more) {
  for (auto& value : values) more.push_back(value.member);
  return more;
}

}  // namespace

// FIELD(m) gives the name for scripts and for the element alike, so renaming a field changes the
// file format.
#define NEEDED(m) itemValue<&Self::m>(ItemValue::Needed, FIELD(m))
#define KNOWN(m) itemValue<&Self::m>(ItemValue::Known, FIELD(m))
#define ASSIGNED(m) itemValue<&Self::m>(ItemValue::Assigned, FIELD(m))
// Expects three methods named after the value: for TN these are get_IsHasTN, get_TN and set_TN.
#define ONCE_SET(m) numberOnceSet<&Self::get_IsHas##m, &Self::get_##m, &Self::set_##m>(PROPERTY(m))

ItemValues PItem::values() { return {NEEDED(x), NEEDED(y), NEEDED(T), NEEDED(D)}; }
// The index is written but not read, so a note that was just read has 0 until DeleteIItemManager
// gives it a lane. A note without N keeps the default 1, and is written with it.
ItemValues IItem::values() { return {KNOWN(O), KNOWN(I), KNOWN(S), KNOWN(N), ASSIGNED(index), ONCE_SET(TN), ONCE_SET(PN)}; }
ItemValues ScItem::values() { return {KNOWN(T), KNOWN(E), KNOWN(B), ONCE_SET(V)}; }
// CN has to be in the file as well, even though placing the notes counts it anew.
ItemValues InItem::values() {
  return {NEEDED(Id), NEEDED(Lv), NEEDED(Lv2), NEEDED(Rd), NEEDED(Go),
          NEEDED(EI), NEEDED(SO), NEEDED(TL),  NEEDED(CN), NEEDED(PS)};
}
// S and F are int fields that hold 0 or 1 after reading. A dance without F keeps 0 and is written
// with "false".
ItemValues DDItem::values() {
  return {NEEDED(O), NEEDED(T), NEEDED(I), markValue<&Self::S>(ItemValue::Needed, FIELD(S)),
          NEEDED(B), markValue<&Self::F>(ItemValue::Known, FIELD(F)), NEEDED(H)};
}
ItemValues EDItem::values() { return {NEEDED(O), NEEDED(T), NEEDED(I)}; }
ItemValues CMItem::values() { return {NEEDED(O), NEEDED(T), NEEDED(R), NEEDED(N), NEEDED(I), NEEDED(F), NEEDED(S)}; }
ItemValues BOSSItem::values() { return {NEEDED(T)}; }

MemberList ChartItem::members() { return {FIELD(name)}; }
MEMBERS_AS(ExportedSongs, "MusicNoteEditorSpace.DynInputDataArray") { return {FIELD(muItems), CONSTRUCTOR()}; }
MEMBERS_AS(MuItem, "MusicNoteEditorSpace.MuItem") {
  return {FIELD(inItem), FIELD(scItems), FIELD(ddItems), FIELD(edItem), FIELD(cmItems), FIELD(bossItems), CONSTRUCTOR()};
}
MEMBERS_AS(InItem, "MusicNoteEditorSpace.InItem") { return itemMembers(values(), {CONSTRUCTOR()}); }
MEMBERS_AS(ScItem, "MusicNoteEditorSpace.ScItem") {
  // V itself comes with the values. IsHasV is read-only because it follows from whether V was set.
  return itemMembers(values(), {FIELD(iitems), READONLY(IsHasV), CONSTRUCTOR()});
}
MEMBERS_AS(IItem, "MusicNoteEditorSpace.IItem") {
  return itemMembers(values(), {FIELD(Ps), READONLY(IsHasTN), READONLY(IsHasPN), CONSTRUCTOR()});
}
MEMBERS_AS(PItem, "MusicNoteEditorSpace.PItem") { return itemMembers(values(), {CONSTRUCTOR()}); }
MEMBERS_AS(DDItem, "MusicNoteEditorSpace.DDItem") { return itemMembers(values(), {CONSTRUCTOR()}); }
MEMBERS_AS(EDItem, "MusicNoteEditorSpace.EDItem") { return itemMembers(values(), {CONSTRUCTOR()}); }
MEMBERS_AS(CMItem, "MusicNoteEditorSpace.CMItem") { return itemMembers(values(), {CONSTRUCTOR()}); }
MEMBERS_AS(BOSSItem, "MusicNoteEditorSpace.BOSSItem") { return itemMembers(values(), {CONSTRUCTOR()}); }

}  // namespace dance
