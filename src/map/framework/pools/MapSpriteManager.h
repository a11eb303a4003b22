#pragma once

#include "collections/Singleton.h"
#include "map/framework/pools/SpritePacks.h"

#include <map>

namespace game {

class MapSpritePool;

// Finds sprites in packs that it loads by their resource names, and keeps for the rest of the run. Main thread only.
class MapSpriteManager : public Object, public Singleton<MapSpriteManager> {
public:
    using Callback = std::function<void(SingleSpriteInfo&)>;

    static MapSpriteManager& instance() { return Instance(); }
    ~MapSpriteManager() override;

    // Calls back inside the call when the pack is there, else when it arrives, in the order of asking; never for a path
    // that it lacks. A pack that fails to load is logged, and tried again by the next request.
    //
    // For native code: the request ends with the Subscription.
    Subscription Request(std::string_view pack, std::string_view path, Callback callback);

    // For scripts: Unload cancels the first request that waits with that callback.
    void Load(std::string_view pack, std::string_view path, Callback callback);
    void Unload(std::string_view pack, const Callback& callback);

private:
    friend Singleton;

    MapSpriteManager();

    std::map<std::string, Ref<MapSpritePool>, std::less<>> _pools;

    BOOST_DESCRIBE_CLASS(MapSpriteManager, (), (instance, Load, Unload), (), ())
};

}  // namespace game
