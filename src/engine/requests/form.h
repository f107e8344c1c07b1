// A form with a file, which is how servers take uploads:
//
//   WebCall call{.url = address};
//   setForm(call, {.field = "PictureData", .fileName = "photo.bytes", .type = "image/jpeg", .content = jpeg});
#pragma once
#include "engine/requests/web_request.h"

namespace dance {

struct FormFile {
  std::string field, fileName, type;
  Bytes content;
};

/// Makes the call post the form.
void setForm(WebCall& call, const FormFile& file);

}  // namespace dance
