// Every reader of bytes that come from outside: files, servers, packs.
#include "engine/drawing/picture_files.h"
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "foundation/bytes/lzma_container.h"
#include "foundation/bytes/nrbf.h"
#include "foundation/paths/version_xml.h"
#include "foundation/text/ini_text.h"
#include "foundation/text/xml_parser.h"
#include "mutate.h"
#include "script.h"

namespace dance {
namespace {

using mutate::bytesOf;
std::string textOf(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

const nrbf::Graph graph{{"Item", {"count", "all"}, {std::int32_t(1), nrbf::Link{1}}},
                        {"", {}, {nrbf::Link{2}, std::monostate()}},
                        {"Part", {"name", "size"}, {"a", std::int64_t(7)}}};
constexpr auto xml = "<?xml version='1.0'?><r a='1' b><x>1</x ><x /><![CDATA[<b>]]><!-- c --></r>";
constexpr auto versions =
    "<VersionXML><NewV>5</NewV><G>g</G><ResVersion><BuildV>1</BuildV><VL><T>0</T></VL></ResVersion></VersionXML>";

constexpr auto scene = R"({"objects": [{"layer": 3, "scale": [1, 2, 3], "template": "b", "components": [
  {"class": "LuaBehaviour", "luaScript": "@@a", "injections": [{"class": "LuaParamInjection", "value": "@/Object"}]}]}]})";

TEST(OutsideBytes, ReadersSurviveDamage) {
  const Bytes png = encodePng(*make<Picture>(9, 5, PictureFormat::ARGB32)), jpeg = encodeJpeg(*make<Picture>(9, 5, PictureFormat::RGB24));
  const struct {
    const char* name;
    std::vector<Bytes> samples;
    std::function<void(const Bytes&)> read;
  } readers[] = {
      {"LZMA container",
       {lzma_container::pack(bytesOf("a text, a text, another text")), lzma_container::pack(Bytes(3000))},
       [](const Bytes& b) { lzma_container::unpack(b); }},
      {"index of a merged pack", {nrbf::write(graph)}, [](const Bytes& b) { nrbf::read(b); }},
      {"XML", {bytesOf(xml)}, [](const Bytes& b) { make<XMLParser>()->Parse(textOf(b))->GetStringList("r>0>x"); }},
      {"INI file", {bytesOf("; c\r\n[A]\r\nb=1\r\n\r\n[C]\nb = '2'")},
       [](const Bytes& b) {
         std::string text = textOf(b);
         ini::setValue(text, "C", "b", "3");
         if (ini::value(text, "C", "b") != "3") std::abort();
       }},
      {"picture", {png, jpeg}, [](const Bytes& b) { decodePicture(b, *make<Picture>(1, 1, PictureFormat::RGB24)); }},
      {"scene", {bytesOf(scene)},
       [](const Bytes& b) {
         buildScene("damaged", textOf(b), [&](auto&) { return b; });
         Engine::clear();
       }},
      {"version list", {bytesOf(versions)}, [](const Bytes& b) { make<VersionXML>()->ParseXML(textOf(b)); }},
  };
  for (auto& reader : readers) EXPECT_EQ(mutate::failure(reader.samples, reader.read), "") << reader.name;
}

TEST(OutsideBytes, FaultsAreFound) {
  const auto end = [](void (*fault)()) {
    const auto text = mutate::failure({Bytes(64, 'a')}, [=](const Bytes& b) {
      if (b.size() > 70) fault();
    });
    return text.substr(0, text.find(" at input")) + text.substr(std::min(text.find('\n'), text.size()));
  };
  EXPECT_EQ(end([] { std::puts("last words"), std::fflush(stdout), std::abort(); }), "Aborted\nlast words\n");
  EXPECT_EQ(end([] { static const Bytes kept(2 * mutate::memoryCap); }), "took too much memory\n");
}

}  // namespace
}  // namespace dance
