// Brings bundles that the application doesn't ship from the content server, when native code asks for them.
namespace Downloads {

const int parallelFiles = 4;

// Those who wait, by what they asked for. A second job for the same files would write into the first one's.
Map waiting;

class Waiter {
    ResourceFacade::DownloadFinish@ finished;
    Value data;
}

// Reads the list of their checksums, then calls back. Nothing to do the second time.
void Init(Action@ done) {
    if (ResourceFacade::MainProjectDownloadResCustomize !is null) {
        done();
        return;
    }
    @whenReady = done;
    WWWRequest::Get(PlatformManager::streamingAssetsWWWPath() + "/Config/Common/ResList.json", OnList, null, 5);
}

Action@ whenReady;

void OnList(WWWResponse@ response) {
    ResourceFacade::instance().InitResList(response);
    @ResourceFacade::MainProjectDownloadResCustomize = Fetch;
    whenReady();
}

string Folder() { return PlatformManager::persistentDataPath() + "/Bundles"; }

bool Fetch(const List@ ids, ResourceFacade::DownloadProgress@ progress, ResourceFacade::DownloadFinish@ finished,
           const Value&in data) {
    string key;
    for (int i = 0; i < ids.Count(); ++i) key += string(ids[i]) + "\n";
    const bool running = waiting.Has(key);
    if (!running) waiting[key] = List();

    Waiter waiter;
    @waiter.finished = finished;
    waiter.data = data;
    cast<List>(waiting[key]).Add(@waiter);
    if (!running) Job(key, ids, progress).Start();
    return true;
}

class Job {
    string key;
    const List@ files;
    ResourceFacade::DownloadProgress@ progress;
    bool hasFailed;

    Job(const string&in key, const List@ ids, ResourceFacade::DownloadProgress@ progress) {
        this.key = key;
        @this.progress = progress;
        @files = ResourceFacade::instance().GetUpdateInfoListByResFileName(ids);
        for (int i = 0; i < ids.Count(); ++i) {  // an unknown one isn't in that list, and would count as fetched
            if (AssetBundleManager::Instance().GetAssetBundleInfo(string(ids[i])) is null) @files = null;
        }
    }

    void Start() {
        FileManager::CreateDirectory(Folder());  // each time, since a player may clear the data while he plays
        GameUpdate::FileUpdateMgr::DownloadFiles(files, ClientConfig::Release_CDN + "Bundles/", Folder(), progress,
                                                 ResourceFacade::DownloadFinish(OnFetched), Value(), parallelFiles);
    }

    // A download that was cut off is continued, though the file may have changed since. The wrong one is deleted then.
    void OnFetched(GameUpdate::Result result, int64 bytes, const Value&in) {
        if (result == GameUpdate::Result::Md5Mismatch && !hasFailed) {
            hasFailed = true;
            Start();
            return;
        }
        List@ waiters = cast<List>(waiting[key]);
        waiting.Remove(key);
        for (int i = 0; i < waiters.Count(); ++i) {
            Waiter@ waiter = cast<Waiter>(waiters[i]);
            if (waiter.finished !is null) waiter.finished(result, bytes, waiter.data);
        }
    }
}

}
