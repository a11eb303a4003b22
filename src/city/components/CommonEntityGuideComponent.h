#pragma once

#include "map/entities/bars/BaseMapEntityUIComponent.h"
#include "map/nodes/MapComponentType.h"
#include "map/nodes/MapEntitySettings.h"

namespace game {

// Has a context for a MapEntityGuideEffectVO, and for nothing else.
class CommonEntityGuideDataFactory : public BaseMapEntityUIComponent::IUIContextFactory {
public:
    Ref<UIComponentContext> GetContext(const Value& data) override;
    void Clear() override { UIComponentContext::Recycle(std::exchange(_context, nullptr).Get()); }

private:
    Ref<UIComponentContext> _context;

    BOOST_DESCRIBE_CLASS(CommonEntityGuideDataFactory, (BaseMapEntityUIComponent::IUIContextFactory), (), (), ())
};

// The guide's effect on an entity of the player. It shows from a refresh with a MapEntityGuideEffectVO until the next
// one with other data.
class CommonEntityGuideComponent : public BaseMapEntityUIComponent {
public:
    explicit CommonEntityGuideComponent(Ref<IUIContextFactory> factory)
        : BaseMapEntityUIComponent(std::move(factory), MapEntityComponentType::COMMON_ENTITY_GUIDE) {}
    static Ref<CommonEntityGuideComponent> Make(Ref<IUIContextFactory> factory);

    bool canShow() const override;

protected:
    void OnCreateComponentContex(const Value& data) override { _effect = data.If<MapEntityGuideEffectVO>(); }
    Transform* GetViewParent() override;
    Ref<BaseScriptView> CreateView(SceneObject& viewObj) override;
    void RefreshView(const Value& viewData) override;

private:
    Ref<MapEntityGuideEffectVO> _effect;

    BOOST_DESCRIBE_CLASS(CommonEntityGuideComponent, (BaseMapEntityUIComponent), (Make), (), ())
};

}  // namespace game
