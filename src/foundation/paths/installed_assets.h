// The URL of the assets in the installed package, for web requests. Callers append a category's folder.
#pragma once
#include <string>

namespace dance {

std::string installedAssets();

}  // namespace dance
