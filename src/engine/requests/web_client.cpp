#include "engine/requests/web_client.h"

namespace dance {

MEMBERS(WebClient) { return {METHOD(DownloadFileAsync)}; }

}  // namespace dance
