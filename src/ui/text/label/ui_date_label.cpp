/*
 * Writes the current time into a label when it wakes and, for the format with a clock, again in
 * every frame.
 */
#include "ui/text/label/ui_date_label.h"

#include "foundation/text/format.h"

namespace dance {

std::string UIDateLabel::textOf(DateTime time, EDateFormat format, std::string_view beforeTime) {
  const char* const formats[] = {"{0}.{1}.{2}", "{0}年{1}月{2}日", "{0}.{1}.{2}{3}{4}:{5} {6}"};
  if (std::size_t(format) >= std::size(formats)) return {};
  // Each format gets all seven values. The two short ones use only the first three, and
  // `beforeTime` fills {3}, between day and hour.
  return formatText(formats[std::size_t(format)], time.year(), time.month(), time.day(),
                    std::string(beforeTime), time.hour(), time.minute(), time.second());
}

void UIDateLabel::show(std::string_view beforeTime) {
  const auto text = toUtf16(textOf(DateTime::now(), Format, beforeTime));
  // Several frames fall within one second, so an unchanged text isn't set again.
  if (Date && !text.empty() && Date->shownText() != text) Date->set_text(text);
}

void UIDateLabel::Init() {
  HOTFIX(Init);
  if (!Date) Date = owner().component<UILabel>();
  show(" ");
}

void UIDateLabel::Update() {
  HOTFIX(Update);
  if (Format == EDateFormat::Dot_Year_Month_Day_Hour_Minite_Second) show(" - ");
}

MEMBERS(UIDateLabel) { return {FIELD(Date), FIELD(Format), METHOD(Init), HIDDEN(Update), HOST_CONSTRUCTOR}; }

}  // namespace dance
