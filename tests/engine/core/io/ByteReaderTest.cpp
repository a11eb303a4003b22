#include "engine/core/io/ByteReader.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

using namespace std::string_view_literals;

TEST(ByteReader, ReadsWhatTheWriterLaysOut) {
    ByteWriter writer;
    writer.Write<int16_t>(-2);
    writer.WriteBig<uint32_t>(0x01020304);
    writer.WriteBig<float>(1);
    writer.Write7Bit(300);
    writer.WriteText("hi");
    writer.WriteText("");
    EXPECT_EQ(AsText(writer.Written()), "\xFE\xFF\1\2\3\4\x3F\x80\0\0\xAC\2\2hi\0"sv);
    writer.Write7Bit(UINT64_MAX);

    ByteReader reader(writer.Written());
    EXPECT_EQ(reader.Read<int16_t>(), -2);
    EXPECT_EQ(reader.ReadBig<uint32_t>(), 0x01020304u);
    EXPECT_EQ(reader.ReadBig<float>(), 1);
    EXPECT_EQ(reader.Read7Bit(), 300u);
    EXPECT_EQ(reader.ReadText(), "hi");
    EXPECT_EQ(reader.ReadText(), "");
    EXPECT_EQ(reader.Read7Bit<uint64_t>(), UINT64_MAX);
    EXPECT_TRUE(reader.AtEnd());
}

TEST(ByteReader, RefusesWhatTheBytesCannotHold) {
    const std::pair<std::string_view, void (*)(ByteReader)> cases[] = {
        {"abc", [](ByteReader reader) { reader.Read<int32_t>(); }},
        {"\4abc", [](ByteReader reader) { reader.ReadText(); }},
        {"\x80", [](ByteReader reader) { reader.Read7Bit(); }},
        {"\xFF\xFF\xFF\xFF\x10", [](ByteReader reader) { reader.Read7Bit(); }},
        {"\x80\x80\x80\x80\x80\1", [](ByteReader reader) { reader.Read7Bit(); }},
        {"\xFF.", [](ByteReader reader) { reader.Skip(reader.Read<int8_t>()); }},
        {"abc", [](ByteReader reader) { reader.Seek(4); }},
        {"abc", [](ByteReader reader) { reader.CheckCount(2, 2); }},
        {"abc", [](ByteReader reader) { reader.CheckCount(-1); }},
    };
    for (const auto& [bytes, read] : cases) EXPECT_THROW(read(ByteReader(AsBytes(bytes))), DataError) << bytes;
}

}  // namespace
}  // namespace engine
