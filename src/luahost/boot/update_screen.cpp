/*
 * Turns the state of the script update into what the player sees and what is reported.
 * UpdateScreen tests each handle before use, so callers can leave parts out, and showError takes
 * both its texts from LuaCodeLoader. The wording of those texts depends on the edition.
 */
#include "luahost/boot/update_screen.h"

#include "foundation/switches/common_defines.h"
#include "foundation/text/number_text.h"
#include "platform/reports/brova_log.h"

namespace dance {

void UpdateScreen::advance(double share) const {
  if (progress) progress->set_value(float(share));
}
void UpdateScreen::showError(LuaCodeLoader::eLuaCodeError error) const {
  auto* texts = LuaCodeLoader::GetInstance();
  if (errorMessage) errorMessage->text = texts->PraseLuaCodeMsg(error);
  if (errorCode) errorCode->text = texts->PraseLuaCodeError(error);
  if (errorBox) errorBox->SetActive(true);
}
void UpdateScreen::hideError() const {
  if (errorBox) errorBox->SetActive(false);
}

void markStep(const std::string& step, const std::optional<std::string>& result) {
  BrovaLog::get_Instance()->ReportDot(step, result);
}
// Gives four decimals: 1.5 seconds become 1.5000.
std::string secondsSince(double start) { return Number(gameClock.realTime - start).toText("F4"); }

std::string LuaCodeLoader::PraseLuaCodeMsg(eLuaCodeError error) {
  HOTFIX(PraseLuaCodeMsg, error);
  if (CommonDefines::IsTessaryVersion()) return nameOf(error);
  // Editions other than these two show one text for every error; the number from PraseLuaCodeError
  // tells the errors apart.
  if (!CommonDefines::IsVietnamVersion()) return "网络不稳定，请退出重试";
  constexpr const char* messages[] = {
      "Không có liên kết mạng, xin kiểm tra mạng",
      "Lỗi phân tích thông tin phiên bản, xin hãy thoát ra và thử lại",
      "Thông tin phân tích phiên bản là bất thường. Hãy ra và thử lại",
      "Lỗi tải thông tin phiên bản, xin hãy thoát ra và thử lại",
      "Lỗi phân tích chương trình, xin hãy thoát ra và thử lại",
      "Lỗi tải thông tin phiên bản chương trình. Vui lòng thoát ra và thử lại",
      "Chương trình tải lỗi, xin vui lòng thoát ra và thử lại",
  };
  // The index is the distance from NO_NETWORK_ERROR, so the messages must follow the enum's order.
  // A smaller code gives a negative difference, which becomes huge as size_t and gets the general
  // text, like a code past the end.
  const auto i = std::size_t(int(error) - int(eLuaCodeError::NO_NETWORK_ERROR));
  return i < std::size(messages) ? messages[i] : "Có lỗi lạ, xin hãy thoát ra và thử lại";
}

std::string LuaCodeLoader::PraseLuaCodeError(eLuaCodeError error) {
  HOTFIX(PraseLuaCodeError, error);
  const bool chinese = !CommonDefines::IsTessaryVersion() && !CommonDefines::IsVietnamVersion();
  return (chinese ? "错误码：" : "ErrorCode：") + std::to_string(int(error));
}

}  // namespace dance
