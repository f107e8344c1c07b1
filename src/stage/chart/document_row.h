// A row of a record that is only ever an XML document: scripts see the field, and neither parse the record nor write it as Lua.
#pragma once
#include "stage/chart/chart_record.h"

namespace dance {

template <auto F>
ChartRow documentRow(const char* element, const Member& member) {
  using Info = thunks::FieldOf<decltype(F)>;
  return {element, member.name, member, nullptr, nullptr, 0, xml::FormOf<F, typename Info::Class, typename Info::Value>::form};
}
#define DOCUMENT_ROW(element, field) ::dance::documentRow<&Self::field>(element, FIELD(field))

}  // namespace dance
