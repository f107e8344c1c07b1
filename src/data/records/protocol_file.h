// Reads and writes single fields of structures, whatever their type. A script that replaces one of these functions replaces it
// for all structures.
#pragma once
#include "data/records/structure.h"

namespace dance {

class TProtocolFile : public Object {
  CLASS(TProtocolFile, Object)
 public:
  TProtocolFile() { HOTFIX_NEW(); }

  /// Reads the next value into `param` if it has the declared type, and skips it if not. Returns whether it was read.
  static bool ReadFile(const FieldType& declared, Any& param, ThriftType type, TProtocol* iprot);
  /// Like ReadFile, but a record is read as the class of the record that `param` already holds.
  static bool ReadFileTL(const FieldType& declared, Any& param, ThriftType type, TProtocol* iprot);
  /// Writes nothing if `isset` is false or the value is missing.
  static void WriteField(TProtocol* oprot, const Field& field, const Any& param, bool isset);
  /// Called before a structure is written. Does nothing, as a structure has no header in the compact protocol.
  static void WriteTStruct(TProtocol* oprot) { HOTFIX_STATIC(WriteTStruct, oprot); }
};

}  // namespace dance
