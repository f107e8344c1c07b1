// A row of a record that is only ever an XML document: scripts see the field, and neither parse the record nor write it as Lua.
#pragma once
#include "stage/chart/chart_record.h"

namespace dance {

template <class C, class T>
ChartRow documentRow(const char* element, T C::*field, const Member& member) {
  return {element, member.name, member, FieldPlace(field), &xml::FormOf<T>::form};
}
#define DOCUMENT_ROW(element, field) ::dance::documentRow(element, &Self::field, FIELD(field))

}  // namespace dance
