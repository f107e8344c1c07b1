// The messages between the game and its server by their numbers. sample/schemas/messagedefines.def says what they hold.
#pragma once

namespace server {

enum Message {
  Login = 1, Welcome, Echo, EchoReply, Flood, Numbered,
  AskFriends, Friends, Befriend, PlayerChanged,
  Say, Said,
  AskGuilds, Guilds, JoinGuild,
  AskGoods, Goods, Order, Receipt,
};

}  // namespace server
