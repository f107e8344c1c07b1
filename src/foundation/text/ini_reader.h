// Settings in sections, as the scripts read them. Sections and keys are found in any letter case and keep the order of the
// text.
//
// Unlike in the desktop's settings (ini_text.h), keys and values keep the spaces around "=", and sections with the same name
// are merged. When a key comes twice, the first one counts.
#pragma once
#include "engine/binding/map.h"

namespace dance {

class IniReader : public Object {
  CLASS(IniReader, Object)
 public:
  IniReader() { HOTFIX_NEW(); }

  /// An empty text changes nothing, so a failed load leaves what was read before.
  void Parse(std::string strInfo);
  std::string GetValue(std::string strSection, std::string strKey);
  std::string GetString(std::string strSection, std::string strKey, std::string strDefault);
  int GetInt(std::string strSection, std::string strKey, int nDefaule);
  float GetFloat(std::string strSection, std::string strKey, float fDefaule);
  double GetDouble(std::string strSection, std::string strKey, double dDefault);
  /// Always writes the default settings file of the downloaded configuration, whatever the path says.
  void SaveIni(std::string strPath);

 private:
  /// What scripts see: each section's name with a map of its keys and values.
  Shared<Map> data();

  using Values = std::vector<std::pair<std::string, std::string>>;
  std::vector<std::pair<std::string, Values>> sections_;
};

}  // namespace dance
