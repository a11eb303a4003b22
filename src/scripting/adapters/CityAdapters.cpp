/*
 * Lets script classes derive from the two native building bases. A native call to a virtual member
 * lands in the adapter, passes through Forward, and ends either in the script's override or in the
 * lambda that stands for the native body. BuildingAdapter holds the members that both bases have
 * in common, and the two classes after it differ only in OnLandVoUpdate. AddCityAdapters ties each
 * base to its adapter in a domain.
 */
#include "city/buildings/DefaultBuildingEntity.h"
#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "scripting/adapters/Adapter.h"

namespace game {
namespace {

// Scripts may override all that is virtual in a building. While an override runs, that member is the native one on
// every building with the same base; an exception silences nothing.
// clang-format off
template <class Building>
class BuildingAdapter : public Adaptor<Building> {
protected:
    // Puts the ClassWide marking on the name, so that the members below can't forget it. The
    // lambda handed in as native must name the body as Building::member: an unqualified call would
    // be virtual, come back to the adapter and go round again. It is const so that the const
    // readers can use it as well.
    auto Forward(const char* name, auto native, auto&&... arguments) const {
        // The arguments go on as lvalues and are not moved from, so the native lambda, which
        // captured the same variables by reference, still finds them whole. The this-> is needed
        // because the base class depends on the template parameter.
        return this->Override(Marked(Marking::ClassWide, name), native, arguments...);
    }

private:
    Vector3 position() const override { return Forward("position", [&] { return Building::position(); }); }
    void set_position(Vector3 value) override { Forward("set_position", [&] { Building::set_position(value); }, value); }
    uint8_t assetStyle() const override { return Forward("assetStyle", [&] { return Building::assetStyle(); }); }
    void set_assetStyle(uint8_t style) override { Forward("set_assetStyle", [&] { Building::set_assetStyle(style); }, style); }
    Vector2Int gridPos() const override { return Forward("gridPos", [&] { return Building::gridPos(); }); }
    // The override gets the tile as a const lvalue, while the native lambda uses the plain
    // parameter.
    void set_gridPos(Vector2Int tile) override { Forward("set_gridPos", [&] { Building::set_gridPos(tile); }, std::as_const(tile)); }
    int cityX() const override { return Forward("cityX", [&] { return Building::cityX(); }); }
    int cityY() const override { return Forward("cityY", [&] { return Building::cityY(); }); }

    void OnReinitialize(MapDisplayData& record) override {
        Forward("OnReinitialize", [&] { Building::OnReinitialize(record); }, record);
    }
    void AddComponent(LodEntity& level, MapLandVO& land) override {
        Forward("AddComponent", [&] { Building::AddComponent(level, land); }, level, land);
    }
    void OnLandFieldChanged(const std::string& field) override {
        Forward("OnLandFieldChanged", [&] { Building::OnLandFieldChanged(field); }, field);
    }
    void RefreshLandAsset() override { Forward("RefreshLandAsset", [&] { Building::RefreshLandAsset(); }); }
    void OnRecycle() override { Forward("OnRecycle", [&] { Building::OnRecycle(); }); }
    void Dispose() override { Forward("Dispose", [&] { Building::Dispose(); }); }

    void OnCameraVisible(bool visible) override {
        Forward("OnCameraVisible", [&] { Building::OnCameraVisible(visible); }, visible);
    }
    void OnUpdateCameraDistance(float distance, int lod) override {
        Forward("OnUpdateCameraDistance", [&] { Building::OnUpdateCameraDistance(distance, lod); }, distance, lod);
    }
    void OnUpdateLod(int lastLod, int lod) override {
        Forward("OnUpdateLod", [&] { Building::OnUpdateLod(lastLod, lod); }, lastLod, lod);
    }
    void UpdateOnLodChange(int lastLod, int newLod) override {
        Forward("UpdateOnLodChange", [&] { Building::UpdateOnLodChange(lastLod, newLod); }, lastLod, newLod);
    }
    // The lambda of this member and of the next two is empty: without an override they do nothing,
    // and no native body runs. DoOnMoving below is the same.
    void RefreshComonentsOnEnterCity() override { Forward("RefreshComonentsOnEnterCity", [] {}); }
    void OnUpdate() override { Forward("OnUpdate", [] {}); }
    void PlayAnim(int animId) override { Forward("PlayAnim", [] {}, animId); }

