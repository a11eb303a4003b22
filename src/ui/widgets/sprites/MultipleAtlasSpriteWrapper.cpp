/*
 * Lets a sprite widget show a picture by its name alone, whichever atlas holds it. The collector
 * keeps a table of sprite names by atlas, which has to be filled before a name can be found. The
 * wrapper asks that table, takes the atlas from the cache or loads its template, and then changes
 * the widget's atlas and sprite. The use of the atlas is kept in the ShownAssets of the widget's
 * object, and Dispose gives the widget its first atlas back.
 */
#include "ui/widgets/sprites/MultipleAtlasSpriteWrapper.h"

#include "foundation/scene/Live.h"
#include "resources/ResourceFacade.h"
#include "resources/caches/RefCacheFacade.h"
#include "ui/util/pictures/ShownAssets.h"
#include "ui/widgets/sprites/AtlasNameConst.h"

namespace game {

using engine::AtlasHolder;

namespace {

// Has to be a sprite of NewUniversalAtlas, the atlas that is set along with it.
constexpr std::string_view silhouetteSprite = "ui_daoju_jianying";
constexpr float unusedAtlasLife = 30;

// The caller becomes one of its users.
AtlasHolder& AcquireAtlas(const std::string& name) {
    RefCacheFacade& cache = RefCacheFacade::Instance();
    if (engine::EngineObject* cached = cache.RetrieveCache(EngineObjectType::Other, name)) {
        if (auto* holder = dynamic_cast<AtlasHolder*>(cached)) return *holder;
        // Retrieving has already counted a use, which must be given back before the throw or it
        // would stay counted.
        cache.ReleaseCache(cached);
        throw std::runtime_error("what is cached as " + name + " is no atlas");
    }

    const Weak<SceneObject> loaded = ResourceFacade::Instance().LoadTemplateWithoutInstantiate("UI/Atlas/" + name);
    AtlasHolder* holder = loaded ? loaded->Get<AtlasHolder>() : nullptr;
    if (!holder) {
        ResourceFacade::Destroy(loaded);
        throw std::runtime_error("the atlas " + name + " is missing");
    }
    // The cache keeps the AtlasHolder, but what was loaded is the template around it, so the
    // callback captures the template and destroys that.
    cache.SaveCache(holder, name, unusedAtlasLife,
                    [loaded](engine::EngineObject*) { ResourceFacade::Destroy(loaded); });
    return *holder;
}

}  // namespace

void UIAtlasSpriteInfoCollector::AddSpriteInfo(std::string_view atlasName,
                                               const std::vector<std::string>& spriteNames) {
    // A second call for the same atlas adds to its set, and repeated names count once.
    if (!_spritesByAtlas.contains(atlasName)) _spritesByAtlas.Set(std::string(atlasName), {});
    _spritesByAtlas.Find(atlasName)->insert(spriteNames.begin(), spriteNames.end());
}

std::string UIAtlasSpriteInfoCollector::QueryUIAtlasBySpriteName(std::string_view spriteName,
                                                                 const std::vector<std::string>& atlases) const {
    for (const std::string& atlas : atlases) {
        const auto* sprites = _spritesByAtlas.Find(atlas);
        if (sprites && sprites->contains(spriteName)) return atlas;
    }
    // A list that was given is binding: no match in it means an empty result. Only an empty list
    // opens the search to the whole table.
    if (!atlases.empty()) return {};
    for (const auto& [atlas, sprites] : _spritesByAtlas) {
        if (sprites.contains(spriteName)) return atlas;
    }
    return {};
}

MultipleAtlasSpriteWrapper::MultipleAtlasSpriteWrapper(engine::SpriteWidget* sprite,
                                                       std::vector<std::string> queryAtlas)
    : _sprite(sprite), _queryAtlas(std::move(queryAtlas)), _originalAtlas(Live(sprite).atlas) {}

Ref<MultipleAtlasSpriteWrapper> MultipleAtlasSpriteWrapper::Make(engine::SpriteWidget* sprite,
                                                                 const std::vector<Value>& atlases) {
    std::vector<std::string> names;
    // Takes strings, alone or one list deep, and skips other values and repeats: "A", a list of
    // "B" and "A", then 3 gives A, B.
    const auto add = [&](const Value& value) {
        const auto* name = value.If<std::string>();
        if (name && !std::ranges::count(names, *name)) names.push_back(*name);
    };
    for (const Value& value : atlases) {
        add(value);
        if (const auto* list = value.If<engine::List>()) std::ranges::for_each(list->items, add);
    }
    return MakeRef<MultipleAtlasSpriteWrapper>(sprite, std::move(names));
}

void MultipleAtlasSpriteWrapper::set_spriteName(std::optional<std::string> value) {
    if (!value) return _sprite->SetSprite({});
    if (*value == _sprite->SpriteName()) return;

    const std::string found = UIAtlasSpriteInfoCollector::Instance().QueryUIAtlasBySpriteName(*value, _queryAtlas);
    // This throws if the atlas cannot be had, and as the widget is still untouched, it keeps its
    // old picture.
    AtlasHolder& holder = AcquireAtlas(found.empty() ? std::string(AtlasNameConst::NewUniversalAtlas) : found);
    // The new use is taken before the old one is replaced, so a change within one atlas does not
    // leave it without users in between. The callback may run after the cache is gone, hence the
    // check.
    _sprite->sceneObject->GetOrAdd<ShownAssets>()->atlas = MakeRef<AssetUse>(&holder, [](engine::EngineObject* unused) {
        if (RefCacheFacade::HasInstance()) RefCacheFacade::Instance().ReleaseCache(unused);
    });
    _sprite->atlas = holder.atlas;
    _sprite->SetSprite(found.empty() ? silhouetteSprite : *value);
}

void MultipleAtlasSpriteWrapper::set_keepAspectRatio(engine::KeepAspect value) {
    const Vector2 size = _sprite->LocalRect().Size();
    // Only a widget that was Free takes its present shape as the ratio, 2 for 200 by 100;
    // otherwise the ratio it has is kept.
    if (_sprite->aspect == engine::KeepAspect::Free) _sprite->aspectRatio = size.x / size.y;
    _sprite->aspect = value;
}

void MultipleAtlasSpriteWrapper::Dispose() {
    if (!_sprite) return;
    // The widget lets go of the atlas first, and only then is the use of it dropped.
    _sprite->atlas = _originalAtlas;
    _sprite->SetSprite({});
    if (auto* kept = _sprite->sceneObject->Get<ShownAssets>()) kept->atlas = nullptr;
}

}  // namespace game
