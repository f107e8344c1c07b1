// Readers of bytes that come from outside: files, servers, packs. Some others, such as the codec, have such tests of their own.
#include <archive.h>
#include <archive_entry.h>
#include <zlib.h>

#include "engine/animation/clip_curves.h"
#include "engine/bundle.h"
#include "engine/drawing/picture_files.h"
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "engine/sound/voice.h"
#include "foundation/bytes/lzma_container.h"
#include "foundation/bytes/nrbf.h"
#include "foundation/paths/version_xml.h"
#include "foundation/text/ini_text.h"
#include "foundation/text/xml_parser.h"
#include "luahost/boot/made_packs.h"
#include "sound_files.h"
#include "mutate.h"
#include "script.h"
#include "shows/timeline/timeline_asset.h"
#include "stage/chart/song_charts.h"
#include "stage/chart/xml_obj_deserializer.h"
#include "tools/battle/model/battle_chart.h"
#include "tools/preview/data/preview_chart.h"

namespace dance {
namespace {

using mutate::bytesOf;
std::string textOf(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

// Record 0 links to record 1, which has neither a class nor field names and so stands for an
// array; its entries are a link to record 2 and an empty one.
const nrbf::Graph graph{{"Item", {"count", "all"}, {std::int32_t(1), nrbf::Link{1}}},
                        {"", {}, {nrbf::Link{2}, std::monostate()}},
                        {"Part", {"name", "size"}, {"a", std::int64_t(7)}}};
// Holds the rarer forms on purpose: an attribute without a value, blanks inside tags, an empty
// element, and markup inside CDATA that must stay text.
constexpr auto xml = "<?xml version='1.0'?><r a='1' b><x>1</x ><x /><![CDATA[<b>]]><!-- c --></r>";
constexpr auto versions =
    "<VersionXML><NewV>5</NewV><G>g</G><ResVersion><BuildV>1</BuildV><VL><T>0</T></VL></ResVersion></VersionXML>";

constexpr auto scene = R"({"objects": [{"layer": 3, "scale": [1, 2, 3], "template": "b", "components": [
  {"class": "LuaBehaviour", "luaScript": "@@a", "injections": [{"class": "LuaParamInjection", "value": "@/Object"}]}]}]})";

/// Plays the sound from the beginning and from the middle, as the mixer does.
void playThrough(const Sound& sound) {
  for (const double from : {0., double(sound.length / 2)}) {
    Voice voice(sound, from);
    voice.pitch = 10;
    std::array<MixedSample, 256> heard;
    // Stops when the voice has ended, or after 20 rounds at the latest, so that a damaged length
    // cannot keep the loop going.
    for (int i = 0; i < 20 && voice.mix(heard, 44100, 0); ++i) voice.place(500);
  }
}

