#include "engine/assets/Asset.h"
#include "engine/core/io/ByteReader.h"
#include "engine/core/io/Zip.h"
#include "engine/device/Deployment.h"
#include "engine/time/Clock.h"
#include "foundation/io/FileManager.h"
#include "foundation/io/FileUtils.h"
#include "foundation/io/PathUtil.h"
#include "foundation/io/Stream.h"
#include "foundation/io/codecs/AESManager.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using namespace std::string_literals;
using namespace testing;
using engine::AsBytes;
using engine::AsText;
using engine::Bytes;

class Files : public support::EngineTest {
protected:
    std::vector<std::string> Relative(FileManager::Paths paths) const {
        for (std::string& path : paths) path = std::filesystem::relative(path, folder.Path());
        return paths;
    }

    support::TemporaryFolder folder;
};
using FilesThreads = Files;

TEST(PathUtil, CutsAsItsCallersExpect) {
    const std::tuple<std::string (*)(std::string_view), const char*, const char*> cases[] = {
        {PathUtil::RemoveResourcePath, R"(Resources\x\Resources\ui\a.png)", "ui/a.png"},
        {PathUtil::RemoveResourcePath, "resources/a", "Resources"},
        {PathUtil::RemoveResourcePath, "x/Resources", ""},
        {PathUtil::RemoveResourcePath, "", ""},
        {PathUtil::RemoveWorkAssetsPath, R"(a\b)", R"(a\b)"},
        {PathUtil::GetAppdataPath, R"(appdata\x\appdata\y)", "appdata/y"},
        {PathUtil::GetAssetPath, R"(c:\Assets\x\Assets\y)", "Assets/x/Assets/y"},
        {PathUtil::GetFolderName, R"(a/b\c)", "c"},
        {PathUtil::GetFilesParentFolder, "a/b/c.txt", "a/b"},
        {PathUtil::GetFilesParentFolder, "c.txt", ""},
        {PathUtil::GetFolderParentFolder, "/a/b/", "/a"},
        {PathUtil::GetFolderParentFolder, "/a/b", "/a"},
        {PathUtil::GetFileNameWithoutExtension, "a.b/c.tar.gz", "c.tar"},
        {PathUtil::GetFileExtension, "a/c.PNG", ".png"},
        {PathUtil::GetFileExtension, "a.b/c", ""},
        {PathUtil::RemoveFileExtension, "a.b/c", "a"},
    };
    for (const auto& [cut, path, expected] : cases) EXPECT_EQ(cut(path), expected) << path;
}

TEST_F(Files, TellsAnEmptyPathFromAMissingFileAndFromAFailure) {
    EXPECT_FALSE(FileManager::ReadAllBytes(""));
    EXPECT_THAT(*FileManager::ReadAllBytes(folder / "no"), FieldsAre(false, "", VariantWith<std::monostate>(_)));
    EXPECT_THAT(*FileManager::ReadAllText(folder / "no"), FieldsAre(false, "", VariantWith<std::string>("")));
    EXPECT_THAT(FileManager::WriteAllBytes(folder / "sub/a", AsBytes("x")), FieldsAre(false, HasSubstr("sub/a"), _));
    EXPECT_TRUE(FileManager::WriteAllText(folder / "sub/a", "old")->state);

    EXPECT_FALSE(FileManager::WriteAllBytes(folder / "sub/a", std::nullopt).state);
    EXPECT_FALSE(FileManager::WriteAllBytes(folder / "sub/a", AsBytes("xyz"), 1, 3).state);
    EXPECT_THAT(*FileManager::CopyFile(folder / "no", folder / "sub/a"), FieldsAre(false, "", _));
    EXPECT_EQ(folder.Read("sub/a"), "old");
    EXPECT_TRUE(FileManager::WriteAllBytes(folder / "sub/a", AsBytes("xyz"), 1, 2).state);
    EXPECT_EQ(folder.Read("sub/a"), "yz");

    EXPECT_EQ(FileUtils::GetFileLength(folder / "no"), -1);
    EXPECT_EQ(FileUtils::GetFileSize(folder / "no"), 0);
    EXPECT_EQ(FileUtils::GetFileSize(folder / "sub/a"), 2);
    EXPECT_ANY_THROW(FileManager::GetLength(folder / "no"));
    EXPECT_ANY_THROW(FileUtils::PathIsDirectory(folder / "no"));
}

