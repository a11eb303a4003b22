#include "config/records/loading/TableLoad.h"

#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/records/PayMetaBase.h"
#include "config/records/RecordMemory.h"
#include "config/records/loading/Staged.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace {

using Entry = TableRegistry::Entry;
using Tables = std::span<const Entry>;

void Report(const std::string& text, const std::string& eventText) {
    ClientConfig::addMetaError(text);
    OutputLogger::Log(text);
    DataCountUtils::SetErrorEvent(DataCountUtils::TAG_GAME, "meta parse error, name:" + eventText);
}

std::vector<Entry> InPostOrder(Tables tables) {
    std::vector<Entry> ordered(tables.begin(), tables.end());
    std::ranges::stable_sort(ordered, {}, &Entry::postOrder);
    return ordered;
}

// Records and scripts keep pointers to its rows.
template <class Context>
Context& Kept(Context context) {
    const auto kept = std::make_shared<Context>(std::move(context));
    KeepForever(kept);
    return *kept;
}

void Build(const Entry& entry, const RawTables& rawTables) {
    const std::string& name = entry.table;
    const std::string failed = "Failed:metaRawContext.GetMetaItemSet name:";
    try {
        entry.binding->Init();
        if (const Ref<IMetaItemSet> rows = rawTables(name)) {
            while (rows->MoveNext()) entry.binding->AddRow(*rows->Current());
        } else {
            ClientConfig::addMetaError("找不到配置表：" + name);
            Report(failed + name, name);
        }
    } catch (const std::exception& failure) {
        ClientConfig::addMetaError("配置数据错误:" + name + ";\nException:" + FailureText(failure));
        const std::string what = name + ";\nException:" + failure.what();
        Report(failed + what, what);
    }
}

void Post(const Entry& entry, const RawTables& rawTables) {
    const std::string& name = entry.table;
    const std::string failed = "Failed Post:metaRawContext.GetMetaItemSet name:";
    try {
        if (const Ref<IMetaItemSet> rows = rawTables(name)) {
            entry.binding->PostWithRows(*rows);
        } else {
            Report(failed + name, name);
        }
    } catch (const std::exception& failure) {
        const std::string what = name + ";\nException:" + FailureText(failure);
        ClientConfig::addMetaError("配置表错了，快点喊策划:" + what);
        Report(failed + what, name);
    }
}

struct Loaded {
    RawTables rawTables;
    bool isEmpty;
};

template <class Context>
Loaded LoadInTwoPasses(Context context, Tables tables) {
    const bool isEmpty = context.GetAllMetaNames().empty();
    const RawTables rawTables = [&kept = Kept(std::move(context))](auto name) { return kept.GetMetaItemSet(name); };
    for (const Entry& entry : tables) Build(entry, rawTables);
    for (const Entry& entry : InPostOrder(tables)) Post(entry, rawTables);
    return {rawTables, isEmpty};
}

// Returns the number of rows that had a table.
size_t Stream(Bytes inflated, Tables tables) {
    size_t rows = 0;
    MetaRawContextV2::RowHandlers handlers;
    for (const Entry& entry : tables) {
        entry.binding->Init();
        handlers.Set(entry.table, [&rows, &binding = *entry.binding](const MetaRow& row) {
            ++rows;
            binding.AddRow(row);
        });
    }
    ReusedBytes payload(std::move(inflated));
    Kept(MetaRawContextV2()).DeserializeV3(payload.All(), handlers, [&](size_t read) { payload.DoneUpTo(read); });
    return rows;
}

Loaded LoadStreaming(ByteSpan file, Tables tables) {
    const size_t rows = Stream(ConfigFormatterV2::Inflate(file), tables);
    for (const Entry& entry : InPostOrder(tables)) {
        try {
            entry.binding->Post();
        } catch (const std::exception& failure) {
            ClientConfig::addMetaError("post exception:" + entry.className + " " + failure.what());
        }
    }
    return {[](std::string_view) { return nullptr; }, rows == 0};
}

MetaRawContextV2 SideBySideTables(ByteSpan file) {
    MetaRawContextV2 context;
    context.DeserializeThread(ConfigFormatterV2::Inflate(file));
    return context;
}

Loaded Load(ByteSpan file, TableGeneration generation, Tables tables) {
    switch (generation) {
        case TableGeneration::First: return LoadInTwoPasses(ConfigFormatter::DeserializeMeta(file), tables);
        case TableGeneration::Second: return LoadInTwoPasses(SideBySideTables(file), tables);
        default: return LoadStreaming(file, tables);
    }
}

}  // namespace

RawTables LoadTableFile(ByteSpan file, TableGeneration generation, Tables tables, EmptyFile emptyFile) {
    const TableLoadScope scope;
    PayRecords::DropDrafts();  // of a load that has failed
    Loaded loaded = Load(file, generation, tables);
    if (loaded.isEmpty && emptyFile == EmptyFile::Throws) throw engine::DataError("The file has no table of the game");
    PayRecords::PublishDrafts();
    for (const Entry& entry : tables) entry.binding->Publish();
    return std::move(loaded.rawTables);
}

}  // namespace game
