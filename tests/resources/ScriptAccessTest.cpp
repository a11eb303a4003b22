/*
 * Runs scripts that load, release, download and decrypt resources, to check that the game's
 * classes work from script as they do from C++. The fixture binds the types to a script domain and
 * starts a loopback server. A test then compiles its script, calls the script's Run once, and
 * steps the engine until enough callbacks have raised a counter. The work is asynchronous, so a
 * callback that finds something wrong shows up as a count that is not reached. One test compiles a
 * packaged sample instead and compares the text its callbacks build up.
 */
#include "Houses.h"
#include "engine/core/io/Files.h"
#include "engine/core/io/Zip.h"
#include "engine/device/Deployment.h"
#include "foundation/io/codecs/AESManager.h"
#include "loopback/ContentServer.h"
#include "resources/package/UxPackageManagerEX.h"
#include "scripting/GameTypes.h"
#include "scripting/HotFixBinding.h"
#include "support/Scripts.h"

namespace game {
namespace {

// A script has `void Run()`, and counts in `done` the callbacks that found all as it should be.
class ScriptAccess : public Houses {
protected:
    // Registers the types before a test compiles its script, since the scripts name them.
    ScriptAccess() {
        AddGameTypes();
        HotFixBinding::RegisterDelegate(domain);
        domain.AddListedTypes();
    }

    // Puts a prelude with url, folder, done and Done() before the script, then expects three
    // things: Run raises no error, `done` reaches the given number of callbacks while the engine
    // steps, and nothing has been logged.
    void Run(const std::string& text, int callbacks) {
        support::CompileScript(domain, "const string url = '" + server.Url("/") + "', folder = '" +
                                           dataFolder.Path().string() + "'; int done = 0; int Done() { return done; }" +
                                           text);
        ASSERT_EQ(support::FailureOf([&] { support::CallScript(domain, "Run"); }), "");
        EXPECT_TRUE(StepUntil([&] { return support::CallScript(domain, "Done") == Value(callbacks); }));
        EXPECT_THAT(log.Lines(), testing::IsEmpty());
    }

    // Serves temporaryContent, so what a test writes there can be fetched below `url`. Being
    // declared before the domain, the server is destroyed after it.
    loopback::ContentServer server{temporaryContent.Path()};
    engine::Domain domain;
};

// The five callbacks are OnRequest twice, for the template and for the texture, and OnResources,
// OnWarm and OnShown once each. OnResources also expects Unload to refuse the material it has just
// been given.
TEST_F(ScriptAccess, LoadsAndReleasesInEveryWay) {
    Run(R"as(
        LocalAsyncTemplate@ holder;
        void OnRequest(IAsyncResourceRequest@ request) {
            ResourceFacade::Destroy(request.asset());
            ++done;
        }
        void OnResources(const List@ all) {
            Resource@ wood = all[0];
            Check(wood.Asset.name == "Wood" && !ResourceManager::Instance().Unload(wood));
            ++done;
        }
        void OnWarm(const string&in error, const Value&in data) { if (error == "" && data == Value(7)) ++done; }
        void OnShown() {
            holder.Dispose();
            ++done;
        }
        void Run() {
            ResourceFacade@ facade = ResourceFacade::instance();
            Check(facade.LoadTemplate("Hut", false).name == "Hut(Clone)" && facade.HasTemplate("Hut"));
            facade.LoadTemplateAsync("Hut", false, "").set_callback(OnRequest);
            facade.LoadObjectAsync("Grain", "Texture", "Art/", false).set_callback(OnRequest);

            ResourceManager::Instance().LoadAsync("Art/Wood", ResourceType::Material, null, false,
                                                  ResourceStorageType::Auto);
            MultipleAsyncResLoadRequest::LoadResource entry;
            entry.path = "Art/Wood";
            entry.resType = ResourceType::Material;
            MultipleAsyncResLoadRequest().LoadAsync(List = {entry}, OnResources);

            MultipleAsyncResourceLoadRequest@ warm = MultipleAsyncResourceLoadRequest(true);
            warm.data = 7;
            warm.LoadTemplatesAsync(List = {"UI/Sign"}, OnWarm);

            @holder = LocalAsyncTemplate(null, "", false, false, false, null);
            holder.onLoadTemplateComplete.Add(OnShown);
            holder.set_path("Barn");
        })as",
        5);
}

// One count is enough because the steps form a chain: the list arrives, the bundle is found to be
// missing, the script's own Download is called through the delegate, and OnFinish counts only if
// the result, the state "mine" and the bundle on disk are all right.
TEST_F(ScriptAccess, FetchesTheListAndDownloadsWhatABundleLacks) {
    // The download does not create missing folders, so the target has to be there first.
    std::filesystem::create_directory(dataFolder / "Bundles");
    Run(R"as(
        bool Ready() { return ResourceFacade::instance().CheckResDownLoadReady("Tent.template", folder + "/Bundles"); }
        void OnProgress(float share, int64 total, const Value&in state) {}
        void OnFinish(GameUpdate::Result result, int64 total, const Value&in state) {
            if (result == GameUpdate::Result::Succeed && state == Value("mine") && Ready()) ++done;
        }
        bool Download(const List@ ids, ResourceFacade::DownloadProgress@ progress,
                      ResourceFacade::DownloadFinish@ finish, const Value&in state) {
            const List@ files = ResourceFacade::instance().GetUpdateInfoListByResFileName(ids);
            GameUpdate::FileUpdateMgr::DownloadFiles(files, url + "Downloads", folder + "/Bundles", progress, finish,
                                                     state, 2);
            return true;
        }
        void OnList(WWWResponse@ response) {
            ResourceFacade::instance().InitResList(response);
            Check(ResourceFacade::instance()._resList.DicBundle_C.Has("Camp") && !Ready());
            Check(ResourceFacade::MainProjectDownloadResCustomize(List = {"Tent.template"}, OnProgress, OnFinish, "mine"));
        }
        void Run() {
            @ResourceFacade::MainProjectDownloadResCustomize = Download;
            @ResourceFacade::instance()._resList = ResList();
            WWWRequest::Request(url + "Config/Common/ResList.json", OnList, null, 0);
        })as",
        1);
}

