#include "foundation/helpers/CommonUtil.h"

#include "engine/core/io/ByteReader.h"
#include "foundation/io/Stream.h"
#include "foundation/io/codecs/Md5.h"

#include <fmt/format.h>

namespace game {
namespace {

namespace fs = std::filesystem;

template <class T, class Byte>
std::span<Byte> RoomFor(std::span<Byte> bytes, int pos) {
    if (pos < 0 || pos + sizeof(T) > bytes.size()) {
        throw std::out_of_range(fmt::format("no room for {} bytes at {} of {}", sizeof(T), pos, bytes.size()));
    }
    return bytes.subspan(pos, sizeof(T));
}

template <class T>
Bytes BigEndian(T value) {
    engine::ByteWriter writer;
    writer.WriteBig<T>(value);
    return writer.Take();
}

template <class T>
int WriteAt(std::span<std::byte> bytes, T value, int pos) {
    std::ranges::copy(BigEndian(value), RoomFor<T>(bytes, pos).begin());
    return pos + static_cast<int>(sizeof(T));
}

template <class T>
T ReadAt(ByteSpan bytes, int pos) {
    return engine::ByteReader(RoomFor<T>(bytes, pos)).ReadBig<T>();
}

template <class T>
T ReadAt(Stream& stream, int pos) {
    if (pos >= 0) stream.SetPosition(pos);
    Bytes scratch;
    return engine::ByteReader(stream.Take(sizeof(T), scratch)).ReadBig<T>();
}

}  // namespace

int CommonUtil::WriteInt2BEBytes(std::span<std::byte> bytes, int32_t data, int pos) {
    return WriteAt(bytes, data, pos);
}

int CommonUtil::WriteShort2BEBytes(std::span<std::byte> bytes, int16_t data, int pos) {
    return WriteAt(bytes, data, pos);
}

int32_t CommonUtil::ReadIntFromBEBytes(ByteSpan bytes, int pos) {
    return ReadAt<int32_t>(bytes, pos);
}

int16_t CommonUtil::ReadShortFromBEBytes(ByteSpan bytes, int pos) {
    return ReadAt<int16_t>(bytes, pos);
}

void CommonUtil::WriteInt2BEBytes(Stream& stream, int32_t data) {
    stream.Write(BigEndian(data));
}

void CommonUtil::WriteShort2BEBytes(Stream& stream, int16_t data) {
    stream.Write(BigEndian(data));
}

int32_t CommonUtil::ReadIntFromBEBytes(Stream& stream, int pos) {
    return ReadAt<int32_t>(stream, pos);
}

int16_t CommonUtil::ReadShortFromBEBytes(Stream& stream, int pos) {
    return ReadAt<int16_t>(stream, pos);
}

void CommonUtil::MemSet(std::span<std::byte> bytes, uint8_t value) {
    std::ranges::fill(bytes, std::byte{value});
}

std::string CommonUtil::GetBytesHash(ByteSpan data) {
    return fmt::format("{:02X}", fmt::join(Md5::Of(data), "-"));
}

std::string CommonUtil::GetStringHash(Text text) {
    return GetBytesHash(engine::AsBytes(text));
}

bool CommonUtil::IsExistsDirectory(const fs::path& path) {
    std::error_code unreadable;
    return !path.has_relative_path() || fs::is_directory(path.parent_path(), unreadable);
}

void CommonUtil::CheckDirectory(const fs::path& path) {
    if (path.has_parent_path()) CreateDirectory(path.parent_path());
}

void CommonUtil::CreateDirectory(const fs::path& path) {
    fs::create_directories(path);
}

void CommonUtil::DeleteDir(const fs::path& path) {
    if (!fs::is_directory(path)) {
        throw fs::filesystem_error("no folder to delete", path, std::make_error_code(std::errc::not_a_directory));
    }
    fs::remove_all(path);
}

}  // namespace game
