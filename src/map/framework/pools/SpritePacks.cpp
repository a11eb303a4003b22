/*
 * Looks up sprites and their materials in groups that share one material each. Both packs build a
 * dictionary at the first look-up and answer from it afterwards, so groups must be filled before
 * that.
 */
#include "map/framework/pools/SpritePacks.h"

#include "foundation/log/OutputLogger.h"

namespace game {

SingleSpriteInfo* AdvancedEngineSpritePack::GetSprite(std::string_view path) {
    if (path.empty()) return nullptr;
    if (!_spriteMap) InitMap();
    return (*_spriteMap)[path].Get();
}

engine::Material* AdvancedEngineSpritePack::GetSpriteMat(std::string_view path) {
    const SingleSpriteInfo* info = GetSprite(path);
    return info ? info->mat.Get() : nullptr;
}

std::vector<engine::Material*> AdvancedEngineSpritePack::Materials() const {
    std::vector<engine::Material*> materials;
    // One entry per group, in their order, null where a group has no material.
    for (const EngineSpriteGroup& group : groups) materials.push_back(group.mat);
    return materials;
}

void AdvancedEngineSpritePack::InitMap() {
    _spriteMap.emplace();
    for (size_t i = 0; i < groups.size(); ++i) {
        if (!groups[i].mat) {
            OutputLogger::Error("group mat is null:" + std::to_string(i));
            continue;
        }
        for (const Ref<SingleSpriteInfo>& info : groups[i].sprites) {
            if (!info) continue;
            // The material is stored once per group, so it is copied to each info here; before the
            // first look-up mat is not filled in.
            info->mat = groups[i].mat;
            _spriteMap->Set(info->path, info);
        }
    }
}

const EngineSpritePack::Entry& EngineSpritePack::Find(std::string_view spriteName) {
    if (!_entries) {
        _entries.emplace();
        for (const EngineSpriteGroup& group : groups) {
            for (const Weak<engine::Sprite>& sprite : group.sprites) {
                // Add keeps the first of two equal names, where Set above lets the later one win.
                if (sprite && !sprite->name.empty()) _entries->Add(sprite->name, {sprite, group.mat});
            }
        }
    }
    return (*_entries)[spriteName];
}

}  // namespace game
