// Where the installed package has its assets, as web requests take it. A category's folder follows.
#pragma once
#include <string>

namespace dance {

std::string installedAssets();

}  // namespace dance
