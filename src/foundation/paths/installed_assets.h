// The URL of the assets in the installed package, for web requests. A category's folder comes next.
#pragma once
#include <string>

namespace dance {

std::string installedAssets();

}  // namespace dance