    IMapEntityComponent* GetComponent(uint8_t type) override {
        return Forward("GetComponent", [&] { return Building::GetComponent(type); }, type);
    }
    void RefreshAllComponent() override { Forward("RefreshAllComponent", [&] { Building::RefreshAllComponent(); }); }
    void RefreshComponent(uint8_t type, const Value& customData) override {
        Forward("RefreshComponent", [&] { Building::RefreshComponent(type, customData); }, type, customData);
    }
    void RecycleComponent(uint8_t type, bool remove) override {
        Forward("RecycleComponent", [&] { Building::RecycleComponent(type, remove); }, type, remove);
    }
    void RecycleAllComponent(bool remove) override {
        Forward("RecycleAllComponent", [&] { Building::RecycleAllComponent(remove); }, remove);
    }

    // Selecting and the stages of a move are forwarded one by one, so a script can override the
    // confirm step, say, and keep the native bodies of start and cancel.
    void OnSelect() override { Forward("OnSelect", [&] { Building::OnSelect(); }); }
    void OnDeSelect() override { Forward("OnDeSelect", [&] { Building::OnDeSelect(); }); }
    void ResetSelect() override { Forward("ResetSelect", [&] { Building::ResetSelect(); }); }
    void DoOnMoveStart() override { Forward("DoOnMoveStart", [&] { Building::DoOnMoveStart(); }); }
    void DoOnMoving() override { Forward("DoOnMoving", [] {}); }
    void DoOnMoveConfirm() override { Forward("DoOnMoveConfirm", [&] { Building::DoOnMoveConfirm(); }); }
    void DoOnMoveCancel() override { Forward("DoOnMoveCancel", [&] { Building::DoOnMoveCancel(); }); }
    void ValidatePosition() override { Forward("ValidatePosition", [&] { Building::ValidatePosition(); }); }
};

// For this base OnLandVoUpdate has no native body to fall back on, so a script class has to bring
// its own. The call goes to Override directly, with no marking, and not through Forward with its
// class-wide one.
class AbstractBuildingEntityAdapter : public BuildingAdapter<AbstractBuildingEntity> {
    void OnLandVoUpdate(MapLandVO& land) override {
        // Runs where another member would run its native body, and throws instead. For a script
        // class Farm the text is "OnLandVoUpdate was not found in Farm"; without a class it ends
        // after "in ", since Class() is checked before its name is read.
        const auto missing = [&] { throw std::logic_error("OnLandVoUpdate was not found in " + (Class() ? Class()->Name() : "")); };
        Override(Marked(Marking::None, "OnLandVoUpdate"), missing, land);
    }
};

// This base has its own OnLandVoUpdate, so the member goes through Forward like the shared ones
// and a script may leave it out.
class DefaultBuildingEntityAdapter : public BuildingAdapter<DefaultBuildingEntity> {
    void OnLandVoUpdate(MapLandVO& land) override {
        Forward("OnLandVoUpdate", [&] { DefaultBuildingEntity::OnLandVoUpdate(land); }, land);
    }
};
// clang-format on

}  // namespace

// The build finds this function by its name, through CityAdapters.cpp and the folder src/city, so
// the three have to be renamed together. Run it once for a domain: a base that has an adaptor
// already makes the call throw.
void AddCityAdapters(engine::Domain& domain) {
    domain.AddBase<AbstractBuildingEntity, AbstractBuildingEntityAdapter>();
    domain.AddBase<DefaultBuildingEntity, DefaultBuildingEntityAdapter>();
}

}  // namespace game
