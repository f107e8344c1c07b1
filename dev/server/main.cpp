// The servers that a client talks to, on loopback. They end with the program that started them.
#include <signal.h>
#include <sys/prctl.h>

#include <cstdlib>
#include <iostream>
#include <stdexcept>
#include <thread>

#include "chart_uploads.h"
#include "game_server.h"
#include "http_server.h"
#include "sockets.h"

namespace {

constexpr char usage[] = R"(Usage: server FOLDER [--port N] [--game-port N] [--chart-port N] [--keep FOLDER]
              [--patience SECONDS] [--fault KIND:REQUEST[:TIMES]]...

Serves FOLDER over HTTP, answers the game's messages, and takes makers' charts over FTP. Prints the addresses.
Ports that aren't given are chosen automatically.
Accounts and what belongs to them are kept in the --keep folder, which must not be reachable over HTTP.
A client that has been silent for 25 seconds, or for --patience, counts as gone.
A fault spoils the next TIMES answers, or all of them, to requests whose path contains REQUEST. As REQUEST,
"game" means all of the game's messages, and "game 18" those of type 18. The kinds of faults are:
  refuse, short, change, stall, split, delay, and for HTTP also error, page and cut
)";

struct Options {
  std::string folder, keep;
  int port = 0, gamePort = 0, chartPort = 0, patience = 25;
};

// Takes the text only as a whole: "80x" stops at the x, and an empty text at its start. A number
// too large for long comes back as the largest long, which is above `most` as well.
int numberUpTo(int most, const std::string& option, const char* text) {
  char* end = nullptr;
  const long number = std::strtol(text, &end, 10);
  if (end == text || *end || number < 0 || number > most)
    throw std::runtime_error(option + " needs a number up to " + std::to_string(most));
  return int(number);
}

Options readArguments(int count, char** arguments, server::Faults& faults) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--help") {
      std::cout << usage;
      std::exit(0);
    }
    if (!name.starts_with("--")) {
      options.folder = name;
      continue;
    }
    // Steps on to the option's value, which the loop must not read as an argument of its own. As
    // this check comes first, an unknown option at the very end is also said to need a value.
    if (++i == count) throw std::runtime_error(name + " needs a value");
    if (name == "--port") options.port = numberUpTo(65535, name, arguments[i]);
    else if (name == "--game-port") options.gamePort = numberUpTo(65535, name, arguments[i]);
    else if (name == "--chart-port") options.chartPort = numberUpTo(65535, name, arguments[i]);
    else if (name == "--keep") options.keep = arguments[i];
    else if (name == "--patience") options.patience = numberUpTo(86400, name, arguments[i]);
    else if (name == "--fault") faults.add(arguments[i]);
    else throw std::runtime_error("unknown option " + name);
  }
  return options;
}

}  // namespace

int main(int count, char** arguments) {
  // Linux sends this signal when the parent ends. Nothing in main stops the servers, as the loops
  // in listen() have no end.
  prctl(PR_SET_PDEATHSIG, SIGTERM);
  try {
    server::Faults faults;
    const Options options = readArguments(count, arguments, faults);
    if (options.folder.empty()) return std::cerr << usage, 2;

    // All ports are bound before the servers are made, because the web server is told the game's
    // address, and a port given as 0 only gets its number here.
    const int webSocket = server::bind(options.port), gameSocket = server::bind(options.gamePort);
    const int chartSocket = server::bind(options.chartPort);
    const std::string host = "127.0.0.1:", gameAddress = host + std::to_string(server::portOf(gameSocket));
    server::World world(options.keep);
    // Without a folder the path stays empty; "/uploads" alone would name a folder at the root of
    // the file system.
    server::Uploads uploads(options.keep.empty() ? "" : options.keep + "/uploads");
    server::HttpServer web(options.folder, gameAddress, world, uploads, faults);
    server::ChartUploads charts(world, uploads, faults);
    server::GameServer game(world, faults, options.patience);
    // The sockets already listen, so a program that reads these lines can connect at once, and
    // std::endl sees to it that they don't wait in a buffer.
    std::cout << "http://" + host << server::portOf(webSocket) << "/ " << gameAddress << '\n'
              << "ftp://" + host << server::portOf(chartSocket) << '/' << std::endl;

    // The threads use main's variables by reference. These stay alive because main itself remains
    // in the last listen().
    std::thread([&] {
      server::listen(gameSocket, [&](int connection, auto number) { game.serve(connection, number); });
    }).detach();
    std::thread([&] { server::listen(chartSocket, [&](int connection, auto) { charts.serve(connection); }); }).detach();
    server::listen(webSocket, [&](int connection, auto) { web.serve(connection); });
  } catch (const std::exception& failure) {
    std::cerr << "server: " << failure.what() << '\n';
    return 1;
  }
}
