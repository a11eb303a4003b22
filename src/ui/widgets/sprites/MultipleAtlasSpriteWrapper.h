#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "engine/widgets/pictures/AtlasHolder.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"
#include "foundation/IDisposable.h"

#include <set>

namespace game {

// Knows which sprites each atlas has, without loading any. Scripts fill it.
class UIAtlasSpriteInfoCollector : public Object, public Singleton<UIAtlasSpriteInfoCollector> {
public:
    static UIAtlasSpriteInfoCollector& instace() { return Instance(); }

    void AddSpriteInfo(std::string_view atlasName, const std::vector<std::string>& spriteNames);
    void Reset() { _spritesByAtlas.Clear(); }

    // The first of those atlases that has the sprite; without any, the first that was added. Empty for none.
    std::string QueryUIAtlasBySpriteName(std::string_view spriteName,
                                         const std::vector<std::string>& atlases = {}) const;

private:
    ILDictionary<std::string, std::set<std::string, std::less<>>> _spritesByAtlas;

    BOOST_DESCRIBE_CLASS(UIAtlasSpriteInfoCollector, (), (instace, AddSpriteInfo, Reset, QueryUIAtlasBySpriteName), (),
                         ())
};

// Shows sprites by their name alone, from whichever atlas has them. Atlases are loaded on demand, as the templates
// "UI/Atlas/<name>", and shared through the reference cache. The sprite is a user of the one that it shows, also when
// nobody keeps the wrapper.
class MultipleAtlasSpriteWrapper : public IDisposable {
public:
    // Without atlases to look in, it looks in all.
    explicit MultipleAtlasSpriteWrapper(engine::SpriteWidget* sprite, std::vector<std::string> queryAtlas = {});

    // Of the values, names and lists of names count.
    static Ref<MultipleAtlasSpriteWrapper> Make(engine::SpriteWidget* sprite, const std::vector<Value>& atlases = {});

    // The name that it has already changes nothing. Another that no atlas has, also the empty one, shows a silhouette;
    // none shows nothing. Throws for an atlas that can't be loaded.
    std::string spriteName() const { return _sprite->SpriteName(); }
    void set_spriteName(std::optional<std::string> value);

    bool CanDisplaySprite(std::string_view) const { return true; }
    bool HasAtlas(std::string_view atlasName) const { return std::ranges::count(_queryAtlas, atlasName) > 0; }

    void Dispose() override;  // the sprite gets its first atlas back, and shows nothing

    // The sprite, and its members.
    engine::SpriteWidget* sprite() const { return _sprite; }
    SceneObject* sceneObject() const { return _sprite->sceneObject; }
    Transform* transform() const { return _sprite->transform; }
    engine::SpriteType type() const { return _sprite->spriteType; }
    void set_type(engine::SpriteType value) { _sprite->spriteType = value; }
    engine::KeepAspect keepAspectRatio() const { return _sprite->aspect; }
    void set_keepAspectRatio(engine::KeepAspect value);  // the ratio that it has now
    int depth() const { return _sprite->depth; }
    void set_depth(int value) { _sprite->depth = value; }
    int width() const { return _sprite->width; }
    void set_width(int value) { _sprite->SetWidth(value); }
    int height() const { return _sprite->height; }
    void set_height(int value) { _sprite->SetHeight(value); }
    bool applyGradient() const { return _sprite->gradient; }
    void set_applyGradient(bool value) { _sprite->gradient = value; }
    Colour gradientTop() const { return _sprite->gradientTop; }
    void set_gradientTop(Colour value) { _sprite->gradientTop = value; }
    Colour gradientBottom() const { return _sprite->gradientBottom; }
    void set_gradientBottom(Colour value) { _sprite->gradientBottom = value; }
    engine::SpriteEffect effect() const { return _sprite->effect; }
    void set_effect(engine::SpriteEffect value) { _sprite->effect = value; }
    bool disabled() const { return _sprite->IsDisabled(); }
    void set_disabled(bool value) { _sprite->SetDisabled(value); }
    bool isValid() const { return _sprite->IsValid(); }
    Vector4 border() const { return _sprite->Border(); }
    float pixelSize() const { return _sprite->pixelSize; }
    int minWidth() const { return engine::Round(_sprite->LeastSize().x); }
    int minHeight() const { return engine::Round(_sprite->LeastSize().y); }
    engine::Rect drawingDimensions() const { return _sprite->DrawingRect(); }
    bool premultipliedAlpha() const { return _sprite->atlas && _sprite->atlas->premultiplied; }
    void MakePixelPerfect() { _sprite->MakePixelPerfect(); }

private:
    Weak<engine::SpriteWidget> _sprite;
    std::vector<std::string> _queryAtlas;
    Weak<engine::Atlas> _originalAtlas;

    BOOST_DESCRIBE_CLASS(MultipleAtlasSpriteWrapper, (IDisposable),
                         (Make, spriteName, set_spriteName, CanDisplaySprite, HasAtlas, Dispose, sprite, sceneObject,
                          transform, type, set_type, keepAspectRatio, set_keepAspectRatio, depth, set_depth, width,
                          set_width, height, set_height, applyGradient, set_applyGradient, gradientTop, set_gradientTop,
                          gradientBottom, set_gradientBottom, effect, set_effect, disabled, set_disabled, isValid,
                          border, pixelSize, minWidth, minHeight, drawingDimensions, premultipliedAlpha,
                          MakePixelPerfect),
                         (), ())
};

}  // namespace game
