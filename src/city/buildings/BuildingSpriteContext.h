#pragma once

#include "foundation/IDisposable.h"
#include "map/framework/core/MapElement.h"

namespace game {

// Which assets a building shows, and which of them have changed since they were last applied.
class BldSpriteAssetContext : public IDisposable {
public:
    std::string templateName() const { return _templateName; }  // empty: it is shown as a sprite
    void set_templateName(std::string name) { Change(_templateName, std::move(name), isTplPathDirty); }
    std::string spriteName() const { return _spriteName; }
    void set_spriteName(std::string name) { Change(_spriteName, std::move(name), isSpritePathDirty); }
    bool addOutLine() const { return _addOutLine; }
    void set_addOutLine(bool outlined) { Change(_addOutLine, outlined, outLineStateDirty); }

    bool isDirty() const { return isTplPathDirty || isSpritePathDirty || outLineStateDirty; }
    void ResetDirty() { isTplPathDirty = isSpritePathDirty = outLineStateDirty = false; }
    void Dispose() override;

    std::string fallBackPath;  // the sprite for a name that the pack lacks
    bool isTplPathDirty = false, isSpritePathDirty = false, outLineStateDirty = false;

private:
    template <class T>
    static void Change(T& field, T value, bool& dirty) {
        dirty |= field != value;
        field = std::move(value);
    }

    std::string _templateName, _spriteName;
    bool _addOutLine = false;

    BOOST_DESCRIBE_CLASS(BldSpriteAssetContext, (IDisposable),
                         (templateName, set_templateName, spriteName, set_spriteName, addOutLine, set_addOutLine,
                          isDirty, ResetDirty, fallBackPath, isTplPathDirty, isSpritePathDirty, outLineStateDirty),
                         (), ())
};

class IBldSpriteCtxFactory : public virtual Object {
public:
    virtual Ref<BldSpriteAssetContext> Create(MapDisplayData& display) = 0;  // null: there is nothing to show
    virtual Ref<BldSpriteAssetContext> Create(std::string spriteName, std::string templateName) = 0;
    virtual void Dispose() = 0;

    // clang-format off
    BOOST_DESCRIBE_CLASS(IBldSpriteCtxFactory, (),
                         ((Ref<BldSpriteAssetContext> (MapDisplayData&)) Create,
                          (Ref<BldSpriteAssetContext> (std::string, std::string)) Create, Dispose),
                         (), ())
    // clang-format on
};

// Keeps one context, which it fills anew for each data.
class SingleSpriteCtxFactory : public IBldSpriteCtxFactory {
public:
    static Ref<BldSpriteAssetContext> Allocate() { return MakeRef<BldSpriteAssetContext>(); }
    static void Recycle(BldSpriteAssetContext* context);

    // A land's asset with a slash is a template. A bare name is a sprite, and for buildings, halls and farms also a
    // template of the buildings' folder.
    Ref<BldSpriteAssetContext> Create(MapDisplayData& display) override;
    Ref<BldSpriteAssetContext> Create(std::string spriteName, std::string templateName) override;
    void Dispose() override { Recycle(std::exchange(CurContext, nullptr).Get()); }

    Ref<BldSpriteAssetContext> CurContext;

private:
    BOOST_DESCRIBE_CLASS(SingleSpriteCtxFactory, (IBldSpriteCtxFactory), (Allocate, Recycle, CurContext), (), ())
};

// Whether lands of that display type have a template for a model.
constexpr bool HasBuildingModel(int displayType) {
    using enum MapObjectDisplayType;
    return displayType == ByteOf(DEFAULT_BUILDING) || displayType == ByteOf(CITY_HALL) ||
           displayType == ByteOf(CITY_FARM);
}

}  // namespace game
