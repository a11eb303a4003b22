#include "engine/device/Deployment.h"
#include "foundation/io/BinaryExtension.h"
#include "foundation/io/codecs/AESManager.h"
#include "foundation/io/codecs/Base64.h"
#include "foundation/io/codecs/CRC32Util.h"
#include "foundation/io/codecs/DCTranscoder.h"
#include "foundation/io/codecs/Deflate.h"
#include "foundation/io/codecs/EncryptUtility.h"
#include "foundation/log/OutputLogger.h"
#include "support/Folders.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::AsBytes;
using engine::AsText;
using engine::Bytes;
using engine::DataError;

Bytes Hex(const std::string& digits) {
    Bytes bytes;
    for (size_t i = 0; i < digits.size(); i += 2)
        bytes.push_back(std::byte(std::stoi(digits.substr(i, 2), nullptr, 16)));
    return bytes;
}

TEST(CRC32Util, GivesTheCheckValueAndZeroForAMissingFile) {
    EXPECT_EQ(CRC32Util::Compute(AsBytes("123456789")), 0xCBF43926);

    const support::TemporaryFolder folder;
    const std::string large(200'001, 'x');
    EXPECT_EQ(CRC32Util::Compute(folder.Write("large", large)), CRC32Util::Compute(AsBytes(large)));

    int errors = 0;
    const auto listening =
        OutputLogger::NewEntry.Add([&](const auto& entry) { errors += entry.Level == LogLevel::Error; });
    EXPECT_EQ(CRC32Util::Compute(folder / "missing"), 0u);
    EXPECT_EQ(errors, 1);
}

TEST(Base64, FollowsTheStandardAndRefusesTheRest) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}, {"\xFB\xFF\xFE", "+//+"}};
    for (const auto& [plain, text] : cases) {
        EXPECT_EQ(ToBase64(AsBytes(plain)), text);
        EXPECT_EQ(AsText(FromBase64(text)), plain);
    }
    EXPECT_EQ(AsText(FromBase64("Zm9v\r\n Yg==\n")), "foob");
    for (const char* bad : {"Z", "Zg", "Zg=", "Z===", "Zm9v=", "Zg==Zg==", "Zm-v", "Zm9\xC3"}) {
        EXPECT_THROW(FromBase64(bad), DataError) << bad;
    }
}

