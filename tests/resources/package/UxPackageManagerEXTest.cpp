/*
 * Builds small packages in memory or on disk and checks how they are read: encrypted entries into
 * a table in memory, plain ones unpacked into a folder. Unpacking calls hand on a cursor, so each
 * starts where the one before ended. Damaged data raises an exception, while a file that can't be
 * read or written gives an empty or false result.
 */
#include "resources/package/UxPackageManagerEX.h"

#include "engine/core/io/ByteReader.h"
#include "engine/device/Deployment.h"
#include "foundation/io/codecs/AESManager.h"
#include "support/EngineTest.h"

namespace game {
namespace {

using engine::AsText;
using engine::ToBytes;
using Packages = UxPackageManagerEX;

// Numbers as they are, texts behind their length.
Bytes Layout(std::initializer_list<std::variant<int, std::string_view>> items) {
    // A text "ab" takes six bytes, four for its length and two for itself.
    engine::ByteWriter writer;
    for (const auto& item : items) {
        const auto* text = std::get_if<std::string_view>(&item);
        writer.Write<int32_t>(text ? int(text->size()) : std::get<int>(item));
        if (text) writer.WriteBytes(engine::AsBytes(*text));
    }
    return writer.Take();
}

class PackageTest : public support::EngineTest {
protected:
    // Encrypts with the key in force at the time of the call.
    static std::string Sealed(std::string_view text) {
        return std::string(AsText(AESManager::Encrypt(Packages::KEY(), engine::AsBytes(text))));
    }

    Packages packages;
    const std::filesystem::path out = dataFolder / "out";
};

TEST_F(PackageTest, ReadsTheDefaultPackageOnlyWithItsKey) {
    ASSERT_TRUE(packages.LoadLuaDataFromResource("Assets/Resources/Package"));
    EXPECT_EQ(packages.GetLuaDataByName("UI/Main"), ToBytes("Welcome to the city.\n"));
    EXPECT_FALSE(packages.GetLuaDataByName("UI/Other"));
    EXPECT_FALSE(packages.LoadLuaData(dataFolder / "missing"));

    // A missing file merely gives false above, but a key that doesn't fit throws.
    engine::Deployment::Set("package.key", "another phrase");
    EXPECT_THROW(packages.LoadLuaDataFromSA((support::ContentFolder() / "Package.bytes").string()), CipherError);
}

TEST_F(PackageTest, ALaterEntryWinsAndThoseBeforeADamagedOneStay) {
    packages.LoadLua(Layout({1, "ui.main", Sealed("first")}));
    // "no whole block" has 14 bytes, which can't be AES blocks of 16. The entry before it has
    // already replaced "first" by then and stays.
    EXPECT_THROW(packages.LoadLua(Layout({2, "ui.main", Sealed("second"), "bad", "no whole block"})), CipherError);
    EXPECT_EQ(packages.luaData(), (Packages::Entries{{"ui.main", ToBytes("second")}}));

    const auto whole = Packages::GetPBData(dataFolder.Write("pb", Sealed("plain")).string(), false);
    EXPECT_EQ(std::get<Bytes>(whole.value().data), ToBytes("plain"));
}

TEST_F(PackageTest, CountsAndLengthsThatLieAreErrors) {
    // In turn: no count, more entries than data, a negative count, a negative name length, and a
    // content length of 33 with nothing behind it.
    for (const Bytes& lie : {Layout({}), Layout({INT32_MAX}), Layout({-1}), Layout({1, -4, 0}), Layout({1, "a", 33})}) {
        EXPECT_THROW(packages.LoadLua(lie), engine::DataError);
    }
    dataFolder.Write("out/old", "kept");
    // Unpacking normally clears the folder of old files, so the lengths have to be checked before
    // that happens.
    EXPECT_THROW(Packages::LoadSoundByteData(Layout({1, "n", 0, 1, "a", 9}), 0, out), engine::DataError);
    EXPECT_THROW(Packages::LoadByteData(Layout({"n", "x"}), -1, out / "old", out), engine::DataError);
    EXPECT_EQ(dataFolder.Read("out/old"), "kept");
}

TEST_F(PackageTest, UnpacksEntryAfterEntry) {
    dataFolder.Write("out/old", "goes");
    const Bytes package = Layout({1, "n", 0, 2, "a", "A", "sub/b", "B", 0, 1, "n", "C", "n", ""});
    Packages::Unpacked at = Packages::LoadSoundByteData(package, 0, out);
    // The flag 0 stands for an entry that isn't there and writes nothing, while 1 is followed by a
    // name and its content. The cursor moves from 41 to 45, then 59, and ends at 68 after the
    // empty text.
    for (const char* name : {"absent", "c"}) {
        ASSERT_TRUE(at.success);
        at = Packages::LoadUncertainByteData(package, at.cursor, out / name, out);
    }
    at = Packages::LoadStringData(package, at.cursor, out / "empty", out);
    EXPECT_TRUE(at.success);
    EXPECT_EQ(at.cursor, std::ssize(package));
    EXPECT_EQ(dataFolder.Read("out/a") + dataFolder.Read("out/sub/b") + dataFolder.Read("out/c"), "ABC");
    EXPECT_TRUE(exists(out / "empty") && !exists(out / "old") && !exists(out / "absent"));
}

TEST_F(PackageTest, AFileThatCannotBeWrittenIsAFailure) {
    // The entry that would leave the folder is refused, yet the one after it is still written.
    EXPECT_FALSE(Packages::LoadSoundByteData(Layout({1, "n", 0, 2, "../evil", "x", "a", "A"}), 0, out).success);
    EXPECT_FALSE(exists(dataFolder / "evil"));
    EXPECT_EQ(dataFolder.Read("out/a"), "A");

    // "a" is a file, so nothing can be created below it. This failure takes the whole folder with
    // it, unlike the one above.
    EXPECT_FALSE(Packages::LoadByteData(Layout({"n", "x"}), 0, out / "a/below a file", out).success);
    EXPECT_FALSE(exists(out));
}

}  // namespace
}  // namespace game
