// What downloads one file after another for its owner, and tells it of each by the token it was given.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class WebClient : public Object {
  PLAIN_CLASS(WebClient, Object)
 public:
  virtual void DownloadFileAsync(std::string address, std::string fileName, Any userToken) = 0;
};

}  // namespace dance
