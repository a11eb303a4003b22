#include "resources/loaders/LocalAsyncTemplate.h"

#include "resources/ResourceFacade.h"

namespace game {

template <class T, T (Transform::*get)() const, void (Transform::*set)(T)>
void LocalAsyncTemplate::Kept<T, get, set>::Set(T wanted, SceneObject* instance) {
    value = wanted;
    if (instance) {
        (*instance->transform.*set)(value);
    } else {
        imposed = true;
    }
}

template <class T, T (Transform::*get)() const, void (Transform::*set)(T)>
void LocalAsyncTemplate::Kept<T, get, set>::Settle(Transform& arrived) {
    if (imposed) {
        (arrived.*set)(value);
    } else {
        value = (arrived.*get)();
    }
}

LocalAsyncTemplate::LocalAsyncTemplate(Transform* parent, std::string fallbackPath, bool resetPosition,
                                       bool resetRotation, bool resetScale, SceneObject* indicator)
    : indicator(indicator),
      _parent(parent),
      _fallbackPath(std::move(fallbackPath)),
      _position{{}, resetPosition},
      _rotation{{}, resetRotation},
      _scale{Vector3::One(), resetScale} {
    ShowIndicator(false);
}

Ref<LocalAsyncTemplate> LocalAsyncTemplate::Create(Transform* parent, std::string fallbackPath, bool resetPosition,
                                                   bool resetRotation, bool resetScale, SceneObject* indicator) {
    return MakeRef<LocalAsyncTemplate>(parent, std::move(fallbackPath), resetPosition, resetRotation, resetScale,
                                       indicator);
}

LocalAsyncTemplate::~LocalAsyncTemplate() {
    if (_request) _request->Dispose();
}

void LocalAsyncTemplate::set_path(std::string path) {
    if (path == _path) return;
    _path = std::move(path);
    OnSetPathComplete();
    if (_path.empty()) {
        ClearExistAsset();
        ClearInProgressLoading();
        return ShowIndicator(false);
    }
    ClearInProgressLoading();
    PerformAsyncLoad(_path, _fallbackPath);
}

void LocalAsyncTemplate::set_position(Vector3 position) {
    _position.Set(position, _instance);
}

void LocalAsyncTemplate::set_worldPosition(Vector3 position) {
    _worldPosition.Set(position, _instance);
}

void LocalAsyncTemplate::set_rotation(Quaternion rotation) {
    _rotation.Set(rotation, _instance);
}

void LocalAsyncTemplate::set_scale(Vector3 scale) {
    _scale.Set(scale, _instance);
}

void LocalAsyncTemplate::set_visible(bool visible) {
    _visible = visible;
    if (_instance) _instance->SetActive(visible);
}

void LocalAsyncTemplate::Dispose() {
    BeforeDispose();
    _path.clear();
    ClearExistAsset();
    ClearInProgressLoading();
    _instance = nullptr;
    _parent = nullptr;
    indicator = nullptr;
}

void LocalAsyncTemplate::AssetSetter(engine::EngineObject* asset) {
    _instance = dynamic_cast<SceneObject*>(asset);
    if (_instance && _parent) _instance->transform->SetParent(_parent, engine::Keep::LocalPose);
    if (!_instance) return;

    Transform& transform = *_instance->transform;
    _position.Settle(transform);
    _worldPosition.Settle(transform);
    _rotation.Settle(transform);
    _scale.Settle(transform);
    _instance->SetActive(_visible);
}

void LocalAsyncTemplate::ClearInProgressLoading() {
    if (const auto request = std::exchange(_request, nullptr)) request->Dispose();
}

void LocalAsyncTemplate::ClearExistAsset() {
    engine::EngineObject* instance = AssetGetter();
    if (!instance) return;
    DoDisposeAsset(instance);
    AssetSetter(nullptr);
}

void LocalAsyncTemplate::PerformAsyncLoad(const std::string& path, const std::string& fallbackPath) {
    _request = CreateRequest(path);
    if (_request) {
        ShowIndicator(true);
    } else if (!fallbackPath.empty()) {
        _request = CreateRequest(fallbackPath);
    }
    if (!_request) return;
    _request->set_callback([self = Weak<LocalAsyncTemplate>(this)](IAsyncResourceRequest&) {
        if (const auto holder = self.Lock()) holder->OnLoadTemplateComplete();
    });
}

Ref<IAsyncResourceRequest> LocalAsyncTemplate::CreateRequest(const std::string& requestPath) {
    return ResourceFacade::instance().LoadTemplateAsync(requestPath);
}

void LocalAsyncTemplate::DoDisposeAsset(engine::EngineObject* instance) {
    ResourceFacade::instance().Unload(instance);
}

void LocalAsyncTemplate::OnLoadTemplateComplete() {
    // Out of its slot first: placing the instance runs its components, which may set another path.
    const auto request = std::exchange(_request, nullptr);
    if (!request) return;
    ClearExistAsset();
    if (engine::EngineObject* asset = request->asset()) {
        AssetSetter(asset);
    } else {
        _path.clear();
    }
    if (!_request) ShowIndicator(false);
    request->Dispose();
    onLoadTemplateComplete.Raise();
}

void LocalAsyncTemplate::ShowIndicator(bool shown) const {
    if (indicator) indicator->SetActive(shown);
}

}  // namespace game
