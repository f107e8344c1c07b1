// The servers that a client talks to, on loopback. They end with the program that started them.
#include <signal.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <iostream>
#include <stdexcept>
#include <thread>

#include "http_server.h"
#include "sockets.h"

namespace {

constexpr char usage[] = R"(Usage: server FOLDER [--port N] [--fault KIND:PATH[:TIMES]]...

Serves the folder over http and says where. Without a port it takes a free one.
A fault spoils the next answers to requests whose path holds PATH: refuse, error, page, short, change or stall.
)";

struct Options {
  std::string folder;
  int port = 0;
  std::vector<server::Fault> faults;
};

Options readArguments(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (!name.starts_with("--")) {
      options.folder = name;
      continue;
    }
    if (++i == count) throw std::runtime_error(name + " needs a value");
    if (name == "--port") options.port = std::stoi(arguments[i]);
    else if (name == "--fault") options.faults.push_back(server::parseFault(arguments[i]));
    else throw std::runtime_error("there is no " + name);
  }
  return options;
}

}  // namespace

int main(int count, char** arguments) {
  prctl(PR_SET_PDEATHSIG, SIGTERM);
  try {
    const Options options = readArguments(count, arguments);
    if (options.folder.empty()) return std::cerr << usage, 2;
    const int socket = server::bind(options.port);
    server::HttpServer web(options.folder, "", options.faults);
    std::cout << "http://127.0.0.1:" << server::portOf(socket) << "/" << std::endl;
    server::listen(socket, [&](int connection) { web.serve(connection); });
  } catch (const std::exception& failure) {
    std::cerr << "server: " << failure.what() << '\n';
    return 1;
  }
}
