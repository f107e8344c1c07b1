// Reads and writes the single fields of structures, whatever their type. A script that replaces one of these does so for all
// structures.
#pragma once
#include "data/records/structure.h"

namespace dance {

class TProtocolFile : public Object {
  CLASS(TProtocolFile, Object)
 public:
  TProtocolFile() { HOTFIX_NEW(); }

  /// Takes the arriving value into `param` when it is of the declared type, else skips it. Answers whether it was taken.
  static bool ReadFile(const FieldType& declared, Any& param, ThriftType type, TProtocol* iprot);
  /// The same, but a record gets the class of the record that `param` holds.
  static bool ReadFileTL(const FieldType& declared, Any& param, ThriftType type, TProtocol* iprot);
  /// Nothing is written without `isset`, nor for a missing value.
  static void WriteField(TProtocol* oprot, const Field& field, const Any& param, bool isset);
  /// Announces a structure. The compact protocol has no mark for that.
  static void WriteTStruct(TProtocol* oprot) { HOTFIX_STATIC(WriteTStruct, oprot); }
};

}  // namespace dance