TEST_F(Files, ReadsTextByItsMarkAndLinesByAnyEnd) {
    using enum TextEncoding;
    for (const TextEncoding encoding : {Utf8, Utf16BigEndian, Utf32, Utf32BigEndian, Utf16}) {
        FileManager::WriteAllText(folder / "text", "é😀", encoding);
        EXPECT_THAT(FileManager::ReadAllText(folder / "text")->data, VariantWith<std::string>("é😀"));
    }
    EXPECT_EQ(folder.Read("text"), "\xFF\xFE\xE9\0\x3D\xD8\0\xDE"s);

    FileManager::AppendAllText(folder / "lines", "a\r\nb\r");
    FileManager::AppendAllText(folder / "lines", "c\n\nd\n");
    EXPECT_THAT(*FileManager::ReadAllLines(folder / "lines"), ElementsAre("a", "b", "c", "", "d"));

    using namespace std::chrono;
    engine::Clock::SetZone(2h);
    last_write_time(folder / "lines", file_clock::from_sys(sys_days(2026y / 1 / 4) + 23h + 30min + 0s));
    EXPECT_EQ(FileManager::GetFileLastWriteTime(folder / "lines"), "Monday, 05 January 2026  01:30:00");
}

TEST_F(Files, CopyingAndMovingNeverLoseAFile) {
    const auto a = folder.Write("from/a", "A");
    folder.Write("from/deep/b", "B");
    EXPECT_TRUE(FileManager::CopyFile(a, a)->state);
    FileManager::FileRename(a, a);
    EXPECT_FALSE(FileManager::FileMove(a, folder / "from/deep/b").state);
    EXPECT_TRUE(FileManager::CopyDirectory(folder / "from/", folder / "from/copy")->state);
    EXPECT_TRUE(FileManager::FileMove(a, folder / "new/c").state);

    EXPECT_THAT(Relative(FileManager::GetAllFilesInFolder(folder.Path())),
                UnorderedElementsAre("from/deep/b", "from/copy/a", "from/copy/deep/b", "new/c"));
    EXPECT_EQ(folder.Read("new/c") + folder.Read("from/deep/b") + folder.Read("from/copy/deep/b"), "ABB");
}

TEST_F(Files, ACopyFollowsLinksOrFails) {
    folder.Write("elsewhere/b", "B");
    folder.Write("from/a", "A");
    std::filesystem::create_symlink("../elsewhere", folder / "from/linked");
    EXPECT_TRUE(FileManager::CopyDirectory(folder / "from", folder / "to")->state);
    EXPECT_EQ(folder.Read("to/linked/b"), "B");

    for (const char* target : {"../from", "nowhere"}) {
        std::filesystem::create_symlink(target, folder / "elsewhere/bad");
        EXPECT_FALSE(FileManager::CopyDirectory(folder / "from", folder / "to")->state) << target;
        std::filesystem::remove(folder / "elsewhere/bad");
    }
}

TEST_F(Files, ListsByDepthAndPattern) {
    for (const char* name : {"a.txt", "[é].txt", "d/ab.txt.txt", "d/e/b.png"}) folder.Write(name, "");
    const auto matching = [&](const char* pattern) {
        return Relative(FileManager::GetSpecifyFilesInFolder(folder.Path(), pattern));
    };
    EXPECT_THAT(matching("a*.txt"), UnorderedElementsAre("a.txt", "d/ab.txt.txt"));
    EXPECT_THAT(matching("?.???*"), UnorderedElementsAre("a.txt", "d/e/b.png"));
    EXPECT_THAT(matching("[?]*"), ElementsAre("[é].txt"));
    EXPECT_THAT(Relative(FileManager::GetAllDirsInFolder(folder.Path())), UnorderedElementsAre("d", "d/e"));
    EXPECT_THAT(Relative(FileManager::GetDirectoryChildren(folder / "d")), UnorderedElementsAre("d/e", "d/ab.txt.txt"));
    EXPECT_ANY_THROW(FileManager::GetFilesInFolder(folder / "no"));
}

TEST_F(Files, ClearDirectoryReportsAFailedDeletion) {
    folder.Write("d/e/a", "");
    EXPECT_TRUE(FileManager::ClearDirectory(folder / "d"));
    EXPECT_TRUE(is_empty(folder / "d"));

    // Nobody may remove a folder under the name ".", whatever his rights.
    const support::LogCapture log;
    EXPECT_FALSE(FileManager::ClearDirectory(folder / "d/."));
    EXPECT_THAT(log.Lines(), ElementsAre(StartsWith("SafeClearDir failed! path = ")));
}

TEST_F(Files, ReadsLengthPrefixedBuffersWithinTheirBounds) {
    Bytes buffer;
    MemoryWriter writer(buffer);
    FileUtils::WriteString(&writer, "é€");
    FileUtils::WriteInt(&writer, -2);
    EXPECT_EQ(AsText(buffer), "\5\0\0\0é€\xFE\xFF\xFF\xFF"s);

    int cursor = 0;
    EXPECT_EQ(FileUtils::GetBufferInt(std::nullopt, cursor), 0);
    EXPECT_EQ(FileUtils::GetBufferString(buffer, cursor), "é€");
    EXPECT_EQ(FileUtils::GetBufferInt(buffer, cursor), -2);
    for (int bad : {9, 10, 4, -1, INT_MAX}) EXPECT_THROW(FileUtils::GetBufferString(buffer, bad), engine::DataError);
}

