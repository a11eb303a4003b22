// The packer of content, on sources as people write them.

#include "config/files/ConfigFormatter.h"
#include "engine/core/io/Files.h"
#include "support/Folders.h"
#include "support/Programs.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

class PackTest : public testing::Test {
protected:
    int Pack(std::vector<std::string> words) {
        words.insert(words.begin(), support::ContentFolder().parent_path() / "bin/pack");
        const support::Ended ended = support::RunProgram(std::move(words));
        output = ended.output;
        return ended.code;
    }

    support::TemporaryFolder folder;
    std::string output;
};

TEST_F(PackTest, RefusesTheTablesThatTheGameWouldRefuse) {
    struct Case {
        const char *table, *row, *generation, *fault;
    };
    for (const auto& [table, row, generation, fault] :
         {Case{"Station", "id=1 level=x", "tables3", "CourierStationMeta id 1: column level"},
          {"Station", "id=1 level=x", "tables1", "CourierStationMeta id 1: column level"},
          {"Scripted", "id=1 a=5", "tables3", "the game never loads Scripted"},
          {"Scripted", "id=1 a=5", "tables2", ""}}) {
        const support::TemporaryFolder tables;
        tables.Write(std::string(table) + ".table", row);
        EXPECT_EQ(Pack({"tables", generation, tables.Path(), folder / "packed"}), *fault ? 1 : 0);
        EXPECT_THAT(output, HasSubstr(fault));
    }
    EXPECT_EQ(Pack({"export-tables", "-metaFilePath", support::ContentFolder() / "Config/Common/Meta1.bytes",
                    "-newPath", folder / "exported"}),
              0);
    EXPECT_THAT(output, testing::Not(HasSubstr("error")));
}

TEST_F(PackTest, NamesALanguageAfterItsFolder) {
    folder.Write("German/a.txt", "k = Taste");
    for (const char* path : {"German/", "German/../German/."}) {
        ASSERT_EQ(Pack({"tables", "locale", folder / path, folder / "packed"}), 0) << output;
        const auto packed = game::ConfigFormatter::DeserializeLocale(*engine::ReadFile(folder / "packed"));
        EXPECT_EQ(packed.KeyList(), std::vector<std::string>{"German"}) << path;
    }
}

}  // namespace
