#include "engine/system_facts.h"
#include "heard_log.h"
#include "script.h"

namespace dance {
namespace {

TEST(ScreenCapture, FillsOnePictureAnew) {
  EXPECT_EQ(lua("C = Host.ScreenCapture a = C.Capture(Rect(0, 0, 3.5, 2.5), 10, 1) return a.width, a.height"), "14 3");
  const auto whole = std::to_string(systemFacts.screenWidth) + " " + std::to_string(systemFacts.screenHeight);
  EXPECT_EQ(lua("b = C.Capture() return a == b, b.width, b.height"), "true " + whole);
  // Only the part on the screen is captured, and it ends up where it lies within the whole rectangle.
  EXPECT_EQ(lua("C.Capture(Rect(-2, -2, 4, 4), 0, 0) a:SetPixel(0, 0, Color(1, 0, 0, 1)) a:SetPixel(3, 3, Color(1, 0, 0, 1)) "
                "C.Capture(Rect(-2, -2, 4, 4), 0, 0) return a:GetPixel(0, 0).r, a:GetPixel(3, 3).r"),
            "1.0 0.0");
}

TEST(TextMessages, AreNotSentFromHere) {
  EXPECT_EQ(lua("return Host.SMS.canSendSMS(), Host.SMS.sendSMS('a', '1', 'b')"), "false");
  const HeardLog log;
  EXPECT_EQ(lua("return Host.SMS():onResult('')"), "");
  EXPECT_TRUE(log.has("strResult is null"));
}

}  // namespace
}  // namespace dance
