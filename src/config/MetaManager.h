#pragma once

#include "config/records/loading/TableLoad.h"

#include <thread>

namespace game {

// Turns a table file of any generation into the records of all the game's tables. The end of a load shows in
// ClientConfig::metaParseFinished, its troubles in the list of table errors there. Until then every other thread
// keeps the records of the load before.
class MetaManager {
public:
    // Loads on the calling thread; the same file as last time, with the same texts, only sets the flag. Throws as
    // LoadTableFile does, also for an empty file.
    static void StartParseMeta(ByteSpan file);

    // Records are translated as they are read. False once Language has had other texts since the last load began.
    static bool HasCurrentTexts();

    // For authoring tools. They load a file as one of the first and of the second generation, also the same one again.
    static void StartParseMetaFromEditor(ByteSpan file);
    static void StartParseMetaV2FromEditor(ByteSpan file);

    // The raw rows of the last load, for scripts that read a table without a record class; see RawTables. A table that
    // has a class stands behind its last row. Main thread.
    static Ref<IMetaItemSet> GetMetaItemByName(std::string_view name);

private:
    static void Load(ByteSpan file, TableGeneration generation, std::string hash);

    BOOST_DESCRIBE_CLASS(MetaManager, (), (GetMetaItemByName), (), ())
};

// The thread on which the game loads its tables. Main thread only; its end waits for the load.
class MetaParseWorker {
public:
    // Waits for the load before. `failed` runs on the main thread, with the message of what ended the load.
    void Start(Bytes file, std::function<void(const std::string& message)> failed);

    void Wait();

private:
    std::jthread _thread;
};

}  // namespace game
