#include "foundation/helpers/CommonUtil.h"

#include "engine/core/io/ByteReader.h"
#include "engine/core/json/Json.h"
#include "foundation/helpers/CommonUtils.h"
#include "foundation/io/Stream.h"
#include "support/Folders.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using U = CommonUtil;

Ref<engine::Map> Json(std::string_view text) {
    return engine::ValueFromJson(engine::ParseJson(text)).As<Ref<engine::Map>>();
}

TEST(CommonUtil, PropertiesThatAreNoFitTextGiveTheDefault) {
    const auto table =
        Json(R"({"big": "40000", "boxed": 5, "share": "% 12.5 %", "sign": "%", "on": " TRUE ", "none": ""})");
    EXPECT_EQ(U::GetIntValue(*table, "big", 7), 40000);
    EXPECT_EQ(U::GetIntValue(*table, "boxed", 7), 7);
    EXPECT_EQ(U::GetIntValue(*table, "missing", 0, 10, 50), 10);
    EXPECT_EQ(U::GetShortValue(*table, "big"), -1);
    EXPECT_EQ(U::GetByteValue(*table, "big"), 0);
    EXPECT_EQ(U::GetPercentToFloatValue(*table, "share", 3), 0.125f);
    EXPECT_EQ(U::GetPercentToFloatValue(*table, "sign", 3), 3);
    EXPECT_TRUE(U::GetBoolValue(*table, "on", false));
    EXPECT_EQ(U::GetLongValue(*table, "on"), -1);
    EXPECT_EQ(U::GetDoubleValue(*table, "big"), 40000);
    EXPECT_EQ(U::GetFloatValue(*table, "none", 2.5f), 2.5f);
    EXPECT_EQ(U::GetStringValue(*table, "none"), "");
    EXPECT_EQ(U::GetStringValue(*table, "boxed"), std::nullopt);
}

