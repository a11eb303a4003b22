#include "collections/CollectionsTypes.h"
#include "collections/Singleton.h"
#include "config/ConfigTypes.h"
#include "engine/core/types/TypeOf.h"
#include "engine/device/Deployment.h"
#include "engine/scene/World.h"
#include "engine/script/Adaptor.h"
#include "foundation/FoundationTypes.h"
#include "foundation/device/BiUtil.h"
#include "foundation/device/GameMain.h"
#include "foundation/io/codecs/EncryptUtility.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/Storage.h"
#include "foundation/threading/AsynchronousQueues.h"
#include "platform/PlatformTypes.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using ZIV::Framework::Threading::IAsynchronousRequest;

// Real scripts use the services as the game's do: a type that isn't listed, or a member that can't cross, fails here.
class ScriptReach : public support::EngineTest {
protected:
    ScriptReach() {
        AddFoundationTypes();
        AddConfigTypes();
        AddPlatformTypes();
        AddCollectionsTypes();
        domain.AddListedTypes();
    }
    ~ScriptReach() override { Singletons::EndAll(); }

    void Run(const std::string& text, std::vector<Value> arguments = {}) {
        support::CompileScript(domain, "string notes; string Notes() { return notes; }" + text);
        EXPECT_EQ(support::FailureOf([&] { support::CallScript(domain, "Main", arguments); }), "");
    }
    std::string Notes() const { return support::CallScript(domain, "Notes").As<std::string>(); }

    engine::Domain domain;
};

TEST_F(ScriptReach, TheLogStoragesCiphersAndBuildSwitches) {
    std::vector<std::string> lines;
    const auto listening = OutputLogger::NewEntry.Add([&](const auto& entry) { lines.push_back(entry.Message); });
    engine::Deployment::Set(EncryptUtility::keySetting, "12345678");
    dataFolder.Write("Config/tables", "abc");

    Run(R"(void Main(ShareLibs::IStorage@ storage) {
        OutputLogger::LoggingTarget target = OutputLogger::LoggingTarget::Information;
        OutputLogger::Log(storage.GetRelativePath("tables"), target, OutputLogger::LogLevel::Verbose);
        OutputLogger::Log("dropped", "Hero", "Fight", target, OutputLogger::LogLevel::Debug);
        OutputLogger::Error(EncryptUtility::EncryptString("héllo, world"), target, OutputLogger::LogLevel::Error);

        Bytes bytes = storage.ReadAllBytes("tables");
        Check(bytes.ToText() == "abc");
        storage.Delete("tables");
        Check(!storage.Exists("tables") && storage.ReadAllBytes("tables").IsNone());
        Check(MacroDefinition::ENGINE_ANDROID() && !MacroDefinition::ENGINE_EDITOR());
    })",
        {ShareLibs::FactoryStorage::createStorage("Config", dataFolder.Path())});
    EXPECT_THAT(lines, ElementsAre("Config/tables", "of4mfuVgKNrxrxqt/oQpbg=="));
}

TEST_F(ScriptReach, FilesStreamsAndPaths) {
    Run(R"(void Main(string folder) {
        const string path = folder + "/a.Dat";
        FileStream@ file = FileStream(path, FileAccess::ReadWrite, FileMode::Create);
        CommonUtil::WriteInt2BEBytes(file, 0x01020304);
        CommonUtil::WriteShort2BEBytes(file, 0x0506);
        Check(CommonUtil::ReadIntFromBEBytes(file, 0) == 0x01020304 && CommonUtil::ReadShortFromBEBytes(file, -1) == 0x0506);
        file.Close();
        Check(FileUtils::GetFileSize(path) == 6 && PathUtil::GetFileExtension(path) == ".dat");

        Bytes bytes = FileManager::ReadAllBytes(path).bytes();
        FileManager::WriteAllBytes(folder + "/b", bytes, 4, 2);
        Check(FileManager::ReadAllBytes(folder + "/b").bytes().Count() == 2);
        Check(!FileManager::ReadAllText(folder + "/c").state && FileManager::GetFilesInFolder(folder).Count() == 2);
    })",
        {dataFolder.Path().string()});
}

