// The functions behind members that nearly every class has. They are compiled once, with the code of the type, and not in every
// file with a member list:
//
//   COMMON_FIELDS(extern, Vector3)  in the header
//   COMMON_FIELDS(, Vector3)        in its code
#pragma once
#include "engine/binding/class_table.h"

#define COMMON_FIELDS(keyword, ...)                                                                   \
  namespace thunks {                                                                                  \
  keyword template int readField<Object, __VA_ARGS__>(lua_State*, const void*);                       \
  keyword template int writeField<Object, __VA_ARGS__>(lua_State*, const void*);                      \
  keyword template void copyField<__VA_ARGS__>(Object&, const Object&, const CloneMap&, const void*); \
  }
#define COMMON_LIST(keyword, ...)           \
  keyword template class List<__VA_ARGS__>; \
  keyword template std::vector<__VA_ARGS__> thunks::itemsAt(lua_State*, int);
/// Methods with this result and these parameters.
#define COMMON_METHODS(keyword, R, ...)                                                                              \
  keyword template int thunks::callOn<R, NoDefaults, Object, R (Object::*)(__VA_ARGS__) __VA_OPT__(, ) __VA_ARGS__>( \
      lua_State*, const ClassInfo&, R (Object::*)(__VA_ARGS__));

#define COMMON_MEMBERS(keyword)              \
  COMMON_FIELDS(keyword, bool)               \
  COMMON_FIELDS(keyword, int)                \
  COMMON_FIELDS(keyword, float)              \
  COMMON_FIELDS(keyword, std::string)        \
  COMMON_FIELDS(keyword, Callback<void()>)   \
  COMMON_LIST(keyword, int)                  \
  COMMON_LIST(keyword, float)                \
  COMMON_LIST(keyword, char16_t)             \
  COMMON_LIST(keyword, std::string)          \
  COMMON_LIST(keyword, Any)                  \
  COMMON_METHODS(keyword, void)              \
  COMMON_METHODS(keyword, void, bool)        \
  COMMON_METHODS(keyword, void, int)         \
  COMMON_METHODS(keyword, void, float)       \
  COMMON_METHODS(keyword, void, std::string) \
  COMMON_METHODS(keyword, void, Any)         \
  COMMON_METHODS(keyword, bool)              \
  COMMON_METHODS(keyword, int)               \
  COMMON_METHODS(keyword, float)             \
  COMMON_METHODS(keyword, std::string)

namespace dance {
COMMON_MEMBERS(extern)
}