TEST(CommonUtil, JsonMembersConvertOrThrow) {
    const auto json =
        Json(R"({"n": 5, "crc": 4000000000, "text": "12", "half": 2.5, "word": "true", "null": null, "list": [1]})");
    EXPECT_EQ(U::ReadValue(*json, "missing", 9), 9);
    EXPECT_EQ(U::ReadValue<int>(*json, "missing"), std::nullopt);
    EXPECT_EQ(U::ReadValue<uint32_t>(*json, "crc"), 4'000'000'000u);
    EXPECT_EQ(U::ReadValue(*json, "text", 0), 12);
    EXPECT_EQ(U::ReadValue(*json, "half", 0), 2);
    EXPECT_EQ(U::ReadValue<bool>(*json, "word"), true);
    EXPECT_EQ(U::ReadValue<std::string>(*json, "n"), "5");
    EXPECT_EQ(U::ReadValue<std::string>(*json, "null", "default"), "");
    EXPECT_THROW(U::ReadValue(*json, "crc", 0), std::overflow_error);
    EXPECT_THROW(U::ReadValue(*json, "null", 0), engine::ValueError);
    EXPECT_THROW(U::ReadValue<std::string>(*json, "list"), engine::ValueError);
    EXPECT_THROW(U::ReadValue<Ref<engine::List>>(*json, "n"), engine::ValueError);
}

TEST(CommonUtil, ListsAndVectors) {
    EXPECT_EQ(U::SplitStringToVector3("1|2|3", '|'), (Vector3{1, 2, 3}));
    EXPECT_EQ(U::SplitStringToVector3("1|x", '|'), Vector3());
    EXPECT_THROW(U::SplitStringToVector3("1|2|x", '|'), FormatError);
    EXPECT_THAT(U::ParseAttributeToList("a:b||c", '|', ':'), ElementsAre(ElementsAre("a", "b"), ElementsAre("c")));

    std::vector<std::vector<int>> rows{{9}};
    EXPECT_THROW(U::ParseAttributeToList("1:2||x", '|', ':', rows), FormatError);
    EXPECT_THAT(rows, ElementsAre(ElementsAre(9), ElementsAre(1, 2), IsEmpty()));

    EXPECT_EQ(U::SafeGetItem(std::vector{1, 2}, 2, 7), 7);
    EXPECT_THROW(U::SafeGetItem(std::vector{1, 2}, -1, 7), std::out_of_range);

    U::lineSeparator = ',';
    EXPECT_THAT(U::StrToIntOneArr("1,2"), ElementsAre(1, 2));
    U::lineSeparator = u'，';
    EXPECT_THAT(U::StrToStringOneArr("！，a\f，"), ElementsAre("！", "a\f", ""));
    EXPECT_THAT(U::SplitStringToIntArray("1§2", u'§'), ElementsAre(1, 2));
    U::lineSeparator = '|';
    EXPECT_THAT(U::StrToFloatOneArr("0.5|2"), ElementsAre(0.5f, 2));
    EXPECT_THAT(U::StrToIntTwoArr("1:2|3"), ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
    EXPECT_THAT(U::SplitStringToIntSet("4|4|5", '|'), ElementsAre(4, 5));
    EXPECT_THROW(U::SplitStringToByteArray("1|256", '|'), std::runtime_error);
    EXPECT_THAT(U::ConvertStrArr2FloatArr(std::vector<std::string>{"1.5", ""}, 9), ElementsAre(1.5f, 9));
}

TEST(CommonUtil, EachDictionaryFormHasItsRuleForARepeatedKey) {
    std::map<int, int> numbers{{8, 8}};
    U::ParseToDictionary("1:2|1:3", '|', ':', numbers);
    EXPECT_THAT(numbers, ElementsAre(Pair(1, 3)));

    ILDictionary<std::string, int> texts;
    EXPECT_THROW(U::ParseToDictionary("1:2|1:3|4:5", '|', ':', texts), std::invalid_argument);
    EXPECT_EQ(texts.Count(), 1);

    U::ParseToILDictionary("1:6|1:3|4:5", '|', ':', texts);
    EXPECT_EQ(texts["1"], 6);
    EXPECT_EQ(texts["4"], 5);
}

TEST(CommonUtil, VersionsAndSizes) {
    const support::LogCapture log;
    EXPECT_EQ(U::ParseApkVersionToNumber("1.100.0"), 20000);
    EXPECT_EQ(U::ParseApkVersionToNumber("x"), INT32_MAX);
    EXPECT_THROW(U::ParseApkVersionToNumber("1.x"), FormatError);
    EXPECT_EQ(U::GetAppVersionNumber("1.2.3"), 10203);
    EXPECT_EQ(U::GetAppVersionNumber("1.2.3.4"), 0);
    EXPECT_EQ(U::GetAppVersionNumber("1.x.3"), 0);
    EXPECT_EQ(log.Lines().size(), 1u);

    EXPECT_EQ(U::GetNumFromStringEnd("item_12", '_'), 12);
    EXPECT_EQ(U::GetNumFromStringEnd("abc_", '_'), 0);
    EXPECT_THROW(U::GetNumFromStringEnd("a_b_3", '_'), FormatError);

    EXPECT_EQ(U::GetVector2IntArrBySize("2|2|9"), (std::vector<Vector2Int>{{0, 0}, {1, 0}, {0, 1}, {1, 1}}));
    EXPECT_THROW(U::GetVector2IntSize("3"), std::out_of_range);
    EXPECT_THROW(U::GetVector2IntArrBySize("65536|65536"), std::overflow_error);
}

TEST(CommonUtil, AmountTexts) {
    const std::pair<int64_t, const char*> resources[] = {
        {999, "999"},        {1000, "1K"},          {1999, "1.9K"},        {-1500, "-1.5K"},
        {999'999, "999.9K"}, {12'345'678, "12.3M"}, {2'000'000'000, "2B"}, {INT64_MIN, "-9223372000.0B"}};
    for (const auto& [amount, text] : resources) EXPECT_EQ(U::GetResourceString(amount), text);
    const std::pair<int64_t, const char*> powers[] = {
        {-5000, "-5000"}, {1500, "1.50k"}, {999'999, "1000.00k"}, {2'345'678, "2.35m"}};
    for (const auto& [power, text] : powers) EXPECT_EQ(U::FormatFightCapacity(power), text);
    EXPECT_EQ(U::GetDiamondString(9), "9");
    EXPECT_EQ(U::GetDiamondString(-1'234'567), "-1,234,567");
    EXPECT_EQ(U::GetRomanNumber(4994), "MMMMCMXCIV");
    EXPECT_EQ(U::GetRomanNumber(-3), "");
}

TEST(CommonUtil, EditDistanceCountsUtf16Units) {
    EXPECT_EQ(U::Levenshtein_Distance("kitten", "sitting"), 3);
    EXPECT_EQ(U::Levenshtein_Distance("语😀", ""), 3);
    EXPECT_FLOAT_EQ(U::LevenshteinDistancePercent("ab语", "abd"), 2 / 3.0f);
}

TEST(CommonUtil, BigEndianStaysInsideItsBytes) {
    Bytes bytes(6);
    EXPECT_EQ(U::WriteShort2BEBytes(bytes, -2, U::WriteInt2BEBytes(bytes, 0x01020304, 0)), 6);
    EXPECT_THROW(U::WriteInt2BEBytes(bytes, 0, 3), std::out_of_range);
    EXPECT_THROW(U::ReadShortFromBEBytes(bytes, -1), std::out_of_range);
    EXPECT_EQ(engine::AsText(bytes), "\1\2\3\4\xFF\xFE");
    EXPECT_EQ(U::ReadShortFromBEBytes(bytes, 4), -2);

    MemoryReader stream(bytes);
    EXPECT_EQ(U::ReadIntFromBEBytes(stream, -1), 0x01020304);
    EXPECT_THROW(U::ReadIntFromBEBytes(stream, -1), engine::DataError);
}

TEST(CommonUtil, HashIsInPairs) {
    EXPECT_EQ(U::GetStringHash("abc"), "90-01-50-98-3C-D2-4F-B0-D6-96-3F-7D-28-E1-7F-72");
}

TEST(CommonUtil, Folders) {
    const support::TemporaryFolder folder;
    EXPECT_FALSE(U::IsExistsDirectory(folder / "a/b/file"));
    U::CheckDirectory(folder / "a/b/file");
    U::CheckDirectory("bare");
    EXPECT_TRUE(U::IsExistsDirectory(folder / "a/b/file"));
    folder.Write("a/b/file", "x");
    U::DeleteDir(folder / "a");
    EXPECT_THROW(U::DeleteDir(folder / "a"), std::filesystem::filesystem_error);
}

TEST(CommonUtils, ReplacesAndTakesAddressesApart) {
    EXPECT_EQ(CommonUtils::ReplaceStr("aaa-aa", "aa", "aaa"), "aaaa-aaa");
    EXPECT_THROW(CommonUtils::ReplaceStr("a", "", "b"), std::invalid_argument);

    const Uri uri = CommonUtils::GetSystemUri("https://example.org/a b?c=1");
    EXPECT_EQ(uri.AbsoluteUri, "https://example.org/a%20b?c=1");
    EXPECT_EQ(uri.Port, 443);
    EXPECT_THAT(CommonUtils::GetSystemUri("MailTo:a@b.org?subject=x y"),
                testing::FieldsAre("mailto:a@b.org?subject=x%20y", "mailto", "", -1, "a@b.org", "subject=x%20y"));
    EXPECT_EQ(CommonUtils::GetSystemUri("jar:file:///a.apk!/b").AbsolutePath, "file:///a.apk!/b");
    for (const char* bad : {"example.org/a", "a/b:c", "1x:y", "mailto:", "http:"}) {
        EXPECT_THROW(CommonUtils::GetSystemUri(bad), FormatError) << bad;
    }
}

}  // namespace
}  // namespace game
