#include "net/protocol/ProtoStreams.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/wire_format_lite.h>
#include <gtest/gtest.h>

namespace game {
namespace {

using namespace std::string_literals;
using engine::AsBytes;
using engine::AsText;

TEST(ProtoStreams, NumbersAreThoseOfTheProtobufLibrary) {
    using Library = google::protobuf::internal::WireFormatLite;
    for (const int64_t wide :
         std::initializer_list<int64_t>{0, 1, -1, 127, 128, INT32_MIN, INT32_MAX, INT64_MIN, INT64_MAX}) {
        const auto narrow = static_cast<int32_t>(wide);
        std::string expected;
        {
            google::protobuf::io::StringOutputStream target(&expected);
            google::protobuf::io::CodedOutputStream output(&target);
            Library::WriteInt32(300, narrow, &output);
            Library::WriteUInt32NoTag(narrow, &output);
            Library::WriteSInt32NoTag(narrow, &output);
            Library::WriteInt64NoTag(wide, &output);
            Library::WriteSInt64NoTag(wide, &output);
            Library::WriteFloatNoTag(static_cast<float>(wide), &output);
            Library::WriteDoubleNoTag(static_cast<double>(wide), &output);
        }

        ProtoWriter writer;
        writer.WriteTag(300, WireType::Varint);
        writer.WriteInt32(narrow);
        writer.WriteUInt32(narrow);
        writer.WriteSInt32(narrow);
        writer.WriteInt64(wide);
        writer.WriteSInt64(wide);
        writer.WriteFloat(static_cast<float>(wide));
        writer.WriteDouble(static_cast<double>(wide));
        EXPECT_EQ(AsText(writer.Written()), expected);

        ProtoReader reader(AsBytes(expected));
        EXPECT_EQ(reader.ReadTag(), 2400u);
        EXPECT_EQ(reader.ReadInt32(), narrow);
        EXPECT_EQ(reader.ReadUInt32(), static_cast<uint32_t>(narrow));
        EXPECT_EQ(reader.ReadSInt32(), narrow);
        EXPECT_EQ(reader.ReadInt64(), wide);
        EXPECT_EQ(reader.ReadSInt64(), wide);
        EXPECT_EQ(reader.ReadFloat(), static_cast<float>(wide));
        EXPECT_EQ(reader.ReadDouble(), static_cast<double>(wide));
        EXPECT_EQ(reader.ReadTag(), 0u);
    }
}

TEST(ProtoStreams, ABlockHasFiveLengthBytesAndEndsItsReader) {
    ProtoWriter writer;
    writer.WriteBlock([&] { writer.WriteString(std::string(298, 'a')); });
    writer.WriteBool(true);
    EXPECT_EQ(AsText(writer.Written().first(5)), "\xAC\x82\x80\x80\0"s);

    ProtoReader reader(writer.Written());
    reader.ReadBlock([&] {
        EXPECT_EQ(reader.ReadString().size(), 298u);
        EXPECT_EQ(reader.ReadTag(), 0u);
    });
    EXPECT_TRUE(reader.ReadBool());

    const std::string emptyBlocks(65, '\0');  // the limit is for those within each other
    reader.Reset(AsBytes(emptyBlocks));
    for (size_t i = 0; i < emptyBlocks.size(); ++i) EXPECT_NO_THROW(reader.ReadBlock([] {}));
}

TEST(ProtoStreams, FieldsOfEveryKindAreSkippedAndDamageIsRefused) {
    const auto skipAll = [](const std::string& body) {
        ProtoReader reader(AsBytes(body));
        int fields = 0;
        for (; reader.ReadTag() != 0; ++fields) reader.SkipLastField();
        return fields;
    };
    const auto groups = [](int depth) { return std::string(depth, '\x0B') + std::string(depth, '\x0C'); };
    EXPECT_EQ(skipAll("\x08\x80\1"
                      "\x09"
                      "12345678"
                      "\x0A\2xy"
                      "\x0D"
                      "1234" +
                      groups(64)),
              5);

    std::string row;
    for (int i = 0; i < 65; ++i) row += groups(1);
    EXPECT_EQ(skipAll(row), 65);

    for (const std::string& damaged :
         {"\0"s, "\x08"s, "\x08\x80"s, "\x09xyz"s, "\x0A\5xy"s, "\x0A\xFF\xFF\xFF\xFF\x0F"s, "\x0B"s, "\x0C"s,
          "\x0B\x14"s, "\x0E"s, groups(65)}) {
        EXPECT_THROW(skipAll(damaged), engine::DataError) << testing::PrintToString(damaged);
    }
}

}  // namespace
}  // namespace game