// Does without the fixture's Run, so this script has no prelude and the log is not checked. Each
// finished fetch appends its name and the number of its result: two lists with an unknown template
// give "unknown 1" twice, and the known one then gives " packaged 0". Repeating the failing fetch
// shows that it reports its end each time.
TEST_F(ScriptAccess, TheSamplesFetchOfAnUnknownBundleFails) {
    const engine::ZipReader sample(*engine::ReadFile(support::ContentFolder() / "scripts.zip"));
    const Bytes downloads = sample.Read(*sample.Find("Downloads.as"));
    support::CompileScript(domain, std::string(engine::AsText(downloads)) + R"as(
        string results;
        string Results() { return results; }
        void OnFinish(GameUpdate::Result result, int64, const Value&in name) { results += string(name) + int(result); }
        void Run() {
            for (int i = 0; i < 2; ++i) Downloads::Fetch(List = {"Hut.template", "No.template"}, null, OnFinish, "unknown ");
            Downloads::Fetch(List = {"Hut.template"}, null, OnFinish, " packaged ");
        })as");
    ASSERT_EQ(support::FailureOf([&] { support::CallScript(domain, "Run"); }), "");
    EXPECT_TRUE(StepUntil([&] {
        return support::CallScript(domain, "Results") == Value("unknown 1unknown 1 packaged 0");
    })) << support::CallScript(domain, "Results").ToText();
}

TEST_F(ScriptAccess, ReadsSingleFilesFromTheWebAndFromPackages) {
    temporaryContent.Write("note", "text");
    // The key has to be set before the file is encrypted, because KEY() depends on this setting
    // and the script later decrypts with the same key.
    engine::Deployment::Set("package.key", "phrase");
    dataFolder.Write("sealed", engine::AsText(AESManager::Encrypt(UxPackageManagerEX::KEY(), engine::AsBytes("text"))));
    // The same web file is fetched once as text and once as bytes. OnBytes compares its answer
    // with the decrypted package file, so both ways must give the bytes of "text" to reach two.
    Run(R"as(
        void OnText(const string&in text) { if (text == "text") ++done; }
        void OnBytes(const Bytes&in bytes) {
            const FileCatchData@ read = UxPackageManagerEX::GetPBData(folder + "/sealed", false);
            if (read.state && read.bytes() == bytes) ++done;
        }
        void Run() {
            Pylon::Http::EngineWebHttp::CreateHttpRequest(url + "note", OnText, null).GetSend();
            Pylon::Http::EngineWebHttp::CreateHttpRequest(url + "note", OnBytes, null).GetSend();
        })as",
        2);
}

}  // namespace
}  // namespace game