TEST(OutsideBytes, ReadersSurviveDamage) {
  const Bytes png = encodePng(*make<Picture>(9, 5, PictureFormat::ARGB32)), jpeg = encodeJpeg(*make<Picture>(9, 5, PictureFormat::RGB24));
  const struct {
    const char* name;
    // The samples are readable files, so that damage at one place still lets a reader get far into
    // the rest.
    std::vector<Bytes> samples;
    std::function<void(const Bytes&)> read;
  } readers[] = {
      {"LZMA container",
       {lzma_container::pack(bytesOf("a text, a text, another text")), lzma_container::pack(Bytes(3000))},
       [](const Bytes& b) { lzma_container::unpack(b); }},
      {"index of a merged pack", {nrbf::write(graph)}, [](const Bytes& b) { nrbf::read(b); }},
      {"XML", {bytesOf(xml)}, [](const Bytes& b) { make<XMLParser>()->Parse(textOf(b))->GetStringList("r>0>x"); }},
      {"chart", {bytesOf("<DynInputDataArray><Mu><In><Id>1</Id></In><Sc><T>2</T><B>1.5</B><I><S>EAIT_Click</S><P></P></I></Sc></Mu></DynInputDataArray>")},
       [](const Bytes& b) { make<DynInputDataArray>()->ParseXML(textOf(b)); }},
      {"battle chart", {bytesOf("<DanceBattleInputData><BeatCount>4</BeatCount><InputGroup><Beat><BeatId>1</BeatId><Note><S>EAIT_Click</S></Note></Beat></InputGroup></DanceBattleInputData>")},
       [](const Bytes& b) { XmlObjDeserializer::DeserialObj<DanceBattleInputData>(make<MemoryStream>(b)); }},
      {"chart of the dance preview", {bytesOf("<DanceEditorInputDataArray><Mu><In><Id>1</Id></In><Sc><B>1.5</B></Sc><DD><O>5</O><F>true</F></DD></Mu></DanceEditorInputDataArray>")},
       [](const Bytes& b) { XmlObjDeserializer::DeserialObj<DanceEditorInputDataArray>(make<MemoryStream>(b)); }},
      {"INI file", {bytesOf("; c\r\n[A]\r\nb=1\r\n\r\n[C]\nb = '2'")},
       [](const Bytes& b) {
         std::string text = textOf(b);
         ini::setValue(text, "C", "b", "3");
         // Whatever the text has become, a value that was just set must be read back. Aborting
         // turns a wrong result into a failure that the harness reports.
         if (ini::value(text, "C", "b") != "3") std::abort();
       }},
      {"picture", {png, jpeg}, [](const Bytes& b) { decodePicture(b, *make<Picture>(1, 1, PictureFormat::RGB24)); }},
      {"scene", {bytesOf(scene)},
       [](const Bytes& b) {
         // Whatever file the scene asks for, it gets its own damaged bytes, so its template "b" is
         // the scene itself and the nesting has to end somewhere.
         buildScene("damaged", textOf(b), [&](auto&) { return b; });
         // Removes the objects of this run, which would otherwise pile up over the many damaged
         // inputs.
         Engine::clear();
       }},
      {"WAV sound", {wavFile(44100, countedSamples(99)), wavFile(8000, 1, 8, Bytes(99))}, [](const Bytes& b) { playThrough(readWav(b)); }},
      {"MPEG sound", {mpegFile(44100, countedSamples(1500)), mpegFile(16000, countedSamples(900))},
       [](const Bytes& b) { playThrough(readMpeg(b)); }},
      {"version list", {bytesOf(versions)}, [](const Bytes& b) { make<VersionXML>()->ParseXML(textOf(b)); }},
  };
  // An empty text means that no input brought the reader down; otherwise it tells how the run
  // ended.
  for (auto& reader : readers) EXPECT_EQ(mutate::failure(reader.samples, reader.read), "") << reader.name;
}

/// Makes a picture of 256 times `side` pixels each way, in passes without any content.
Bytes emptyPasses(std::uint8_t side, int passes) {
  // A small real JPEG supplies the tables; only its frame header and its scans are changed.
  Bytes file = encodeJpeg(*make<Picture>(8, 8, PictureFormat::RGB24));
  const auto after = [&](std::uint8_t marker) {
    // Gives the place right behind the marker, where the segment's length begins.
    return std::ranges::search(file, Bytes{0xff, marker}).end();
  };
  const auto frame = after(0xc0), scan = after(0xda);
  frame[-1] = 0xc2;  // progressive
  // Two bytes of length and one of precision come before the height and width. Each side is
  // written as the bytes `side`, 0, so 12 means 12 * 256 = 3072 pixels.
  std::ranges::copy(Bytes{side, 0, side, 0}, frame + 3);
  // The two marker bytes and a scan header of 12: length 2, component count 1, three components of
  // 2 bytes and 3 closing bytes. It is copied before the erase below cuts the scan out of the
  // file.
  Bytes pass(scan - 2, scan + 12);
  std::fill(pass.end() - 3, pass.end(), 0);  // the first coefficient alone
  file.erase(scan - 2, file.end());
  // Each pass is a header without data, 14 bytes that still make a decoder go over the whole
  // picture.
  for (int i = 0; i < passes; ++i) file.insert(file.end(), pass.begin(), pass.end());
  file.insert(file.end(), {0xff, 0xd9});
  return file;
}

