#pragma once

#include "map/entities/components/DisplayComponent.h"
#include "map/nodes/MapComponentType.h"

namespace game {

// Shows the template that its getter names, or the getter's default when that can't be loaded.
class MapTemplateComponent : public InstanceComponent {
public:
    // An empty name means none.
    class INameGetter : public virtual Object {
    public:
        virtual std::string Get(const MapDisplayData* display) const = 0;
        virtual std::string GetDefaultAsset(const MapDisplayData* display) const = 0;

        BOOST_DESCRIBE_CLASS(INameGetter, (), (Get, GetDefaultAsset), (), ())
    };

    // Is given the instance, from when it is placed until it goes back.
    class ITransformer : public virtual Object {
    public:
        virtual void OnReinitialize(Transform& instance) = 0;
        virtual void OnUpdateCameraDistance(Transform& instance, float distance, int lod) = 0;
        virtual void OnRecycle(Transform& instance) = 0;

        BOOST_DESCRIBE_CLASS(ITransformer, (), (OnReinitialize, OnUpdateCameraDistance, OnRecycle), (), ())
    };

    explicit MapTemplateComponent(INameGetter& getter, Ref<ITransformer> transformer = nullptr)
        : _getter(&getter), _transformer(std::move(transformer)) {}
    static Ref<MapTemplateComponent> Make(INameGetter& getter, Ref<ITransformer> transformer = nullptr) {
        return MakeRef<MapTemplateComponent>(getter, std::move(transformer));
    }

    uint8_t type() const override { return MapComponentType::TEMPLATE_COMP; }
    void OnReinitialize(LodEntity& level) override;
    void OnUpdateCameraDistance(LodEntity& level, float distance, int lod) override;
    void OnRecycle(LodEntity& level) override;

private:
    void Load(const std::string& name, bool isDefault);

    const Ref<INameGetter> _getter;
    const Ref<ITransformer> _transformer;

    BOOST_DESCRIBE_CLASS(MapTemplateComponent, (InstanceComponent), (Make), (), ())
};

}  // namespace game
