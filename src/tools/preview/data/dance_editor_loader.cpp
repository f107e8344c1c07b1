/*
 * Reads the preview's files into records, in two formats: the chart goes through the XML reader,
 * and the tables through the Thrift one. Both pass through recordOf, which turns a missing file or
 * a failed read into null, so callers have to check just for that. LoadMusicXml and LoadMusicList
 * unwrap the outer record and hand out the list inside it.
 */
#include "tools/preview/data/dance_editor_loader.h"

#include "data/messages/client_thrift_serialize.h"
#include "engine/guard_call.h"
#include "stage/chart/xml_obj_deserializer.h"

namespace dance {

namespace {

/// Reads the file. Returns null when there is no such file, or it can't be read.
template <class T>
Shared<T> recordOf(const std::string& path, Shared<T> (*read)(const std::string& path)) {
  Shared<T> record;
  // The record is assigned only once read has returned. If reading fails halfway, it stays null,
  // and no half-filled table gets out.
  if (isFile(path)) guardCall([&] { record = read(path); }, path);
  return record;
}

template <class T>
Shared<T> tableOf(const std::string& path) {
  return recordOf<T>(path, [](const std::string& file) {
    const auto table = make<T>();
    // The codec fills an object that already exists, so the table is made first.
    MusicCodec::ClientThriftSerialize::DeSerialize(table, readFile(file));
    return table;
  });
}

}  // namespace

Shared<List<Shared<DanceEditorInputData>>> DanceEditorLoader::LoadMusicXml(std::string path) {
  HOTFIX_STATIC(LoadMusicXml, path);
  const auto chart = recordOf<DanceEditorInputDataArray>(path, [](const std::string& file) {
    return XmlObjDeserializer::DeserialObj<DanceEditorInputDataArray>(make<MemoryStream>(readFile(file)));
  });
  return chart ? chart->vDynInputData : nullptr;
}

Shared<CommonAnimListArray> DanceEditorLoader::LoadAnimationList(std::string path) {
  HOTFIX_STATIC(LoadAnimationList, path);
  return tableOf<CommonAnimListArray>(path);
}
Shared<List<Any>> DanceEditorLoader::LoadMusicList(std::string path) {
  HOTFIX_STATIC(LoadMusicList, path);
  const auto table = tableOf<MusicListTabLineArray>(path);
  return table ? table->get<"VMusicListTabLine">() : nullptr;
}
Shared<CameraListArray> DanceEditorLoader::LoadCameraList(std::string path) {
  HOTFIX_STATIC(LoadCameraList, path);
  return tableOf<CameraListArray>(path);
}

MEMBERS(DanceEditorLoader) {
  return {METHOD(LoadMusicXml), METHOD(LoadAnimationList), METHOD(LoadMusicList), METHOD(LoadCameraList), CONSTRUCTOR()};
}

}  // namespace dance
