// Code includes only what stands on its own line of the drawing in docs/architecture.md, or on a lower one.
#include <fstream>

#include "packed_game.h"

namespace dance {
namespace {

TEST(Layers, IncludeNothingAboveThem) {
  const auto root = buildFolder().parent_path();
  std::vector<std::string> layers{""};  // a file that no line names counts as above all others
  std::ifstream page(root / "docs/architecture.md");
  std::string row;
  while (std::getline(page, row) && row != "```") continue;
  while (std::getline(page, row) && row != "```") layers.push_back(row.substr(2, row.find(' ', 2) - 2));
  const auto layerOf = [&](const std::string& file) {
    std::size_t found = 0;
    for (std::size_t i = 1; i < layers.size(); ++i)
      if (file.starts_with(layers[i]) && layers[i].size() > layers[found].size()) found = i;
    return found;
  };
  for (auto& entry : std::filesystem::recursive_directory_iterator(root / "src")) {
    if (entry.is_directory()) continue;
    const std::string file = std::filesystem::relative(entry, root / "src");
    const auto layer = layerOf(file);
    EXPECT_GT(layer, 0u) << file << " is not in the drawing";
    std::ifstream code(entry.path());
    for (std::string line; std::getline(code, line);) {
      if (!line.starts_with("#include \"")) continue;
      EXPECT_LE(layer, layerOf(line.substr(10))) << file << ": " << line;
    }
  }
}

}  // namespace
}  // namespace dance
