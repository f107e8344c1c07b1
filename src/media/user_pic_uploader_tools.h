// Pictures that players upload and see of each other.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class UserPicUploaderTools {
  CLASS(UserPicUploaderTools, void)
 public:
  /// Once more than 500 pictures are kept, at least the 20 that were not seen for longest go. Looks every 30 seconds.
  static void CheckMaxSaveFile();

 private:
  inline static float m_fPicCheckTime = 0;  // the game time of the next look
};

}  // namespace dance
