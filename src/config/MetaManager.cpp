#include "config/MetaManager.h"

#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/tables/settings/Settings.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "foundation/device/BiUtil.h"
#include "foundation/io/codecs/Md5.h"

#include <mutex>

namespace game {
namespace {

struct LastLoad {
    std::string hash;
    uint64_t texts = 0;  // Language's edition
    RawTables rawTables;
};

std::mutex lastLoadMutex;  // guards lastLoad
LastLoad lastLoad;

LastLoad Last() {
    const std::lock_guard lock(lastLoadMutex);
    return lastLoad;
}

}  // namespace

void MetaManager::StartParseMeta(ByteSpan file) {
    std::string hash = Md5::HexOf(file);
    if (hash == Last().hash && HasCurrentTexts()) {
        Settings::Current().RefillWorldGrid();  // an earlier run may have loaded it
        ClientConfig::metaParseFinished = true;
        return;
    }
    BiUtil::SendMsg("ParseMetaStart");
    Load(file, ConfigFormatterV2::GenerationOf(file), std::move(hash));
}

bool MetaManager::HasCurrentTexts() {
    return Last().texts == Language::Edition();
}

void MetaManager::StartParseMetaFromEditor(ByteSpan file) {
    Load(file, TableGeneration::First, "");
}

void MetaManager::StartParseMetaV2FromEditor(ByteSpan file) {
    if (!engine::AsText(file).starts_with(table_format::secondMagic)) return engine::Log::Error("not V2 meta version");
    Load(file, TableGeneration::Second, "");
}

Ref<IMetaItemSet> MetaManager::GetMetaItemByName(std::string_view name) {
    const RawTables rawTables = Last().rawTables;
    return rawTables ? rawTables(name) : nullptr;
}

void MetaManager::Load(ByteSpan file, TableGeneration generation, std::string hash) {
    MetaItemSet::RECORD_KEYS = false;
    const uint64_t texts = Language::Edition();
    RawTables rawTables = LoadTableFile(file, generation, TableRegistry::Game().Tables(), EmptyFile::Throws);
    const std::lock_guard lock(lastLoadMutex);
    lastLoad = {std::move(hash), texts, std::move(rawTables)};
    ClientConfig::metaParseFinished = true;
}

void MetaParseWorker::Start(Bytes file, std::function<void(const std::string&)> failed) {
    Wait();
    _thread = std::jthread([file = std::move(file), failed = std::move(failed)]() mutable {
        std::optional<std::string> failure;
        try {
            MetaManager::StartParseMeta(file);
        } catch (const std::exception& exception) {
            failure = exception.what();
        }
        // After a success too: what the callback holds ends there.
        engine::MainThread::Post([failed = std::move(failed), failure = std::move(failure)] {
            if (failure) failed(*failure);
        });
    });
}

void MetaParseWorker::Wait() {
    if (_thread.joinable()) _thread.join();
}

}  // namespace game
