#include "platform/audio/AudioClips.h"

#include "resources/ResourceFacade.h"
#include "resources/caches/RefCacheFacade.h"

namespace game {

using engine::AudioClip;
using engine::EngineObject;

namespace {

constexpr const char* folder = "Audios/";
constexpr float lifeAfterLastUse = 60;

AudioClip* TakeCached(const std::string& name) {
    return dynamic_cast<AudioClip*>(RefCacheFacade::instance().RetrieveCache(EngineObjectType::Aduio, name));
}

// With one more user.
AudioClip* Cache(const std::string& name, EngineObject* asset) {
    if (AudioClip* cached = TakeCached(name)) {  // another load was faster
        ResourceFacade::Destroy(asset);
        return cached;
    }
    auto* clip = dynamic_cast<AudioClip*>(asset);
    if (clip) {
        RefCacheFacade::instance().SaveCache(clip, name, lifeAfterLastUse);
    } else {
        ResourceFacade::Destroy(asset);
    }
    return clip;
}

}  // namespace

AudioClip* AudioClips::LoadClip(const std::string& name) {
    if (AudioClip* cached = TakeCached(name)) return cached;
    return Cache(name, ResourceFacade::instance().LoadObject(folder + name, ResourceType::Other));
}

void AudioClips::LoadClipAsync(const std::string& name, Receiver receiver) {
    if (AudioClip* cached = TakeCached(name)) return receiver(cached);

    Load& shared = Instance()._loads.GetOrAdd(name);
    shared.receivers.push_back(std::move(receiver));
    if (shared.request) return;
    const auto request = ResourceFacade::instance().LoadObjectAsync(folder + name, typeid(AudioClip));
    shared.request = request;
    request->set_callback([self = Weak<AudioClips>(&Instance()), name](IAsyncResourceRequest& load) {
        if (self) self->OnLoadClipAsync(name, load.asset());
    });
}

void AudioClips::ReleaseClip(AudioClip* clip) {
    if (clip) RefCacheFacade::instance().ReleaseCache(clip);
}

void AudioClips::OnLoadClipAsync(const std::string& name, EngineObject* asset) {
    const std::vector<Receiver> receivers = std::move(_loads.GetOrAdd(name).receivers);
    _loads.Remove(name);
    AudioClip* clip = Cache(name, asset);
    for (const Receiver& receiver : receivers) receiver(TakeCached(name));
    ReleaseClip(clip);
}

}  // namespace game