/// Makes a black picture with `texts` texts of 8 MB before its pixels.
Bytes pngWithTexts(std::uint32_t width, std::uint32_t height, int texts) {
  Bytes file{0x89, 'P', 'N', 'G', '\r', '\n', 0x1a, '\n'};
  const auto number = [&](std::uint32_t n) {
    // PNG numbers have their highest byte first.
    for (int shift = 24; shift >= 0; shift -= 8) file.push_back(std::uint8_t(n >> shift));
  };
  const auto add = [&](std::string_view name, const Bytes& content) {
    number(std::uint32_t(content.size()));
    // The checksum covers the chunk's name and content but not its length, so it starts behind the
    // number.
    const auto start = file.size();
    file.insert(file.end(), name.begin(), name.end());
    file.insert(file.end(), content.begin(), content.end());
    number(std::uint32_t(::crc32(0, file.data() + start, uInt(file.size() - start))));
  };
  // `before` stays uncompressed in front of the packed zeros; a zTXt chunk needs its keyword, a
  // zero and the method there.
  const auto packedZeros = [](std::size_t size, Bytes before = {}) {
    uLongf length = ::compressBound(size);
    Bytes packed(length);
    ::compress(packed.data(), &length, Bytes(size).data(), size);
    // compress has set the length to the size really used, which is far below the bound that was
    // reserved.
    before.insert(before.end(), packed.begin(), packed.begin() + std::ptrdiff_t(length));
    return before;
  };
  Bytes head;
  // The upper two bytes are fixed at 0, so a side may be 65535 at most.
  for (const auto side : {width, height}) head.insert(head.end(), {0, 0, std::uint8_t(side >> 8), std::uint8_t(side)});
  head.insert(head.end(), {1, 0, 0, 0, 0});  // a bit for each pixel
  add("IHDR", head);
  const Bytes text = packedZeros(8'000'000 - 1, {'a', 0, 0});
  for (int i = 0; i < texts; ++i) add("zTXt", text);
  // A row is one filter byte and a byte for 8 pixels, so the width must be a multiple of 8. For
  // 8192 by 4096 that makes 1025 * 4096 = 4198400 bytes before packing.
  add("IDAT", packedZeros((width / 8 + 1) * height));
  add("IEND", {});
  return file;
}

/// Makes an archive of files with nothing but zeros.
Bytes zeros(int (*format)(archive*), int (*filter)(archive*), int files, std::size_t size) {
  // The archive is written into this fixed space, so its packed or stored size must stay below 16
  // MB.
  Bytes bytes(16 << 20);
  std::size_t used = 0;
  archive* const out = archive_write_new();
  format(out), filter(out);
  archive_write_open_memory(out, bytes.data(), bytes.size(), &used);
  const Bytes content(size);
  for (int i = 0; i < files; ++i) {
    archive_entry* const entry = archive_entry_new();
    archive_entry_set_pathname(entry, std::to_string(i).c_str());
    // The header is written before the content, so the size has to be known by then.
    archive_entry_set_size(entry, std::int64_t(size));
    archive_entry_set_filetype(entry, AE_IFREG);
    archive_write_header(out, entry);
    archive_write_data(out, content.data(), size);
    archive_entry_free(entry);
  }
  archive_write_free(out);
  // Comes after archive_write_free, which closes the archive and writes its end; before that,
  // `used` would be too small.
  bytes.resize(used);
  return bytes;
}

/// Makes a text with `count` parts between its beginning and its end.
template <class F>
Bytes repeated(std::string text, int count, const F& part, const std::string& end) {
  // A comma goes before each part but the first, so three parts give "a,b,c" between text and end.
  for (int i = 0; i < count; ++i) text.append(i ? "," : "").append(part(i));
  return bytesOf(text + end);
}

