/*
 * Drives a socket client against a test peer and checks what the game's scripts hear. Bytes reach
 * the client over a real connection or straight through DecodeMsg, are cut into frames, and wait
 * in a queue until Update or an engine frame hands them to the Lua callbacks, whose record heard()
 * and until() compare. Other cases follow the way out, from StartSendMsg through the optional
 * PreProcess hook and the byte transforms to the peer. Scripts that change a callback of the game
 * table call client:Init(game) again afterwards.
 */
#include "mutate.h"
#include "net/connection/game_peer.h"
#include "net/connection/message_code.h"

namespace dance {
namespace {

TEST_F(ConnectionTest, FramesAreTakenOutOfAnyStream) {
  // A frame begins with two bytes of length, which count the four header bytes too, and two of
  // type. So 0, a negative length and 3 cannot be frames, and the good frame right behind them
  // must still be found.
  const std::string one = numbered(1), two = numbered(2), none(2, '\0');
  const struct {
    const char* name;
    // The cuts of the second case fall between the two length bytes and after the first payload
    // byte, so neither a length nor a header may be taken for complete too early.
    std::vector<std::string> pieces;
    const char* expected;
  } cases[] = {
      {"two at once", {one + two}, "6 {Number=1}; 6 {Number=2}"},
      {"one in three pieces", {one.substr(0, 1), one.substr(1, 4), one.substr(5)}, "6 {Number=1}"},
      {"a piece of the next", {one + two.substr(0, 3), two.substr(3)}, "6 {Number=1}; 6 {Number=2}"},
      {"a length of 0 and one that is negative", {none + "\xff\xff" + one}, "6 {Number=1}"},
      {"too short for a header", {std::string("\0\3\0", 3) + one}, "6 {Number=1}"},
  };
  // The cases share one client, so bytes that one of them left behind would spoil the next.
  for (auto& c : cases) {
    for (auto& piece : c.pieces) client->DecodeMsg({piece.begin(), piece.end()}, int(piece.size()));
    client->Update();
    EXPECT_EQ(heard(), c.expected) << c.name;
  }
  EXPECT_FALSE(log.has("error"));
}

TEST_F(ConnectionTest, BurstsAreSpreadOverFrames) {
  connect();
  std::string burst;
  for (int i = 1; i <= 40; ++i) burst += numbered(i);
  peer.send(burst);
  int expected = 1;
  // A frame hands over at most 16 messages, so 40 arrive as 1 to 16, 17 to 32 and 33 to 40.
  for (const int taken : {16, 16, 8}) {
    std::string want;
    for (int i = 0; i < taken; ++i) want += (i ? "; 6 {Number=" : "6 {Number=") + std::to_string(expected++) + "}";
    until(want);
  }
  Engine::runFrame(0.01);
  EXPECT_EQ(heard(), "");
}

TEST_F(ConnectionTest, ASpoiledMessageCostsOnlyItself) {
  connect();
  // The old callback is kept in a local and called for the other messages, so number 3 is refused
  // by the script while 4 is still recorded.
  lua("local hear = game.ReceiveMsgCallbackNew "
      "function game:ReceiveMsgCallbackNew(type, root)"
      "  if GetThriftTable(root).Number == 3 then error('refused') end hear(self, type, root) "
      "end client:Init(game)");
  // These are a field without its value, lists nested thousands deep, a text that claims 127 bytes
  // and has none, a type of 99, and a sound message that the script itself refuses.
  const std::string spoiled[] = {frame(6, "\x15"), frame(6, std::string(30000, '\x19')), frame(2, "\x18\x7f"), frame(99, "\0"),
                                 numbered(3)};
  for (auto& each : spoiled) {
    log.lines.clear();
    peer.send(each + numbered(4));
    until("6 {Number=4}");
    EXPECT_TRUE(log.has(each == numbered(3) ? "refused" : "ProcessMsg error:msgType - ")) << log.lines;
  }
  EXPECT_EQ(lua("return GetThriftTable(1)").substr(0, 5), "ERROR") << "the scripts' tables of a spoiled message are cleared";
}

TEST_F(ConnectionTest, TheNextMessageArrivesWhateverCameBefore) {
  using enum ThriftType;
  // Welcome refers to itself as a struct and as list elements, so damaged payloads can also go
  // wrong at any depth of nesting.
  ThriftCodeSet::load(definitions({{"Welcome", {{1, String, "Text"}, {2, Struct, "More", "Welcome"},
                                                {3, List, "All", "Welcome", Stop, Struct}, {4, Map, "Named", "", String, I64}}}}),
                      int(ThriftReadWrite::EThriftStructType::Message));
  // Sends the payload with a sound message behind it. That last one is taken off the heard list
  // and returned, which leaves whatever the payload itself produced for heard().
  const auto receive = [&](const Bytes& payload) {
    const std::string stream = frame(2, {payload.begin(), payload.end()}) + numbered(7);
    client->DecodeMsg({stream.begin(), stream.end()}, int(stream.size()));
    client->Update();
    return lua("calls = {} local last = heard[#heard] heard[#heard] = nil return last");
  };
  const Bytes sample = fromHex("18 01 41 1C 18 01 42 00 19 2C 18 01 43 00 00 1B 02 86 01 44 02 01 45 04 00");
  EXPECT_EQ(receive(sample), "6 {Number=7}");
  EXPECT_EQ(heard(), "2 {All={{Text=\"C\"} {}} More={Text=\"B\"} Named={D=1 E=2} Text=\"A\"}");
  // Whatever the damage, number 7 must come last. The list is emptied after each run so that it
  // does not grow with the number of inputs.
  EXPECT_EQ(mutate::failure({sample}, [&](const Bytes& payload) {
    if (receive(payload) != "6 {Number=7}") std::abort();
    lua("heard = {}");
  }), "");
}

TEST_F(ConnectionTest, NothingOfAnOldStreamReachesTheNewOne) {
  connect();
  // Five bytes of message 2 stay unfinished. If they outlived the connection, the start of the
  // next stream would be taken for their missing end.
  peer.send(numbered(1) + numbered(2).substr(0, 5));
  until("6 {Number=1}");
  peer.hangUp();
  until("disconnected false");
  EXPECT_FALSE(client->IsConnected());
  EXPECT_TRUE(log.has("The remote socket is closed. Disconnect..."));

  connect();
  peer.send(numbered(3) + numbered(4).substr(0, 5));
  until("6 {Number=3}");
  peer.reset();
  until("disconnected false");
  EXPECT_TRUE(log.has("SocketErrorCode = ConnectionReset"));

  connect();
  peer.send(numbered(5) + numbered(6).substr(0, 5));
  until("6 {Number=5}");
  peer.send(numbered(6).substr(5));
  listen(peer.port);  // leaves the connection while something is still arriving
  EXPECT_EQ(peer.receive(), "");
  until("connected true");
  // The peer still holds the old connection here and has to drop it before it accepts the new one.
  peer.hangUp();
  peer.accept();
  peer.send(numbered(7));
  until("6 {Number=7}");
}

TEST_F(ConnectionTest, TellsWhatHappensInOrder) {
  listen(GamePeer().port);  // the peer is gone by now
  until("connected false");
  EXPECT_TRUE(log.has("Connection refused"));

  connect();
  const std::string one = numbered(1);
  client->DecodeMsg({one.begin(), one.end()}, int(one.size()));
  client->Close(false);
  client->Close(true);
  // Both disconnects are told before the message, although it was decoded first: callbacks about
  // the connection go ahead of queued messages.
  until("disconnected false; disconnected true; 6 {Number=1}");
  lua("function game:ConnectCallback() heard[1] = 'in' client:Close(false) end client:Init(game)");
  listen(peer.port);
  until("in");
  until("disconnected false");

  lua("client.socketClient = nil client:TryConnect(nil) client:StartRecevieMsg() client:Close(false)");
  until("disconnected false");
}

TEST_F(ConnectionTest, ReplacementsReachWhatIsQueued) {
  const std::string two = numbered(1) + numbered(2);
  client->DecodeMsg({two.begin(), two.end()}, int(two.size()));
  // The replacement drops just the first queued message instead of clearing the list, so of 1 and
  // 2 only 2 is heard. The record added by hand with FuncType 1 is told as a disconnect.
  lua("Host.replace(Host.SocketClient, 'ClearReceivedMsg', function(self) self.m_recMsgs:RemoveAt(0) end)"
      " client:ClearReceivedMsg() local info = Host.LuaCallBackInfo() info.FuncType = 1 client.m_luaCallBack:Add(info)");
  until("disconnected false; 6 {Number=2}");
}

TEST_F(ConnectionTest, GoesOnWhateverScriptsReplace) {
  lua("Host.replace(Host.SocketClient, 'HandleLuaCallback', function(self)"
      "  if self.m_luaCallBack.Count > 0 then self.m_luaCallBack:RemoveAt(0) game:ConnectCallback() end end)");
  connect();
  peer.send(numbered(1));
  until("6 {Number=1}");

  GamePeer other;
  lua("Host.SocketInterface(2, 1, 6):BeginConnect(Host.IPEndPoint('127.0.0.1', " + std::to_string(other.port) + "),"
      " function(result) heard[1] = result.AsyncState end, 'without a client')");
  until("without a client");
}

TEST_F(ConnectionTest, WhatIsSentArrivesWholeAndInOrder) {
  connect();
  // With 30009 bytes to a message and a buffer of 4096, a message cannot go out in one piece, so
  // the client has to keep the rest and its place in the order.
  EXPECT_EQ(lua("local s = client.socketClient s.SendBufferSize = 4096 return s.SendBufferSize"), "4096");
  lua("for i = 0, 99 do client:StartSendMsg(1, {Name = ('%c'):format(65 + i % 26):rep(30000)}) end");
  // Header, field byte, three bytes for the length 30000 (b0 ea 01), the text and the closing
  // zero.
  const std::size_t size = 4 + 1 + 3 + 30000 + 1;
  std::string arrived;
  // Gives up after ten frames in a row without new bytes; whatever arrives sets the count back to
  // 0.
  for (int quiet = 0; quiet < 10 && arrived.size() < 100 * size;) {
    Engine::runFrame(0.01);
    const std::string more = peer.receive();
    quiet = more.empty() ? quiet + 1 : 0;
    arrived += more;
  }
  ASSERT_EQ(arrived.size(), 100 * size);
  for (std::size_t i = 0; i < 100; ++i) {
    const std::string want = frame(1, "\x18\xb0\xea\x01" + std::string(30000, char('A' + i % 26)) + std::string(1, '\0'));
    ASSERT_TRUE(arrived.compare(i * size, size, want) == 0) << i;
  }
}

TEST_F(ConnectionTest, NoSecretIsLogged) {
  const std::string secret = "tr0ub4dor";
  // The extra text is Lua code pasted behind the password, so " .. ('x'):rep(70000)" makes the
  // password itself longer.
  const auto login = [&](const char* more) {
    return lua("return client:StartSendMsg(1, {Name = '小雨', Password = '" + secret + "'" + more + "})");
  };
  login("");
  EXPECT_TRUE(log.has("server is not connected!"));
  connect();
  // The length field has 16 bits: 70000 is above 65535 and cannot be written at all, while the
  // 40000 below fits but turns negative for a reader that takes it as signed.
  login(" .. ('x'):rep(70000)");
  EXPECT_TRUE(log.has("is not sent: no frame is so long"));
  login(" .. ('x'):rep(40000)");
  EXPECT_TRUE(log.has("a server may not read it"));
  lua("function game:PreProcess(type) error('no key') end client:Init(game)");
  login("");
  EXPECT_TRUE(log.has("no key"));
  lua("game.PreProcess = nil client:Init(game)");
  // The pause that follows gives the reset time to arrive, so that the send meets a broken
  // connection.
  peer.reset();
  ::usleep(10000);
  login("");
  until("disconnected false");
  EXPECT_TRUE(log.has("msg failed : "));
  EXPECT_FALSE(log.has(secret)) << log.lines;
}

TEST_F(ConnectionTest, TheScriptsChooseWhichFramesAreTransformed) {
  connect();
  // The answer for type 2 is 1, which uses the next function of the key's list and starts over at
  // its end. Type 3 gets 2 and goes out plain without using one up; type 1 gets 0, after which
  // type 2 stays plain as well.
  lua("answers = {0, 1, 2} function game:PreProcess(type) return answers[type] end"
      " function game:ConvertMsgType() return 'Flood' end client:Init(game)"
      " Host.MessageCode.GetInstance():Recv_MessageKeyFromLua(0x155, {259, 1})");
  const auto sent = [&](int type) {
    lua("client:StartSendMsg(" + std::to_string(type) + ", {Count = 1})");
    const std::string bytes = peer.receive();
    EXPECT_EQ(bytes.substr(0, 4), std::string({0, 7, 0, char(type)}));
    return toHex(Bytes(bytes.begin() + 4, bytes.end()));
  };
  // "first" adds 55, the low byte of 0x155: 15 + 55 = 6A, 02 + 55 = 57. "third" turns the bits
  // left by three: 15 becomes A8 and 02 becomes 10.
  const std::string plain = "15 02 00", third = "A8 10 00", first = "6A 57 55";
  EXPECT_EQ(sent(2), third);
  EXPECT_EQ(sent(3), plain);
  EXPECT_EQ(sent(2), first);
  EXPECT_EQ(sent(2), third);
  EXPECT_EQ(sent(1), plain);
  EXPECT_EQ(sent(2), plain) << "until the next key";
}

TEST(FrameTransforms, CanBeUndone) {
  auto code = make<MessageCode>();
  Bytes all(4);
  for (int b = 0; b < 256; ++b) all.push_back(std::uint8_t(b));
  for (const int key : {0, 1, 0x80, 0xff})
    for (int function = 0; function < 10; ++function) {
      code->Recv_MessageKeyFromLua(key, {function});
      Bytes frame = all;
      code->EncryptData(frame);
      // A transform can be undone if no two bytes become the same one. Sorted, the 256 results
      // must then be 0 to 255 again, and the four header bytes must be untouched.
      std::sort(frame.begin() + 4, frame.end());
      EXPECT_EQ(frame, all) << function << " with " << key;
    }
}

}  // namespace
}  // namespace dance
