// Makers upload their charts here over FTP, of which only the necessary commands are known. A chart can then be fetched over
// HTTP, below UserUpload/MusicEdit/ and the maker's account.
#pragma once
#include "uploads.h"
#include "world.h"

namespace server {

class ChartUploads {
 public:
  ChartUploads(World& world, Uploads& charts, Faults& faults) : world_(world), charts_(charts), faults_(faults) {}

  /// Answers the commands of one connection until it ends.
  void serve(int connection);

 private:
  World& world_;
  Uploads& charts_;
  Faults& faults_;
};

}  // namespace server