TEST_F(FilesThreads, DeciphersFromTheDeviceFromThePackageAndFromAnAsset) {
    const Bytes enciphered = AESManager::Encrypt("phrase", AsBytes("plain"));
    const std::string address = "file://" + folder.Write("packaged", AsText(enciphered)).string();
    EXPECT_EQ(FileUtils::GetSaAesString("phrase", address), "plain");
    EXPECT_FALSE(FileUtils::GetSaAesString("phrase", address + "-missing"));

    std::jthread([&] { FileUtils::CopyFromSaToPD(address, folder / "stored"); }).join();
    Step();
    EXPECT_EQ(FileUtils::GetPdAesString("phrase", folder / "stored"), "plain");
    EXPECT_FALSE(FileUtils::GetPdAesBytes("", folder / "stored"));
    EXPECT_THROW(FileUtils::GetPdAesBytes("wrong", folder / "stored"), CipherError);

    engine::TextAsset asset;
    EXPECT_FALSE(FileUtils::GetAesStringByTextAsset(&asset));
    asset.bytes = enciphered;
    engine::Deployment::Set(FileUtils::packageKeySetting, "phrase");
    EXPECT_EQ(FileUtils::GetAesStringByTextAsset(&asset), "plain");
}

TEST_F(Files, ZipsAFolderByRelativeNamesWithoutTheArchiveItself) {
    folder.Write("in/a", "A");
    folder.Write("in/in/b", "B");
    create_directory(folder / "in/empty");
    const auto zip = folder.Write("in/all.zip", "an older one");
    ASSERT_TRUE(FileUtils::CompressZip(folder / "in/", zip, 9, "open"));
    EXPECT_THAT(engine::ZipReader(engine::ToBytes(folder.Read("in/all.zip"))).Names(),
                UnorderedElementsAre("a", "in/b"));

    const support::LogCapture log;
    EXPECT_FALSE(FileUtils::DecompressZip(zip, folder / "IN/ALL.ZIP", "open"));
    EXPECT_FALSE(FileUtils::DecompressZip(zip, folder / "out", "shut"));
    EXPECT_THAT(log.Lines(), ElementsAre(EndsWith("file:" + zip.string())));
    EXPECT_TRUE(FileUtils::DecompressZip(zip, folder / "out", "open"));
    EXPECT_EQ(folder.Read("out/a") + folder.Read("out/in/b"), "AB");
}

TEST_F(Files, ExtractsNothingOutsideTheFolder) {
    engine::ZipWriter archive;
    for (const std::string& name : {"../out-beside/a"s, R"(x\..\..\b)"s, (folder / "c").string(), R"(d\e)"s}) {
        archive.Add(name, AsBytes("x"));
    }
    archive.Add("empty/", {});
    EXPECT_TRUE(FileUtils::DecompressZip(folder.Write("zip", AsText(archive.Finish())), folder / "out"));
    EXPECT_THAT(Relative(FileManager::GetAllFilesInFolder(folder.Path())), UnorderedElementsAre("zip", "out/d/e"));
    EXPECT_TRUE(is_directory(folder / "out/empty"));
}

TEST_F(FilesThreads, ChecksDigestsHereAndOnThePool) {
    const std::string lower = "900150983cd24fb0d6963f7d28e17f72";
    const std::string upper = "900150983CD24FB0D6963F7D28E17F72";
    const auto file = folder.Write("abc", "abc");
    EXPECT_EQ(FileUtils::GetStringMD5("a"), "0cc175b9c0f1b6a831c399e269772661");
    EXPECT_EQ(FileUtils::GetStringMD5(""), "");
    EXPECT_TRUE(FileUtils::CheckFileMD5Equal(file, upper));
    EXPECT_FALSE(FileUtils::CheckFileMD5Equal(folder / "no", lower));

    const std::tuple<std::filesystem::path, std::string, bool> cases[] = {
        {file, lower, true}, {file, upper, false}, {folder / "no", "", false}};
    for (const auto& [path, md5, expected] : cases) {
        std::optional<bool> answer;
        FileUtils::CheckFileMD5(path, md5, [&](bool equal) { answer = equal; });
        ASSERT_TRUE(StepUntil([&] { return answer.has_value(); }));
        EXPECT_EQ(answer, expected) << md5;
    }
}

}  // namespace
}  // namespace game
