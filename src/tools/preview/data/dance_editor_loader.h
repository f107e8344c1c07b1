// Reads what the authors' tools write for the dance preview: its chart, and tables that are plain structures, without the
// header of the game's own tables. A file that is missing or can't be read gives null. When it can't be read, the log says why.
#pragma once
#include "data/records/music_rows.h"
#include "data/records/stage_rows.h"
#include "tools/preview/data/preview_chart.h"

namespace dance {

class DanceEditorLoader : public Object {
  CLASS(DanceEditorLoader, Object)
 public:
  DanceEditorLoader() { HOTFIX_NEW(); }
  /// Returns the chart's songs.
  static Shared<List<Shared<DanceEditorInputData>>> LoadMusicXml(std::string path);
  static Shared<CommonAnimListArray> LoadAnimationList(std::string path);
  /// Returns the rows, each a MusicListTabLine.
  static Shared<List<Any>> LoadMusicList(std::string path);
  static Shared<CameraListArray> LoadCameraList(std::string path);
};

}  // namespace dance
