// Loads the chats that earlier clients stored into the list that scripts get. The reference only decodes the same bytes.
#include <unistd.h>

#include <filesystem>

#include "bench.h"
#include "data/old_files/chat_records.h"
#include "engine/binding/lua_host.h"
#include "engine/binding/protect.h"
#include "foundation/bytes/nrbf.h"
#include "foundation/bytes/open_file.h"

namespace dance {
namespace {

// Builds a serialized object graph of 1000 chat records in memory, writes it to a temporary file
// and has the client's own reader load it. The graph is made once and shared: our batch reads it
// back from disk through a Lua hook that redirects the save path, while the reference hands the
// same bytes straight to the decoder. Storing must come before the first read, and a static inside
// our batch sees to that. Both batches return the number of lines, so the times are per chat.
constexpr int lines = 1000;

/// Returns stored chats. Each line has its own numbers, texts and channel, and its place in each of eight lists.
const Bytes& talks() {
  // The bytes are built on the first call and kept, so both the stored file and the reference's
  // decoding use one buffer.
  static const Bytes bytes = [] {
    // Names pair by position with the values given for each record below. The 14th name, msgType,
    // for instance, gets the 14th value, the link to the channel. Adding or moving a name means
    // doing the same to its value.
    const std::vector<std::string> fields{
        "counter", "unread", "reported", "status", "content", "soundNameKey", "fromName", "fromAccountId", "fromCharId",
        "TargetCharId", "fromSex", "fromHeaderIcon", "fromVip", "msgType", "fromPlayer", "guildId", "_isGuildRecruit", "InRoom",
        "fromChatFashionIds", "voiceShowMsg", "callTogetherRoomId", "bBulletScreen", "bBigHorn", "Height", "IsShowing",
        "SendAutoSpeakerIndex", "isRandomChat", "ListPosY", "DicPosY", "ListCalcPos", "DicCalcPos", "ListIsShowing", "DicIsShowing",
        "IsUpdateCache"};
    const std::int32_t no = 0, yes = 1;
    const std::int64_t id = 1'000'001;
    // Node 0 is the list and links to node 1, which starts empty and collects a link to each
    // record. Both must come first, because the link is the fixed index 1.
    nrbf::Graph graph{{"List", {"_items", "_size"}, {nrbf::Link{1}, std::int32_t(lines)}}, {}};
    // A link is the index of the node just appended, so a node has to be added before anything can
    // refer to it.
    const auto add = [&](nrbf::Node node) { return graph.push_back(std::move(node)), nrbf::Link{graph.size() - 1}; };
    const auto eight = [&](nrbf::Value value) { return add({"", {}, std::vector<nrbf::Value>(8, value)}); };
    const auto noMap = [&] { return add({"System.Collections.Generic.Dictionary", {"Version"}, {no}}); };
    for (int i = 0; i < lines; ++i) {
      const auto channel = add({"ECHAT_CHANNEL", {"value__"}, {std::int32_t(2)}});
      const auto places = eight(1.5), known = eight(yes), shown = eight(no);
      const auto placeMap = noMap(), knownMap = noMap(), shownMap = noMap();
      graph[1].values.push_back(add(
          {"ChatMsgRecord", fields,
           {std::int64_t(i), no, no, no, "what was said " + std::to_string(i), {}, "player " + std::to_string(i % 20), id, id, id, yes,
            {}, no, channel, {}, id, no, no, {}, no, no, no, no, 1.5, no, no, no, places, placeMap, known, knownMap, shown, shownMap,
            no}}));
    }
    return nrbf::write(graph);
  }();
  return bytes;
}

/// Puts the chats where the client looks for them.
void store() {
  const auto folder = std::filesystem::temp_directory_path() / ("dance-bench-talks-" + std::to_string(::getpid()));
  std::filesystem::create_directories(folder);
  replaceFile(folder / "ChatRecord01.bytes", talks());
  // Being static, this removes the folder when the process exits normally, after all batches have
  // run. The process id in the folder's name keeps processes that run at once apart.
  static const struct Gone {
    std::filesystem::path folder;
    ~Gone() { std::filesystem::remove_all(folder); }
  } gone{folder};
  // The path goes into a Lua global because the replacement function below reads it when it is
  // called.
  LuaHost::Instance().Globals().Set("talksFolder", folder.string());
  LuaHost::Instance().RunChunk(
      "Host.replace(Host.ChatOffLineCaching, 'GetSavePath', function() return talksFolder .. '/ChatRecord01.bytes' end)");
}

const bench::Row oldChats{"old-chats",
                          [] {
                            // The comma expression runs store() once, on the first call, and
                            // yields the true that is passed on below.
                            static const bool stored = (store(), true);
                            const auto all = ChatOffLineCaching::ReadChatOffLineCachingDataFromConfigDB(2, stored);
                            // An exception here ends the measuring process with a failure status,
                            // so a short list is reported as a failed row and not as a fast one.
                            if (all->get_Count() != lines) throw std::runtime_error("lines are missing");
                            return lines;
                          },
                          [] {
                            bench::keep(nrbf::readStored(talks()));
                            return lines;
                          }};

}  // namespace
}  // namespace dance
