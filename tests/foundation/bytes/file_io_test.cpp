/*
 * Exercises whole-file reading and writing, open files and merged packs on real files in a
 * temporary folder. The tests prepare files with write, act through the shared FileIO or through
 * scripts, and look at the outcome with read. Many failures come back as false, null or an empty
 * value, and the tests pin down which. A pack holds several files and is taken apart into the
 * folder where it lies.
 */
#include "foundation/bytes/file_io.h"

#include <thread>

#include "device.h"
#include "foundation/bytes/host_dispose_file.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

class Files : public testing::Test {
 protected:
  void write(const std::string& name, std::string_view text) {
    ASSERT_TRUE(io.WriteToFile(folder / name, {text.begin(), text.end()}));
  }
  // A file that can't be read because it is open elsewhere gives null, a missing one an empty
  // text.
  std::string read(const std::string& name) { return io.ReadAllText(folder / name).value_or("null"); }
  FileIO& io = *FileIO::get_Instance();
  const TempFolder folder;
};

TEST_F(Files, WritesAndReadsWhole) {
  write("a", "one");
  // Empty content is refused before a file appears, so the empty file below has to come from Open.
  EXPECT_FALSE(io.WriteToFile(folder / "b", {}));
  EXPECT_FALSE(std::filesystem::exists(folder / "b"));
  EXPECT_FALSE(io.WriteToFile(folder / "a", {1}, int(FileMode::CreateNew)));
  EXPECT_TRUE(io.WriteToFile(folder / "a", {'!'}, int(FileMode::Append)));
  EXPECT_EQ(read("a"), "one!");
  io.Open(folder / "empty", int(FileMode::Create))->Close();
  EXPECT_EQ(io.ReadFromFile(folder / "empty"), Bytes());
  EXPECT_FALSE(io.ReadFromFile(folder / "none"));
  EXPECT_FALSE(io.ReadAllLines(folder / "none"));
  EXPECT_EQ(read("none"), "");
  EXPECT_TRUE(io.CheckOrCreateDirectory(folder / "x/y/z"));
  EXPECT_TRUE(std::filesystem::is_directory(folder / "x/y/z"));
  EXPECT_FALSE(io.CheckOrCreateDirectory(""));
}

TEST_F(Files, AreStoredBeforeABatteryCanDie) {
  write("photo", "new");
  // The storing may finish after the write has returned, so it is awaited for up to 1000 * 10 ms =
  // 10 seconds.
  for (int i = 0; i < 1000 && !device::hasStored(folder / "photo"); ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_TRUE(device::hasStored(folder / "photo"));
}

TEST_F(Files, ReadsTexts) {
  // The literal is split because \xBF followed directly by a would be read as one longer hex
  // escape. The mark at the start is dropped, and \r\n, \r and \n each end one line.
  write("lines", "\xEF\xBB\xBF" "a\r\nb\rc\n\nd");
  EXPECT_EQ(io.ReadAllLines(folder / "lines"), (std::vector<std::string>{"a", "b", "c", "", "d"}));
  write("wide", std::string_view("\xFF\xFE\x2D\x4E", 4));
  EXPECT_EQ(read("wide"), "中");
  write("base64", "+/v8+/v8");
  EXPECT_EQ(read("base64"), "+/v8+/v8") << "which is no mark of an encoding here";
}

TEST_F(Files, RenamingAndCopyingReplace) {
  write("a", "a");
  write("b", "b");
  // Copying or renaming a file onto itself, even under another spelling, must not empty or delete
  // it, and a missing source must not cost the target.
  io.CopyFile(folder / "a", folder / "a");
  io.RenameFile(folder / "a", folder / "./a");
  io.RenameFile(folder / "none", folder / "a");
  EXPECT_EQ(read("a"), "a");
  io.CopyFile(folder / "a", folder / "b");
  EXPECT_EQ(read("b"), "a");
  write("b", "b");
  io.RenameFile(folder / "b", folder / "a");
  EXPECT_EQ(read("a"), "b");
  EXPECT_FALSE(std::filesystem::exists(folder / "b"));
}

TEST_F(Files, AnOpenFileIsNotShared) {
  setGlobal("io", Any(FileIO::get_Instance()));
  setGlobal("path", folder / "a");
  EXPECT_EQ(lua("f = io:Open(path, 2) f:Write('hello') f.Position = 1 return f:Read(3), f:Read(100), f.Length"), "ell o 5");
  EXPECT_FALSE(io.ReadFromFile(folder / "a"));
  EXPECT_EQ(io.ReadAllText(folder / "a"), std::nullopt);
  EXPECT_FALSE(io.WriteToFile(folder / "a", {1}));
  EXPECT_EQ(lua("return (pcall(io.Open, io, path, 3))"), "false");
  lua("io:Close(f)");
  EXPECT_EQ(read("a"), "hello");
  EXPECT_EQ(lua("local a, b = io:Open(path, 3, 1, 1), io:Open(path, 3, 1, 1) local all = b:Read(9) a:Close() b:Close() return "
                "all, io:Open('', 3)"),
            "hello nil");
  lua("local texts = Host.TextWriter(io:Open(path, 2)) texts:Write('line') io:Close(texts, path)");
  EXPECT_EQ(read("a"), "line");
}

// ---- merged packs

TEST_F(Files, MergedPacksComeApart) {
  write("a", "first");
  write("b", "second");
  io.Open(folder / "c", int(FileMode::Create))->Close();
  io.CheckOrCreateDirectory(folder / "out");
  HostDisposeFile::CreatZipFile({folder / "a", folder / "b", folder / "c"}, folder / "out/pack");
  EXPECT_TRUE(HostDisposeFile::UnZipFile(folder / "out/pack"));
  EXPECT_EQ(read("out/a") + read("out/b") + read("out/c"), "firstsecond");
  EXPECT_TRUE(std::filesystem::exists(folder / "out/c"));

  Bytes damaged = *io.ReadFromFile(folder / "out/pack");
  // The last byte belongs to the content of b, since c is empty. By then a has been unpacked, so a
  // failed unpacking can leave some files replaced.
  damaged.back() ^= 1;
  io.WriteToFile(folder / "out/pack", damaged);
  write("out/a", "old");
  write("out/b", "old");
  EXPECT_FALSE(HostDisposeFile::UnZipFile(folder / "out/pack"));
  EXPECT_EQ(read("out/a") + read("out/b"), "firstold") << "damaged content replaces nothing";
  EXPECT_FALSE(HostDisposeFile::UnZipFile(folder / "none"));
}

TEST_F(Files, MergedPacksStayInTheirFolder) {
  write("xxa", "evil");
  HostDisposeFile::CreatZipFile({folder / "xxa"}, folder / "pack");
  Bytes pack = *io.ReadFromFile(folder / "pack");
  const std::string_view name = "xxa", outside = "../";
  // Both names have three bytes, so the pack keeps its layout and only the name now leads out of
  // the folder.
  std::ranges::copy(outside, std::ranges::search(pack, name).begin());
  io.WriteToFile(folder / "pack", pack);
  EXPECT_FALSE(HostDisposeFile::UnZipFile(folder / "pack"));

  io.WriteToFile(folder / "large", Bytes(HostDisposeFile::most + 1));
  HostDisposeFile::CreatZipFile({folder / "large"}, folder / "none");
  EXPECT_FALSE(std::filesystem::exists(folder / "none"));
}

}  // namespace
}  // namespace dance
