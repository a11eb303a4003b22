#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "engine/assets/Asset.h"
#include "foundation/Engine.h"

namespace game {

class IAsyncResourceRequest;

// The strategy game's clips by name: from the reference cache, or else loaded from "Audios/" and put there. Whoever
// gets a clip holds one use of it until ReleaseClip; a minute after the last it is unloaded. Main thread only.
class AudioClips : public Object, public Singleton<AudioClips> {
public:
    using Receiver = std::function<void(engine::AudioClip*)>;

    // Both give null when there is no such clip. A cached one arrives inside the call.
    static engine::AudioClip* LoadClip(const std::string& name);
    static void LoadClipAsync(const std::string& name, Receiver receiver);

    static void ReleaseClip(engine::AudioClip* clip);  // null is ignored

private:
    friend Singleton;

    struct Load {
        Weak<IAsyncResourceRequest> request;  // gone when the resources were cleared under it
        std::vector<Receiver> receivers;
    };

    AudioClips() = default;

    void OnLoadClipAsync(const std::string& name, engine::EngineObject* asset);

    // One load serves all who ask meanwhile: the cache unloads a clip once, however often it was loaded.
    ILDictionary<std::string, Load> _loads;
};

}  // namespace game
