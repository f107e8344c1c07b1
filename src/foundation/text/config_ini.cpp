/*
 * Reads and writes INI files in two independent ways. The constructor loads "key=value" lines into
 * keyVal once, without regard to sections. The profile methods, named after those of Windows, read
 * the file again on each call and find a key by its section, so what they write does not show up
 * in keyVal.
 */
#include "foundation/text/config_ini.h"

#include <filesystem>

#include "engine/binding/operation.h"
#include "foundation/bytes/open_file.h"
#include "foundation/bytes/store_soon.h"
#include "foundation/text/ini_text.h"
#include "foundation/text/parse.h"
#include "foundation/text/text_file.h"

namespace dance {

namespace {
std::string contentOf(const std::string& path) { return std::filesystem::exists(path) ? readText(path) : ""; }
}  // namespace

ConfigIni::ConfigIni(std::string path) : path(path), keyVal(make<Map>()) {
  const auto lines = path.empty() ? std::vector<std::string>() : readLines(path);
  for (const std::string_view line : lines) {
    // Lines without "=", such as plain section headings, are skipped. The value ends at a second
    // "=": "a = b = c" stores "b" under "a". A key may occur only once in the whole file, even in
    // different sections.
    const auto equals = line.find('=');
    if (equals == line.npos) continue;
    const std::string key(trimmed(line.substr(0, equals)));
    const auto rest = line.substr(equals + 1);
    if (!keyVal->items.emplace(key, trimmed(rest.substr(0, rest.find('=')))).second)
      throw std::invalid_argument(path + " has \"" + key + "\" twice");
  }
  HOTFIX_NEW(path);
}

bool ConfigIni::IsIniPath() {
  HOTFIX(IsIniPath);
  return std::filesystem::is_regular_file(path);
}

std::string ConfigIni::ReadIniContent(std::string section, std::string key) {
  HOTFIX(ReadIniContent, section, key);
  const auto text = make<StringBuilder>(255);
  // The builder's capacity of 255 leaves room for 254 units; a longer value is cut.
  GetPrivateProfileString(section, key, "", text, text->get_Capacity(), path);
  return text->ToString();
}

void ConfigIni::WriteIniContent(std::string section, std::string key, Text value) {
  HOTFIX(WriteIniContent, section, key, value);
  WritePrivateProfileString(section, key, value, path);
}

std::int64_t ConfigIni::WritePrivateProfileString(std::string section, std::string key, Text value,
                                                  std::string path) {
  HOTFIX_STATIC(WritePrivateProfileString, section, key, value, path);
  try {
    // A file that doesn't exist counts as empty, so the first write creates it. The file is
    // replaced before storeSoon is told of it, and a standard exception from any step becomes the
    // result 0.
    std::string text = contentOf(path);
    ini::setValue(text, section, key, value);
    replaceFile(path, Bytes(text.begin(), text.end()));
    storeSoon(path);
    return 1;
  } catch (const std::exception&) {
    return 0;
  }
}

int ConfigIni::GetPrivateProfileString(std::string section, std::string key, std::string deval,
                                       StringBuilder* stringBuilder, int size, std::string path) {
  HOTFIX_STATIC(GetPrivateProfileString, section, key, deval, stringBuilder, size, path);
  StringBuilder& builder = needed(stringBuilder, "text builder");
  const auto units = toUtf16(ini::value(contentOf(path), section, key).value_or(deval));
  // Counted in UTF-16 units. A size of 10 leaves 9 for the text, and a size of 0 or 1 leaves none.
  // The returned length doesn't include the terminating zero.
  const int room =
      std::max(0, std::min(size, builder.get_Capacity()) - 1);  // callers count a terminating zero as well
  builder.replace(0, builder.get_Length(), std::u16string_view(units).substr(0, room));
  return builder.get_Length();
}

int ConfigIni::MessageBox(std::int64_t handle, std::string message, std::string title, int type) {
  HOTFIX_STATIC(MessageBox, handle, message, title, type);
  throw std::runtime_error("this system has no message boxes");
}

FACADE(ConfigIni) {
  return {CONSTRUCTOR(std::string), FIELD(path), FIELD(keyVal), METHOD(IsIniPath), METHOD(ReadIniContent),
          METHOD(WriteIniContent), METHOD(WritePrivateProfileString), METHOD(GetPrivateProfileString), METHOD(MessageBox)};
}

}  // namespace dance
