#pragma once

#include "collections/ILDictionary.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"
#include "foundation/scene/MaterialPack.h"

namespace game {

// The sprite that stands for a template, and how it is drawn.
class SingleSpriteInfo : public Object {
public:
    std::string path;  // of that template
    Weak<engine::Sprite> sprite;
    Vector3 pos;  // these three: its pose under the item's anchor
    Quaternion rotation;
    Vector3 scale = Vector3::One();
    Vector3 flagPosition;
    int sortingOrder = 0;
    Weak<engine::Material> mat;  // that of its group, once the pack has been asked
    int size = 0;
    bool flipX = false;
    Vector2 savePivoit;
    Vector3 worldMapOffset;
    Vector2 fogTilling, fogOffset;
    float fogMaskLimit = 0;

private:
    BOOST_DESCRIBE_CLASS(SingleSpriteInfo, (),
                         (path, sprite, pos, rotation, scale, flagPosition, sortingOrder, mat, size, flipX, savePivoit,
                          worldMapOffset, fogTilling, fogOffset, fogMaskLimit),
                         (), ())
};

// The sprites of many map items, on a template. The groups are read at the first look-up, and never again; what it
// lacks is null.
class AdvancedEngineSpritePack : public Component, public MaterialPack {
public:
    struct EngineSpriteGroup {
        Weak<engine::Material> mat;  // without one the group is left out
        std::vector<Ref<SingleSpriteInfo>> sprites;

        BOOST_DESCRIBE_CLASS(EngineSpriteGroup, (), (mat, sprites), (), ())
    };

    SingleSpriteInfo* GetSprite(std::string_view path);  // of two with one path, the later
    bool HasSprite(std::string_view path) { return GetSprite(path) != nullptr; }
    engine::Material* GetSpriteMat(std::string_view path);

    std::vector<engine::Material*> Materials() const override;

    std::vector<EngineSpriteGroup> groups;

private:
    void InitMap();

    std::optional<ILDictionary<std::string, Ref<SingleSpriteInfo>>> _spriteMap;

    BOOST_DESCRIBE_CLASS(AdvancedEngineSpritePack, (Component), (GetSprite, HasSprite, GetSpriteMat, groups), (), ())
};

// The same for plain sprites, by their own names. Of two with one name the first counts.
class EngineSpritePack : public Component {
public:
    struct EngineSpriteGroup {
        Weak<engine::Material> mat;
        std::vector<Weak<engine::Sprite>> sprites;

        BOOST_DESCRIBE_CLASS(EngineSpriteGroup, (), (mat, sprites), (), ())
    };

    engine::Sprite* GetSprite(std::string_view spriteName) { return Find(spriteName).sprite; }
    engine::Material* GetSpriteMat(std::string_view spriteName) { return Find(spriteName).material; }

    std::vector<EngineSpriteGroup> groups;

private:
    struct Entry {
        Weak<engine::Sprite> sprite;
        Weak<engine::Material> material;
    };

    const Entry& Find(std::string_view spriteName);

    std::optional<ILDictionary<std::string, Entry>> _entries;

    BOOST_DESCRIBE_CLASS(EngineSpritePack, (Component), (GetSprite, GetSpriteMat, groups), (), ())
};

}  // namespace game
