#pragma once

#include "map/entities/components/DisplayComponent.h"
#include "map/nodes/MapComponentType.h"

namespace game {

// Shows an instance of each template that its getter names, under one object. The getter's default stands in for each
// that can't be loaded.
class MapGroupComponent : public DisplayComponent {
public:
    class INamesGetter : public virtual Object {
    public:
        virtual std::vector<std::string> Get(const MapDisplayData* display) const = 0;
        virtual std::string GetDefaultAsset(const MapDisplayData* display) const = 0;  // empty for none

        BOOST_DESCRIBE_CLASS(INamesGetter, (), (Get, GetDefaultAsset), (), ())
    };

    // Arranges and animates the members.
    class ITransformer : public virtual Object {
    public:
        virtual bool CanShow(const MapDisplayData* display) = 0;
        virtual void OnReinitialize(const MapDisplayData* display, Transform& group) = 0;  // before the first member
        virtual void OnAddChild(Transform& child) = 0;
        virtual void OnUpdateCameraDistance(Transform& group, float distance, int lod) = 0;  // once it has a member
        virtual void OnAppear() = 0;

        // These two come also where it was never reinitialised.
        virtual void OnDisappear() = 0;
        virtual void OnRecycle(Transform& group) = 0;  // before the members go back

        BOOST_DESCRIBE_CLASS(ITransformer, (),
                             (CanShow, OnReinitialize, OnAddChild, OnUpdateCameraDistance, OnAppear, OnDisappear,
                              OnRecycle),
                             (), ())
    };

    explicit MapGroupComponent(INamesGetter& getter, Ref<ITransformer> transformer = nullptr)
        : _getter(&getter), _transformer(std::move(transformer)) {}
    static Ref<MapGroupComponent> Make(INamesGetter& getter, Ref<ITransformer> transformer = nullptr) {
        return MakeRef<MapGroupComponent>(getter, std::move(transformer));
    }

    uint8_t type() const override { return MapComponentType::MAP_GROUP_COMP; }
    void set_data(const Value& value) override;
    bool canShow() const override { return _allowed && !_paths.empty(); }

    void OnAdd(LodEntity& level) override;
    void OnReinitialize(LodEntity& level) override;
    void OnUpdateCameraDistance(LodEntity& level, float distance, int lod) override;
    void OnAppear() override;
    void OnDisappear() override;
    void OnRecycle(LodEntity& level) override;

    const Weak<SceneObject> gameObject = TakeObject("group");

private:
    void Load(size_t member, const std::string& name, bool isDefault);

    const Ref<INamesGetter> _getter;
    const Ref<ITransformer> _transformer;
    std::vector<std::string> _paths;
    std::vector<InstanceLease> _members;
    bool _allowed = true;

    BOOST_DESCRIBE_CLASS(MapGroupComponent, (DisplayComponent), (Make, gameObject), (), ())
};

}  // namespace game