TEST_F(ScriptReach, SchedulersTimersAndTheFramesEvents) {
    const support::LogCapture log;
    Run(R"(void Tick() { notes += "tick "; }
    void Main() {
        SceneObject@ host = World::Create("host");
        for (uint i = 0; i < 2; ++i) TransformHelper::GetOrCreateComponent<RunTimer>(host);
        host.Add("RoutineHelper");
        host.Add("Pylon.CM.TimerManager");

        auto@ scheduler = ZIV::Framework::Threading::TaskScheduler::instance();
        scheduler.Schedule(function() { notes += "normal "; });
        scheduler.Remove(scheduler.Schedule(Tick));
        scheduler.ScheduleHigh(function() { notes += "high "; });
        GameMain::OnUpdateEvent.Add(function() { notes += "main "; });

        RunTimer::Instance().OnUpdate.Add(Tick);
        RunTimer::Instance().OnLateUpdate.Add(Tick);
        RunTimer::Instance().OnLateUpdate.Remove(Tick);
        auto@ timers = Pylon::CM::TimerManager::Instance();
        timers.OnStartTimer(timers.GetUpdateTimer(0.5f, function(step) { notes += "timer "; }, true, false, true));
        RoutineHelper::Instance().StartWaitForNextFrame(function() { notes += "wait "; });
        @UpdateFacadeRoutine::Instance().OnLateUpdate = function() { notes += "late "; };
        @UpdateFacadeRoutine::Instance().OnQuit = function() { notes += "quit"; };

        Check(RoutineProvider::Instance() !is null && RealTimer::elapsedMilliseconds() == 0);
        GameTimeManager::instance().Record("scripts");
    })");
    TaskScheduler::instance().Update(20);
    GameMain::Update();
    Step(1);
    EndEngine();
    EXPECT_EQ(Notes(), "high normal main tick timer wait late quit");
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(ScriptReach, ContainersOfScriptObjects) {
    struct RequestAdaptor : engine::Adaptor<IAsynchronousRequest> {
        int Ticket() const override { return Implement<int>("Ticket"); }
        void SetTicket(int ticket) override { Implement("SetTicket", ticket); }
    };
    domain.AddBase<IAsynchronousRequest, RequestAdaptor>();

    Run(R"(class Request : Base::ZIV::Framework::Threading::IAsynchronousRequest {
        int number = -1;
        void SetTicket(int ticket) { number = ticket; }
    }
    void Main() {
        ZIV::Framework::Threading::AsynchronousRequestQueue_ZIV_Framework_Threading_IAsynchronousRequest_ queue;
        Request first, second;
        queue.Enqueue(first);
        queue.Enqueue(second);
        Check(cast<Request>(queue.Dequeue()) is first && second.number == 1);

        IntHashtable_Value_ objects;
        objects.Set(1, first);
        IntHashtable_string_ texts;
        texts.Set(2, "two");
        Check(objects.ContainsKey(1) && texts.Get(2) == "two" && BoolRef::Make(true).val);
    })");
}

TEST_F(ScriptReach, DeviceFactsAndDebugTools) {
    std::string sent;
    BiUtil::Init([&](auto, const Ref<engine::Map>& map) { sent = map->Find("param2")->ToText(); },
                 [](int) { return MakeRef<engine::Map>(); });
    Run(R"(void Main() {
        Framework::Utils::BiUtil::SendMsg("Event", List = {1, "two"});
        CountryManager::geoIpcCountry = "US";
        Check(CountryManager::IsAmerica());
        CountryManager::geoIpcCountry = "";

        PrivacyAgreementUtils::ESRBString@ line = PrivacyAgreementUtils::GetEsrbStringSet("<size=32>Big")[0];
        Check(line.TextSize == 32 && line.TextContent == "Big");

        World::Create("overlay").Add("Whosyourdaddy");
        Whosyourdaddy::instance.curLod = 3;
        Check(Whosyourdaddy::instance.curLod == 3);
    })");
    BiUtil::Init({}, {});
    EXPECT_EQ(sent, "two");
}

}  // namespace
}  // namespace game
