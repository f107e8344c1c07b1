// Pictures that players upload for others to see. They are encoded, kept in a folder on this device, and sent. Scripts decide
// which ones, and when.
#pragma once
#include "engine/routine.h"
#include "luahost/lua_behaviour_update.h"
#include "media/pictures/picture_upload.h"

namespace dance {

class UserPicUploaderTools : public LuaBehaviourAll {
  CLASS(UserPicUploaderTools, LuaBehaviourAll)
 public:
  static constexpr int USER_PIC_FILE_COUNT_MAX = 500, USER_PIC_FILE_DEL_COUNT = 20, CHECK_PIC_TIME = 30;

  /// For scripts that send several pictures at once.
  class UploadCoroutine : public Object {
    CLASS(UploadCoroutine, Object)
   public:
    UploadCoroutine() { HOTFIX_NEW(); }
    int uploadSuccessCounter = 0;
    std::vector<Shared<UserPicData>> listUserPicData;
  };

  UserPicUploaderTools() { HOTFIX_NEW(); }

  /// Keeps a picture of at most 1 MiB, unless there is already one with that name.
  static void SaveUserPicToFile(std::string FileName, std::optional<Bytes> DataBytes);
  /// Once more than 500 pictures are kept, deletes the least recently used ones, 20 or more. Does nothing within 30 seconds of
  /// the last check.
  static void CheckMaxSaveFile();

  void SaveTextureCoroutine(UserPicData* uploadData);
  /// Sends the picture. In the publisher's and developers' editions, scripts send it, and this only starts the time limit.
  void processTextureImpl(UserPicData* uploadData);
  Shared<Routine> UploadToServer(UserPicData* uploadData);
  void OnUploadPicFinished(Any objParam) { HOTFIX(OnUploadPicFinished, objParam); }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "UserPicUploaderTools"; }

 private:
  std::vector<Shared<UploadCoroutine>> listUploadCoroutine;
  Shared<UploadCoroutine> tempAddUploadCoroutine;
  inline static float m_fPicCheckTime = 0;  // the game time from which CheckMaxSaveFile checks again
};

}  // namespace dance
