// The step cipher as host code and scripts know it.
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
  /// With the key of this build.
  static MyAes* get_Instance();

  /// Both write the first so many bytes of `input` to `output`, and do nothing when either array is shorter.
  void Decode(const Bytes& input, int iDecodeLen, Ref<Bytes> output, int iDecodeStep);
  void Encode(const Bytes& input, int iEncodeLen, Ref<Bytes> output, int iEncodeStep);

 private:
  StepCipher cipher;
};

}  // namespace dance
