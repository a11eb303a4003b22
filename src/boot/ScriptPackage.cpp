#include "boot/ScriptPackage.h"

#include "engine/core/io/ByteReader.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "foundation/io/codecs/Base64.h"
#include "foundation/log/OutputLogger.h"

#include <fmt/format.h>
#include <openssl/evp.h>

namespace game {
namespace {

constexpr std::string_view mark = "ED25519V\n";
constexpr size_t keySize = 32;
constexpr size_t signatureSize = 64;
constexpr size_t trailerSize = sizeof(int64_t) + signatureSize + mark.size();

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Context = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

const unsigned char* Raw(ByteSpan bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

Key ReadKey(std::string_view text, decltype(EVP_PKEY_new_raw_public_key) make) {
    const Bytes bytes = FromBase64(text);
    Key key(bytes.size() == keySize ? make(EVP_PKEY_ED25519, nullptr, Raw(bytes), keySize) : nullptr, EVP_PKEY_free);
    if (!key) throw SignatureError("the key for script packages is no Ed25519 key");
    return key;
}

bool Verifies(ByteSpan message, ByteSpan signature, std::string_view publicKey) {
    const Key key = ReadKey(publicKey, EVP_PKEY_new_raw_public_key);
    const Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    return context && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), Raw(signature), signature.size(), Raw(message), message.size()) == 1;
}

}  // namespace

ByteSpan ScriptPackage::Open(ByteSpan package, std::optional<int64_t> version) {
    const bool isSigned = package.size() >= trailerSize && engine::AsText(package).ends_with(mark);
    const ByteSpan zip = isSigned ? package.first(package.size() - trailerSize) : package;

    const std::string publicKey = engine::Deployment::Get(publicKeySetting);
    if (publicKey.empty()) {
        if (!engine::Application::developmentBuild) {
            throw SignatureError(
                fmt::format("only a development build runs without the setting \"{}\"", publicKeySetting));
        }
        OutputLogger::Error(fmt::format("There is no setting \"{}\": scripts run unchecked", publicKeySetting));
        return zip;
    }
    if (!isSigned) throw SignatureError("the script package has no signature");
    const ByteSpan message = package.first(zip.size() + sizeof(int64_t));
    if (!Verifies(message, package.subspan(message.size(), signatureSize), publicKey)) {
        throw SignatureError("the script package's signature is wrong");
    }
    const auto signedAs = engine::ByteReader(message.subspan(zip.size())).Read<int64_t>();
    if (version && signedAs != *version) {
        throw SignatureError(fmt::format("the script package is version {}, not {}", signedAs, *version));
    }
    return zip;
}

Bytes ScriptPackage::Sign(ByteSpan zip, int64_t version, std::string_view privateKey) {
    engine::ByteWriter writer;
    writer.WriteBytes(zip);
    writer.Write<int64_t>(version);
    const Bytes message = writer.Take();

    const Key key = ReadKey(privateKey, EVP_PKEY_new_raw_private_key);
    const Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    std::string trailer(signatureSize, '\0');
    size_t size = signatureSize;
    if (!context || EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
        EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(trailer.data()), &size, Raw(message),
                       message.size()) != 1) {
        throw SignatureError("the script package can't be signed");
    }
    return engine::ToBytes(std::string(engine::AsText(message)).append(trailer).append(mark));
}

std::string ScriptPackage::PublicKeyOf(std::string_view privateKey) {
    const Key key = ReadKey(privateKey, EVP_PKEY_new_raw_private_key);
    Bytes bytes(keySize);
    size_t size = keySize;
    if (EVP_PKEY_get_raw_public_key(key.get(), reinterpret_cast<unsigned char*>(bytes.data()), &size) != 1) {
        throw SignatureError("the public key can't be derived");
    }
    return ToBase64(bytes);
}

}  // namespace game
