#include "foundation/io/LZ4Stream.h"

#include "foundation/io/CompressUtil.h"
#include "foundation/io/FileStream.h"
#include "support/Folders.h"

#include <gmock/gmock.h>

#include <random>

namespace game {
namespace {

using namespace std::string_literals;
using engine::AsBytes;
using engine::AsText;
using engine::Bytes;
using testing::StrEq;
using testing::ThrowsMessage;

std::string Rows(size_t length) {
    std::string text;
    for (int row = 0; text.size() < length; ++row) text += std::to_string(row * 7919 % 1000) + "|tower|12|34\n";
    return text.substr(0, length);
}

std::string ReadAll(Stream& inner, size_t atATime) {
    LZ4Stream stream(inner, LZ4StreamMode::Decompress);
    std::string text;
    Bytes buffer(atATime);
    while (const size_t count = stream.Read(buffer)) text += AsText(buffer).substr(0, count);
    return text;
}

TEST(LZ4Stream, WritesChunksOfAtLeastSixteenBytesAndOnlyWhenItMust) {
    Bytes written;
    MemoryWriter writer(written);
    LZ4Stream stream(writer, LZ4StreamMode::Compress, LZ4StreamFlags::HighCompression, 1);
    stream.Flush();
    stream.Write(AsBytes("0123456789abcdef"));
    EXPECT_TRUE(written.empty());

    stream.WriteByte(std::byte{'x'});
    stream.Close();
    EXPECT_EQ(AsText(written), "\2\0200123456789abcdef\2\1x");
    EXPECT_THROW(stream.WriteByte(std::byte{'y'}), std::logic_error) << "nothing would ever write it";
    EXPECT_THAT([&] { stream.ReadByte(); }, ThrowsMessage<NotSupportedError>("Operation 'Read' is not supported"));
    EXPECT_TRUE(AsText(LZ4Stream::Compress(Bytes(300))).starts_with("\1\xAC\2"));
}

TEST(LZ4Stream, ReadsBackWhatItWroteFromMemoryAndFromAFile) {
    const support::TemporaryFolder folder;
    for (const size_t length : {0, 1, 4096, 4097, 100'000}) {
        const std::string plain = Rows(length);
        for (const int blockSize : {16, 4096, LZ4Stream::defaultBlockSize}) {
            const Bytes chunks = LZ4Stream::Compress(AsBytes(plain), blockSize);
            EXPECT_EQ(AsText(LZ4Stream::Decompress(chunks)), plain);
            for (const size_t atATime : {7, 5000}) {
                MemoryReader memory(chunks);
                EXPECT_EQ(ReadAll(memory, atATime), plain);
                FileStream file(folder.Write("chunks", AsText(chunks)), FileAccess::Read, FileMode::Open);
                EXPECT_EQ(ReadAll(file, atATime), plain);
            }
        }
    }
}

TEST(LZ4Stream, ReadsInteractivelyChunkByChunk) {
    // An empty chunk, unknown flags on a stored one, and a length of ten bytes whose last says that more follow.
    const std::string chunks = "\0\0\6\2ab\0\x81\x80\x80\x80\x90\x80\x80\x80\x80\x80z"s;
    MemoryReader reader(AsBytes(chunks));
    LZ4Stream stream(reader, LZ4StreamMode::Decompress, LZ4StreamFlags::InteractiveRead);
    Bytes buffer(10);
    EXPECT_EQ(stream.Read(buffer), 2u);
    EXPECT_EQ(stream.ReadByte(), 'z');
    EXPECT_EQ(stream.ReadByte(), -1);
}

TEST(LZ4Stream, NamesEachKindOfDamage) {
    const char* cut = "Unexpected end of stream";
    const char* corrupted = "LZ4 block is corrupted, or invalid length has been given.";
    const std::pair<std::string, const char*> cases[] = {
        {"\x80", cut},
        {"\1", cut},
        {"\1\5", cut},
        {"\0\3ab"s, cut},
        {"\1\1\2ab", cut},
        {"\0\xFF\xFF\xFF\xFF\7ab"s, cut},
        {"\0\xFF\xFF\xFF\xFF\17"s, "LZ4 chunk has a negative length."},
        {"\5\2\2\20a", "Chunks with multiple passes are not supported."},
        {"\1\2\2\20a", corrupted},
        {"\1\xFF\xFF\xFF\xFF\7\2\20a", corrupted},
    };
    for (const auto& [chunks, message] : cases) {
        MemoryReader reader(AsBytes(chunks));
        EXPECT_THAT([&] { ReadAll(reader, 1); }, ThrowsMessage<std::exception>(StrEq(message)));
        EXPECT_THAT([&] { LZ4Stream::Decompress(AsBytes(chunks)); }, ThrowsMessage<std::exception>(StrEq(message)));
    }
    EXPECT_THROW(LZ4Stream::Decompress(LZ4Stream::Compress(Bytes(300)), 299), std::length_error);
}

TEST(LZ4Stream, BothWaysOfReadingAgreeOnRandomDamage) {
    const auto outcome = [](auto read) -> std::optional<std::string> {
        try {
            return read();
        } catch (const std::exception&) {
            return std::nullopt;
        }
    };
    const Bytes whole = LZ4Stream::Compress(AsBytes(Rows(2000)), 200);
    std::mt19937 random(1);
    for (int round = 0; round < 2000; ++round) {
        Bytes chunks = whole;
        chunks[random() % chunks.size()] = static_cast<std::byte>(random());
        MemoryReader reader(chunks);
        ASSERT_EQ(outcome([&] { return ReadAll(reader, 64); }),
                  outcome([&] { return std::string(AsText(LZ4Stream::Decompress(chunks))); }));
    }
}

TEST(CompressUtil, RewritesAFileOnlyWhenAllWentWell) {
    const support::TemporaryFolder folder;
    const std::string plain = Rows(LZ4Stream::defaultBlockSize) + "!";
    const auto file = folder.Write("table", plain);
    const int64_t length = CompressUtil::CompressFile(file);
    const std::string packed = folder.Read("table");
    EXPECT_EQ(length, std::ssize(packed));
    EXPECT_TRUE(packed.ends_with("\0\1!"s));
    EXPECT_EQ(CompressUtil::UnCompressFile(file), std::ssize(plain));
    EXPECT_TRUE(folder.Read("table") == plain);

    EXPECT_THROW(CompressUtil::UnCompressFile(folder.Write("cut", packed.substr(0, 50))), EndOfStreamError);
    EXPECT_EQ(folder.Read("cut"), packed.substr(0, 50));
    EXPECT_EQ(CompressUtil::CompressFile(folder / "missing"), 0);
    EXPECT_FALSE(exists(folder / "missing"));
}

}  // namespace
}  // namespace game