TEST(OutsideBytes, SmallOnesDoNotGrowWithoutLimit) {
  const auto bundle = [](const Bytes& b) { AssetBundle::read(b); };
  const auto codePack = [](const Bytes& b) { readCodePack(b); };
  const auto picture = [](const Bytes& b) { decodePicture(b, *make<Picture>(1, 1)); };
  const struct {
    const char* name;
    // Each input is small but asks for much: the archives unpack to 250 files of 1 MB, the PNG
    // texts to 100 * 8 MB, and the template doubles at every level, to 2, 4 and 8 copies of
    // itself.
    Bytes input;
    std::function<void(const Bytes&)> read;
  } cases[] = {
      {"a template that contains itself twice",
       bytesOf(R"({"objects": [{"template": "a", "children": [{"template": "a"}, {"template": "a"}]}]})"),
       [](const Bytes& b) { buildScene("twice", textOf(b), [&](auto&) { return b; }); }},
      {"a code pack of empty modules", enciphered(lzma_container::pack(Bytes(30 << 20))), codePack},
      {"a code pack that is too large", enciphered(lzma_container::pack(Bytes(60 << 20))), codePack},
      {"a zip", zeros(archive_write_set_format_zip, archive_write_add_filter_none, 250, 1 << 20), bundle},
      {"a packed tar",
       zeros(archive_write_set_format_pax_restricted, archive_write_add_filter_gzip, 250, 1 << 20), bundle},
      {"a JPEG with many passes", emptyPasses(12, 1000), picture},
      {"a large JPEG in passes", emptyPasses(22, 1), picture},
      {"a PNG with packed texts", pngWithTexts(8, 1, 100), picture},
      {"a large PNG", pngWithTexts(8192, 4096, 0), picture},
      {"an animation that turns wildly",
       repeated(R"({"class": "AnimationClip", "tracks": [{"class": "AnimationTrack", "moves": "Rotation", "keys": [)", 20'000,
                [](int i) { return "[" + std::to_string(i) + (i % 2 ? ",32400,0,0]" : ",0,0,0]"); }, "]}]}"),
       [](const Bytes& b) { Any(loadRecord("wild", textOf(b))).object<AnimationClip>()->curves(); }},
      {"a hundred clouds of particles",
       repeated(R"({"objects": [)", 100,
                [](int) { return R"({"components": [{"class": "ParticleSystem", "rate": 1e9, "maxParticles": 1e9}]})"; }, "]}"),
       [](const Bytes& b) {
         buildScene("clouds", textOf(b), [](auto&) { return Bytes(); });
         // At a rate of 1e9, a frame of 0.1 seconds would ask for 1e8 particles in each of the
         // hundred clouds.
         for (int i = 0; i < 3; ++i) Engine::runFrame(0.1);
       }},
      {"a timeline of empty tracks",
       repeated(R"({"class": "TimelineAsset", "tracks": [)", 15'000, [](int) { return R"({"class": "TimelineTrack"})"; }, "]}"),
       [](const Bytes& b) { Any(loadRecord("tracks", textOf(b))).object<TimelineAsset>()->GetAllTracks(); }},
  };
  for (auto& c : cases) {
    // Keeps the cases honest: an input of 1 MB or more would not show growth from a small file.
    EXPECT_LT(c.input.size(), 1u << 20) << c.name;
    EXPECT_EQ(mutate::failureOn(c.input, c.read), "") << c.name;
  }
}

// Checks the harness itself, since the tests above would pass just as well if it never noticed a
// fault.
TEST(OutsideBytes, FaultsAreFound) {
  const auto end = [](void (*fault)()) {
    const auto text = mutate::failure({Bytes(64, 'a')}, [=](const Bytes& b) {
      // The sample has 64 bytes, so the fault strikes only if the harness also tries inputs that
      // have grown by at least 7.
      if (b.size() > 70) fault();
    });
    // Leaves out the part that names the input: "Aborted at input 12\nlast words\n" becomes
    // "Aborted\nlast words\n". Without a line break, min turns npos into the size and nothing is
    // appended.
    return text.substr(0, text.find(" at input")) + text.substr(std::min(text.find('\n'), text.size()));
  };
  // abort does not flush the output, so the words would be lost without fflush.
  EXPECT_EQ(end([] { std::puts("last words"), std::fflush(stdout), std::abort(); }), "Aborted\nlast words\n");
  // Twice the cap is asked for at once, and the bytes are filled with zeros, so the memory is
  // really used.
  EXPECT_EQ(end([] { static const Bytes kept(2 * mutate::memoryCap); }), "took too much memory\n");
}

}  // namespace
}  // namespace dance
