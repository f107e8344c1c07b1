// A row for records that are only kept as XML documents. Scripts see the field, but can't parse the record or write it as Lua.
#pragma once
#include "stage/chart/chart_record.h"

namespace dance {

template <class C, class T>
ChartRow documentRow(const char* element, T C::*field, const Member& member) {
  return {element, member.name, member, FieldPlace(field), &xml::FormOf<T>::form};
}
#define DOCUMENT_ROW(element, field) ::dance::documentRow(element, &Self::field, FIELD(field))

}  // namespace dance
