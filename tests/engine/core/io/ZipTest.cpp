#include "engine/core/io/Zip.h"

#include <gmock/gmock.h>

#include <cstring>

namespace engine {
namespace {

using testing::ElementsAre;

const std::string longText(3'000'000, 'z');

Bytes Archive(int level, const std::string& password = {}, std::string_view text = longText) {
    ZipWriter writer(level, password);
    writer.Add("dir/größe.txt", AsBytes(text), std::chrono::sys_days(std::chrono::year(2021) / 6 / 15));
    writer.Add("empty", {});
    return writer.Finish();
}

TEST(Zip, ReadsWhatItWroteAtEachLevelAndWithAPassword) {
    for (const auto& [level, password] : {std::pair(0, ""), {1, ""}, {9, ""}, {0, "open"}, {6, "open"}}) {
        const Bytes archive = Archive(level, password);
        EXPECT_EQ(archive.size() > longText.size(), level == 0);

        const ZipReader reader(archive, password);
        EXPECT_THAT(reader.Names(), ElementsAre("dir/größe.txt", "empty"));
        EXPECT_TRUE(AsText(reader.Read(*reader.Find("dir/größe.txt"))) == longText);
        EXPECT_TRUE(reader.Read(1).empty());
        EXPECT_FALSE(reader.Find("größe.txt"));
    }
    EXPECT_TRUE(ZipReader(ZipWriter().Finish()).Names().empty());
}

TEST(Zip, StampsItsEntries) {
    uint16_t date = 0;
    std::memcpy(&date, Archive(6, "open", "a").data() + 12, sizeof date);
    EXPECT_EQ(1980 + (date >> 9), 2021);
    EXPECT_EQ(date >> 5 & 15, 6);
}

TEST(Zip, RefusesAWrongPasswordATwinAndWhatIsAboveTheLimit) {
    EXPECT_THROW(ZipReader(Archive(6, "open"), "shut").Read(0), ZipError);
    EXPECT_THROW(ZipReader(Archive(6, "open")).Read(0), ZipError);
    EXPECT_THROW(ZipReader(Archive(6)).Read(0, 1000), ZipError);

    ZipWriter writer;
    writer.Add("twin", {});
    writer.Add("twin", {});
    EXPECT_THROW(writer.Finish(), ZipError);
}

TEST(Zip, DoesNotBelieveAnEntrysSize) {
    for (const uint32_t claimed : {0u, 10u, 500'000'000u, 0xFFFF'FFFEu}) {
        Bytes archive = Archive(6);
        std::memcpy(archive.data() + AsText(archive).find("PK\1\2") + 24, &claimed, sizeof claimed);
        EXPECT_THROW(ZipReader(archive).Read(0), ZipError) << claimed;
    }
}

TEST(Zip, DamageAnywhereNeverGivesOtherContent) {
    const Bytes sound = Archive(0, "", "the content");
    for (size_t place = 0; place < sound.size(); ++place) {
        EXPECT_THROW(ZipReader(Bytes(sound.begin(), sound.begin() + place)), ZipError) << place;
        Bytes archive = sound;
        archive[place] ^= std::byte(0x55);
        try {
            EXPECT_EQ(AsText(ZipReader(archive).Read(0)), "the content") << place;
        } catch (const ZipError&) {
        }
    }
}

}  // namespace
}  // namespace engine
