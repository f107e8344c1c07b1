// Where makers leave their charts: the little of FTP that an upload takes. A chart is then found over http, below
// UserUpload/MusicEdit/ and the maker's account.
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
