#include "boot/ScriptCode.h"

#include "config/ClientConfig.h"
#include "engine/core/Log.h"
#include "engine/device/Prefs.h"
#include "engine/device/Seal.h"
#include "foundation/io/codecs/Base64.h"
#include "foundation/io/codecs/CRC32Util.h"
#include "foundation/log/Storage.h"

#include <elf.h>
#include <fmt/format.h>
#include <link.h>

#include <algorithm>
#include <span>

namespace game {
namespace {

constexpr std::string_view keySetting = "ScriptCode.key";
constexpr std::string_view refusedSetting = "ScriptCode.refused";

bool Holds(const dl_phdr_info& loaded, const void* address) {
    const auto place = reinterpret_cast<uintptr_t>(address) - loaded.dlpi_addr;
    return std::ranges::any_of(std::span(loaded.dlpi_phdr, loaded.dlpi_phnum), [&](const auto& segment) {
        return segment.p_type == PT_LOAD && place - segment.p_vaddr < segment.p_memsz;
    });
}

std::string_view BuildIdOf(const dl_phdr_info& loaded) {
    const auto padded = [](size_t size) { return (size + 3) & ~size_t(3); };
    for (const auto& segment : std::span(loaded.dlpi_phdr, loaded.dlpi_phnum)) {
        if (segment.p_type != PT_NOTE) continue;
        const char* note = reinterpret_cast<const char*>(loaded.dlpi_addr + segment.p_vaddr);
        for (const char* end = note + segment.p_memsz; note < end;) {
            const auto& head = *reinterpret_cast<const ElfW(Nhdr)*>(note);
            const char* content = note + sizeof(head) + padded(head.n_namesz);
            if (head.n_type == NT_GNU_BUILD_ID) return {content, head.n_descsz};
            note = content + padded(head.n_descsz);
        }
    }
    return {};
}

// Of the program or library that this code is linked into. Empty when its linker has given it none.
std::string_view BuildId() {
    std::string_view id;
    const auto look = [](dl_phdr_info* loaded, size_t, void* result) -> int {
        if (!Holds(*loaded, &keySetting)) return 0;
        *static_cast<std::string_view*>(result) = BuildIdOf(*loaded);
        return 1;
    };
    dl_iterate_phdr(look, &id);
    return id;
}

std::string LabelFor(ByteSpan package) {
    return std::string(BuildId()).append(engine::AsText(package));
}

std::string RefusalOf(uint32_t checksum) {
    return fmt::format("{} {}", checksum, ToBase64(engine::AsBytes(BuildId())));
}

}  // namespace

Bytes ScriptCode::Find(ByteSpan package) {
    try {
        const std::string key = engine::Prefs::GetSecret(keySetting);
        if (key.empty() || BuildId().empty()) return {};
        const std::optional<Bytes> sealed = ClientConfig::ConfigStorage().ReadAllBytes(fileName);
        const auto code = sealed ? engine::Unseal(engine::AsText(*sealed), key, LabelFor(package)) : std::nullopt;
        return code ? engine::ToBytes(*code) : Bytes();
    } catch (const std::runtime_error& failure) {
        engine::Log::Exception(failure);
        return {};
    }
}

void ScriptCode::Keep(ByteSpan package, ByteSpan code) {
    if (BuildId().empty()) return;
    try {
        const std::string key = engine::RandomKey();
        engine::Prefs::SetSecret(keySetting, key);
        Delete();  // nearly full, the device has no room for both
        ClientConfig::ConfigStorage().WriteAllBytes(
            fileName, engine::AsBytes(engine::Seal(engine::AsText(code), key, LabelFor(package))));
    } catch (const std::runtime_error& failure) {
        engine::Log::Warning(std::string("The compiled scripts can't be kept: ") + failure.what());
    }
}

bool ScriptCode::Delete() {
    const bool wasThere = ClientConfig::ConfigStorage().Exists(fileName);
    ClientConfig::ConfigStorage().Delete(fileName);
    return wasThere;
}

void ScriptCode::NoteRefused(ByteSpan package) {
    if (!BuildId().empty()) engine::Prefs::SetText(refusedSetting, RefusalOf(CRC32Util::Compute(package)));
}

bool ScriptCode::IsRefused(uint32_t checksum) {
    return checksum != 0 && engine::Prefs::GetText(refusedSetting) == RefusalOf(checksum);
}

}  // namespace game
