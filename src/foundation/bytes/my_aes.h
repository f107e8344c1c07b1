// The step cipher for host code and scripts.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/bytes/step_cipher.h"

namespace dance {

struct MyAESHelper {
  CLASS(MyAESHelper, void)
 public:
  static Bytes GetKeyBytes();
};

class MyAes : public Object {
  CLASS(MyAes, Object)
 public:
  NESTED_ENUM(MyAes, KeySize, Bits128, Bits192, Bits256)

  MyAes(KeySize keySize, Bytes keyBytes);
  /// Returns the object that has this build's key.
  static MyAes* get_Instance();

  /// Both take the given number of bytes from `input` and write the result to `output`. They do nothing when either is shorter.
  void Decode(const Bytes& input, int iDecodeLen, Ref<Bytes> output, int iDecodeStep);
  void Encode(const Bytes& input, int iEncodeLen, Ref<Bytes> output, int iEncodeStep);

 private:
  StepCipher cipher;
};

}  // namespace dance
