// This machine's version of the app's own activity and of its support class.
#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include "engine/engine.h"
#include "engine/system_facts.h"
#include "foundation/switches/common_defines.h"
#include "platform/android_host.h"

namespace dance::android_host {

namespace {

// The page count is widened before the multiplication, so the product can't overflow where long
// has 32 bits. 262144 free pages of 4096 bytes give 1073741824.
Any freeMemory(const AnyList&) { return std::int64_t(sysconf(_SC_AVPHYS_PAGES)) * sysconf(_SC_PAGESIZE); }

Any copyToClipboard(const AnyList& arguments) {
  // SDL returns 0 on success, so any other result is a failure.
  if (SDL_SetClipboardText(arguments.at(0).toText().c_str())) throw std::runtime_error(SDL_GetError());
  return {};
}

Any textOfClipboard(const AnyList&) {
  // SDL allocates this text, and it has to be released with SDL_free.
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
  return text ? text.get() : "";
}

Any processor(const AnyList&) {
  // Starts zeroed, so the name is empty if uname fails. Otherwise it is something like "x86_64" or
  // "aarch64".
  utsname machine{};
  ::uname(&machine);
  return machine.machine;
}

const char activityName[] = "com.brova.music.MainActivity";
// The object returned here carries just a class name. A call on it looks that name up in the
// registry and so reaches the methods of `activity` below.
const JavaClass running(player, {{"currentActivity", [](auto&) { return make<JavaObject>(activityName); }}});
const JavaClass activity(activityName, {
    {"GetFreeMemory", freeMemory},
    {"CopyTextToClipboard", copyToClipboard},
    {"GetTextFromClipboard", textOfClipboard},
    {"GetBundleId", [](auto&) { return CommonHeader::get_ACTIVITY_PACKAGE_NAME(); }},
    {"reboot", [](auto&) { return Engine::quit(), Any(); }},  // only quits: the player has to start the app again
    {"getDiskFilesDir", [](auto&) { return systemFacts.persistentPath; }},
});

// Offers the same functions as the activity under this class's own method names, which differ in
// their capitals and wording.
const JavaClass gameReport("com.brova.music.GameReport", {
    {"getInstance", [](auto&) { return make<JavaObject>("com.brova.music.GameReport"); }},
    {"getDeviceVersion", [](auto&) { return systemFacts.operatingSystem; }},
    {"getCpu", processor},
    {"copyTextToClipboard", copyToClipboard},
    {"getClipBoardContent", textOfClipboard},
});

}  // namespace
}  // namespace dance::android_host
