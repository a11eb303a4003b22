#pragma once

#include "collections/pools/LRUPool.h"
#include "foundation/components/ZSingleton.h"
#include "puzzle/view/effects/WindAnimPlayer.h"
#include "puzzle/view/elements/ZEraseElementView.h"

#include <set>

namespace game {

// Keeps the board's views, effects and frame animations for the next use, by the names of their templates.
//
// What it hands out is active, and stands unscaled at the origin of the parent, which may be null. It is the caller's
// until it is put back. Where a template is missing it gives null, and logs that the first time.
class ZEraseElementPool : public ZSingleton::Singleton<ZEraseElementPool> {
public:
    using FrameAction = std::function<void(FrameAnim::FrameAnimation*)>;

    // Of idle objects, after WeedOut.
    static constexpr uint16_t ElementPoolCapacity = 200;
    static constexpr uint16_t FxPoolCapacity = 300;
    static constexpr uint16_t FrameWindAnimPoolCapacity = 30;
    static constexpr uint16_t FrameAnimPoolCapacity = 30;

    static constexpr std::string_view ELEMENT_PATH = "Match3/Prefabs/Element/";
    static constexpr std::string_view FX_PATH = "Match3/Effects/FX/";
    static constexpr std::string_view FrameAnim_PATH = "Match3/FrameAnim/";

    ZEraseElementPool();

    // Putting null back does nothing.
    ZEraseElementView* GetElement(const std::string& key, Transform* parent);
    void PutElement(ZEraseElementView* view, const std::string& key);

    // With `reGet` a new one, though idle ones wait.
    SceneObject* GetFx(const std::string& name, Transform* parent, bool reGet = false);
    void PutFx(const std::string& name, SceneObject* effect);

    FrameAnim::WindAnimPlayer* GetFrameWindAnimTemplate(const std::string& name, Transform* parent);
    void PutFrameWindAnimTemplate(const std::string& name, FrameAnim::WindAnimPlayer* player);

    // Calls `success`, which is to play it, or else `fail`, and logs nothing. The animation comes back by itself when
    // it finishes. Any callback may be empty.
    void GetFrameAnimTemplate(const std::string& name, Transform* parent, std::function<void()> complete,
                              FrameAction finish, FrameAction success, std::function<void()> fail, float duration);
    void PutFrameAnimTemplate(const std::string& name, FrameAnim::FrameAnimation* animation);

    // These two aren't pooled.
    ZEraseSpliceElementLayer* GetElementGroundLayer(const std::string& name, Transform* parent);
    SceneObject* CreateMarker(std::string_view name, Transform* parent);  // of the element templates

    void Preload();
    void WeedOut();
    void Clear();

    int createdCount() const { return _createdCount; }  // pooled objects, ever

    std::vector<std::string> preloadFxList = {"FX_baozha_light", "fx_shizi_A", "fx_cross_extra"};

private:
    template <class T>
    T* Instantiate(std::string_view folder, std::string_view name, bool isExpected = true);
    template <class T>
    LRUPool<std::string, T> MakeCache(uint16_t capacity, std::string_view folder, bool isExpected = true);
    void Park(SceneObject& object);

    LRUPool<std::string, ZEraseElementView> _elementCache;
    LRUPool<std::string, SceneObject> _fxCache;
    LRUPool<std::string, FrameAnim::WindAnimPlayer> _frameWindAnimCache;
    LRUPool<std::string, FrameAnim::FrameAnimation> _frameAnimCache;
    std::set<std::string> _missing;  // paths
    int _createdCount = 0;

    BOOST_DESCRIBE_CLASS(ZEraseElementPool, (ZSingleton::Singleton<ZEraseElementPool>),
                         (ElementPoolCapacity, FxPoolCapacity, FrameWindAnimPoolCapacity, FrameAnimPoolCapacity,
                          FX_PATH, FrameAnim_PATH, GetElement, PutElement, GetFx, PutFx, GetFrameWindAnimTemplate,
                          PutFrameWindAnimTemplate, GetFrameAnimTemplate, PutFrameAnimTemplate, GetElementGroundLayer,
                          Preload, WeedOut, Clear, preloadFxList),
                         (), ())
};

}  // namespace game
