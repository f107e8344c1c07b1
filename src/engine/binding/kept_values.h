// Properties that only keep a value. A class with many of them lists them once, as VALUE(type, property, field, start):
//
//   #define LINE_VALUES(VALUE) VALUE(std::string, LineName, _szLineName, {}) VALUE(bool, IsNewLine, _bNew, false)
//   class GameServerLine : public Object {
//     CLASS(GameServerLine, Object)
//    public:
//     LINE_VALUES(KEPT)
//   };
//   MEMBERS(GameServerLine) { return {LINE_VALUES(KEPT_MEMBERS) CONSTRUCTOR()}; }
#pragma once
#include "engine/binding/class_table.h"

#define KEPT(type, name, field, start)                    \
  type field = start;                                     \
  type get_##name() { HOTFIX(get_##name); return field; } \
  void set_##name(type value) { HOTFIX(set_##name, value); field = std::move(value); }
/// One value for all objects of the class.
#define KEPT_BY_CLASS(type, name, field, start)                         \
  inline static type field = start;                                     \
  static type get_##name() { HOTFIX_STATIC(get_##name); return field; } \
  static void set_##name(type value) { HOTFIX_STATIC(set_##name, value); field = std::move(value); }
#define KEPT_MEMBERS(type, name, field, start) PROPERTY(name), HIDDEN_FIELD(field),
