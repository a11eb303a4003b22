/*
 * Assembles small binary patches from readable values and checks what PatchFile makes of them. The
 * helpers pack the blocks and put the header before them, the fixture writes the patch beside an
 * old file, and Apply hands back PatchFile's result: 0 for a written file, 1 for a refused patch.
 * The tests take a good patch, a list of malformed ones, and the good one with a bit changed in
 * each byte in turn.
 */
#include "engine/core/io/ByteReader.h"
#include "platform/android/NativeCenter.h"
#include "support/Folders.h"

#include <bzlib.h>
#include <gtest/gtest.h>

namespace game {
namespace {

using namespace std::string_literals;

std::string Packed(std::string plain) {
    // bzip2 can make short input longer, hence the spare room. The size goes in as the capacity
    // and comes back as the bytes used.
    std::string packed(plain.size() + 1000, 0);
    auto size = static_cast<unsigned>(packed.size());
    EXPECT_EQ(BZ2_bzBuffToBuffCompress(packed.data(), &size, plain.data(), plain.size(), 1, 0, 0), BZ_OK);
    return packed.substr(0, size);
}

std::string Numbers(const std::vector<int64_t>& numbers) {
    engine::ByteWriter writer;
    // Numbers are stored as a magnitude with a sign bit, not in two's complement: -11 becomes 11
    // with the top bit set.
    for (const int64_t number : numbers) writer.Write<int64_t>(number < 0 ? -number | INT64_MIN : number);
    return std::string(engine::AsText(writer.Written()));
}

std::string Patch(int64_t size, const std::vector<int64_t>& steps, std::string differences, std::string added) {
    const std::string first = Packed(Numbers(steps)), second = Packed(std::move(differences));
    return "BSDIFF40" + Numbers({std::ssize(first), std::ssize(second), size}) + first + second +
           Packed(std::move(added));
}

class PatchFileTest : public testing::Test {
protected:
    int Apply(const std::string& patch, const char* output = "new/file") {
        return NativeCenter::PatchFile(old, folder.Write("patch", patch), folder / output);
    }

    support::TemporaryFolder folder;
    const std::string old = folder.Write("old", "hello world");

    // Skips to "world", adds " of ", goes back and makes "jelly" of "hello".
    const std::string good = Patch(14, {0, 0, 6, 5, 4, -11, 5, 0, 999}, "\0\0\0\0\0\2\0\0\0\n"s, " of ");
};

TEST_F(PatchFileTest, WritesThePatchedFileAlsoInPlace) {
    EXPECT_EQ(Apply(good), 0);
    EXPECT_EQ(folder.Read("new/file"), "world of jelly");

    // A refused patch must leave the old file whole even when that is also the output.
    EXPECT_EQ(Apply("damaged", "old"), 1);
    EXPECT_EQ(folder.Read("old"), "hello world");
    EXPECT_EQ(Apply(good, "old"), 0);
    EXPECT_EQ(folder.Read("old"), "world of jelly");
}

TEST_F(PatchFileTest, RefusesWhatLeavesEitherFileAndLeavesNoOutput) {
    const std::string zeros(12, 0);
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"other magic", "BSDIFF41" + good.substr(8)},
        {"negative block", "BSDIFF40" + Numbers({-1, 0, 0})},
        {"negative result", Patch(-1, {}, "", "")},
        {"huge result", Patch(INT32_MAX, {0, INT32_MAX, 0}, "", "x")},
        {"negative step", Patch(1, {-1, 2, 0}, "", "xx")},
        {"overflowing step", Patch(1, {1, INT64_MAX, 0}, zeros, "")},
        {"behind the old file", Patch(12, {12, 0, 0}, zeros, "")},
        {"before the old file", Patch(1, {0, 0, -1, 1, 0, 0}, "\0"s, "")},
        {"far away", Patch(2, {1, 0, INT64_MAX, 1, 0, 0}, "\0\0"s, "")},
        {"endless steps", Patch(1, {0, 0, 0, 0, 0, 0, 0, 1, 0}, "", "x")},
        {"too few steps", Patch(2, {0, 1, 0}, "", "xx")},
        {"steps left over", Patch(1, {0, 1, 0, 0, 1, 0}, "", "x")},
        {"cut", good.substr(0, good.size() - 1)},
    };
    for (const auto& [what, patch] : cases) {
        // A file from an earlier run has to go as well, or it could pass for the result.
        const auto stale = folder.Write("new/file", "stale");
        EXPECT_EQ(Apply(patch), 1) << what;
        EXPECT_FALSE(std::filesystem::exists(stale)) << what;
    }
}

TEST_F(PatchFileTest, NoDamagedByteGivesAWrongFile) {
    engine::Log::toConsole = false;
    for (size_t at = 0; at < good.size(); ++at) {
        std::string patch = good;
        patch[at] ^= 4;
        const bool applied = Apply(patch) == 0;
        // A changed bit may be accepted if the result is still right. Otherwise the output of an
        // earlier round must be gone too, so that reading yields an empty text.
        EXPECT_EQ(folder.Read("new/file"), applied ? "world of jelly" : "") << at;
    }
}

}  // namespace
}  // namespace game