TEST(Deflate, ReadsBackWithinItsLimitAndNoticesDamage) {
    EXPECT_EQ(AsText(Inflate(DeflateFormat::Zlib, Hex("789c4b4c4a0600024d0127"))), "abc");
    EXPECT_TRUE(AsText(Deflate(DeflateFormat::Gzip, {})).starts_with("\x1F\x8B"));

    std::string plain;
    for (int i = 0; i < 20'000; ++i) plain += std::to_string(i * i);
    for (const DeflateFormat format : {DeflateFormat::Gzip, DeflateFormat::Zlib}) {
        EXPECT_TRUE(Inflate(format, Deflate(format, {}), 0).empty());
        Bytes packed = Deflate(format, AsBytes(plain));
        EXPECT_TRUE(AsText(Inflate(format, packed, plain.size())) == plain);
        EXPECT_THROW(Inflate(format, packed, plain.size() - 1), DataError);
        EXPECT_THROW(Inflate(format, std::span(packed).first(packed.size() - 1)), DataError);
        EXPECT_THROW(Inflate(format, {}), DataError);

        packed.back() ^= std::byte{1};
        EXPECT_THROW(Inflate(format, packed), DataError);
    }
}

TEST(EncryptUtility, MatchesOtherImplementationsOfDes) {
    EXPECT_EQ(EncryptUtility::EncryptString("héllo, world", "12345678"), "of4mfuVgKNrxrxqt/oQpbg==");
    for (const auto& [mode, padding, text] : {
             std::tuple{CipherMode::ECB, PaddingMode::Zeros, "N9u69xcdZl2MoCaWr+z/IQ=="},
             {CipherMode::OFB, PaddingMode::ANSIX923, "/hOr5BS6oKmeGuqzTW8SqQ=="},
             {CipherMode::CFB, PaddingMode::ANSIX923, "/qoPRW6WnWTW6NIpI1FVXQ=="},
         }) {
        EXPECT_EQ(EncryptUtility::EncryptString("héllo, world", "12345678", mode, padding), text);
    }
    EXPECT_EQ(EncryptUtility::DecryptString("of4mfuVgKNrxrxqt/oQpbg==", "12345678"), "héllo, world");
    EXPECT_THROW(EncryptUtility::DecryptString("of4mfuVgKNrxrxqt/oQpbg==", "another!"), CipherError);
    EXPECT_THROW(EncryptUtility::DecryptString("Zm9v", "12345678"), CipherError);
    EXPECT_THROW(EncryptUtility::EncryptString("text", "short"), CipherError);
}

TEST(EncryptUtility, TakesItsOwnKeyFromTheDeployment) {
    for (const char* bad : {"", "1234567", "123456é"}) {
        engine::Deployment::Set(EncryptUtility::keySetting, bad);
        EXPECT_THROW(EncryptUtility::EncryptString("text"), engine::DeploymentError) << bad;
    }
    engine::Deployment::Set(EncryptUtility::keySetting, "12345678");
    EXPECT_EQ(EncryptUtility::EncryptString("héllo, world"), "of4mfuVgKNrxrxqt/oQpbg==");
    EXPECT_EQ(EncryptUtility::DecryptString(EncryptUtility::EncryptString("")), "");
}

TEST(AESManager, MatchesThePublishedVectorsForWideBlocks) {
    const Bytes plain = Hex("3243f6a8885a308d313198a2e03707344a4093822299f31d0082efa98ec4e6c8");
    const Bytes keys = Hex("2b7e151628aed2a6abf7158809cf4f3c762e7160f38b4da56a784d9045190cfe");
    const std::pair<size_t, const char*> cases[] = {
        {16, "7d15479076b69a46ffb3b3beae97ad8313f622f67fedb487de9f06b9ed9c8f19"},
        {24, "5d7101727bb25781bf6715b0e6955282b9610e23a43c2eb062699f0ebf5887b2"},
        {32, "a49406115dfb30a40418aafa4869b7c6a886ff31602a7dd19c889dc64f7e4e7a"},
    };
    for (const auto& [keySize, block] : cases) {
        const engine::ByteSpan key = std::span(keys).first(keySize);
        const Bytes enciphered = AESManager::Encrypt(key, plain);
        ASSERT_EQ(enciphered.size(), 64u);
        EXPECT_EQ(engine::ToBytes(std::span(enciphered).first(32)), Hex(block)) << keySize;
        EXPECT_EQ(AESManager::Decrypt(key, enciphered), plain);
    }
}

TEST(AESManager, DerivesItsKeyFromAPassPhraseAndChecksRanges) {
    EXPECT_THROW(AESManager::Encrypt("", AsBytes("secret")), CipherError);
    Bytes file = AESManager::Encrypt("abc", AsBytes("secret"));
    EXPECT_EQ(file, AESManager::Encrypt(AsBytes("900150983cd24fb0d6963f7d28e17f72"), AsBytes("secret")));
    EXPECT_THROW(AESManager::Decrypt("abd", file), CipherError);
    EXPECT_THROW(AESManager::Encrypt(Bytes(5), file), CipherError);

    file.insert(file.begin(), 3, std::byte{});
    EXPECT_EQ(AsText(AESManager::Decrypt("abc", file, 3, 32)), "secret");
    EXPECT_THROW(AESManager::Decrypt("abc", file, 3, 31), CipherError);
    EXPECT_THROW(AESManager::Decrypt("abc", file, 4, 32), DataError);
    EXPECT_THROW(AESManager::Decrypt("abc", file, -1, 32), DataError);
    EXPECT_THROW(AESManager::Decrypt("abc", file, 3, -32), DataError);
}

TEST(DCTranscoder, EscapesByItsThreeSchemes) {
    const std::array<const char*, 4> cases[] = {
        {"a b&c", "a+b%26c", "a%20b%26c", "a_b=26c"},
        {"é\t", "%c3%a9%09", "%c3%a9%09", "=C3=A9=09"},
        {"+_`~", "%2b_%60~", "%2b_%60~", "=2B=5F`~"},
    };
    for (const auto& [plain, url, data, qp] : cases) {
        EXPECT_EQ(DCTranscoder::URLEncode(plain), url);
        EXPECT_EQ(DCTranscoder::DataEncode(plain), data);
        EXPECT_EQ(DCTranscoder::QPEncode(plain), qp);
        EXPECT_EQ(DCTranscoder::URLDecode(url), plain);
        EXPECT_EQ(DCTranscoder::DataDecode(data), plain);
        EXPECT_EQ(DCTranscoder::QPDecode(qp), plain);
    }
    EXPECT_EQ(DCTranscoder::URLDecode("%zz%4gé%4A%4"), "???J%4");
    EXPECT_EQ(DCTranscoder::URLEncode("a", TextEncoding::Utf16), "a%00");
    EXPECT_TRUE(DCTranscoder::SevenBitClean(" ~"));
    EXPECT_FALSE(DCTranscoder::SevenBitClean("a\n"));
}

TEST(BinaryExtension, StoresABoxAsCentreAndFullSize) {
    engine::ByteWriter writer;
    BinaryExtension::Write(writer, engine::Bounds({1, 2, 3}, {4, 5, 6}));
    BinaryExtension::Write(writer, engine::Quaternion{7, 8, 9, 10});

    engine::ByteReader reader(writer.Written());
    for (int expected = 1; expected <= 10; ++expected) EXPECT_EQ(reader.Read<float>(), expected);
    reader.Seek(0);
    EXPECT_EQ(BinaryExtension::ReadBounds(reader), engine::Bounds({1, 2, 3}, {4, 5, 6}));
    const engine::Quaternion rotation = BinaryExtension::ReadQuaternion(reader);
    EXPECT_EQ(std::pair(rotation.x, rotation.w), std::pair(7.0f, 10.0f));
    EXPECT_THROW(BinaryExtension::ReadVector3(reader), DataError);
}

TEST(UPKUtils, CopiesUpwardOrNotAtAll) {
    Bytes bytes = engine::ToBytes("abcd");
    for (const auto [from, to, count] : {std::array{1, 0, 4}, {0, 1, 4}, {-1, 0, 1}, {0, 0, -1}, {INT_MAX, 0, 1}}) {
        EXPECT_THROW(UPKUtils::Copy(bytes, from, bytes, to, count), std::invalid_argument);
    }
    UPKUtils::Copy(bytes, 0, bytes, 1, 2);
    EXPECT_EQ(AsText(bytes), "aaad");
}

}  // namespace
}  // namespace game
