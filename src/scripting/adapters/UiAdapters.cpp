#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "engine/script/SceneAdaptors.h"
#include "scripting/adapters/Adapter.h"
#include "scripting/adapters/PopupAdapters.h"
#include "ui/lists/BaseListComponent.h"
#include "ui/lists/ReuseGridListComponent.h"
#include "ui/root/MaskContext.h"
#include "ui/util/pictures/AsyncTexture.h"
#include "ui/views/BaseScriptItemRendererView.h"

namespace game {
namespace {

template <class View>
class BaseScriptViewAdapterOf : public Adaptor<View> {
    void Replace(SceneObject& viewObj) override {
        this->Override(
            "Replace", [&] { View::Replace(viewObj); }, viewObj);
    }
    void Dispose() override {
        this->Override("Dispose", [&] { View::Dispose(); });
    }
};

class BaseScriptViewAdapter : public BaseScriptViewAdapterOf<BaseScriptView> {
    std::string id() const override {
        return Override(Own("id"), [&] { return BaseScriptView::id(); });
    }
};

// clang-format off
class BaseScriptItemRendererViewAdapter : public BaseScriptViewAdapterOf<BaseScriptItemRendererView> {
    using View = BaseScriptItemRendererView;

    SceneObject* viewObject() const override { return Override(Own("viewObject"), [&] { return View::viewObject(); }); }
    Value data() const override { return Override(Own("data"), [&] { return View::data(); }); }
    void set_data(Value data) override { Override("set_data", [&] { View::set_data(data); }, data); }
    int index() const override { return Override(Own("index"), [&] { return View::index(); }); }
    void set_index(int index) override { Override("set_index", [&] { View::set_index(index); }, index); }
    bool selected() const override { return Override(Own("selected"), [&] { return View::selected(); }); }
    void set_selected(bool is) override { Override("set_selected", [&] { View::set_selected(is); }, is); }
    IItemRendererHost* host() const override { return Override(Own("host"), [&] { return View::host(); }); }
    void set_host(IItemRendererHost* host) override { Override("set_host", [&] { View::set_host(host); }, host); }
    Vector3 center() override { return Override(Own("center"), [&] { return View::center(); }); }
    Vector2 size() override { return Override(Own("size"), [&] { return View::size(); }); }
    void Refresh() override { Override("Refresh", [] {}); }
    void OnUpdate() override { Override("OnUpdate", [] {}); }
    void DoPress(bool pressed) override { Override("DoPress", [] {}, pressed); }
    void DoDrag(Vector2 delta) override { Override("DoDrag", [] {}, delta); }
    void DoScroll(float delta) override { Override("DoScroll", [] {}, delta); }
    void DoClick() override { Override("DoClick", [] {}); }
};

class IItemRendererAdapter : public Adaptor<IItemRenderer> {
    template <class Result = void>
    Result Ask(engine::MemberName member, const auto&... arguments) const {
        return Implement<Result>(Marked(Marking::Lasting, member), arguments...);
    }

    SceneObject* viewObject() const override { return Ask<SceneObject*>(Own("viewObject")); }
    Value data() const override { return Ask<Value>(Own("data")); }
    void set_data(Value data) override { Ask("set_data", data); }
    int index() const override { return Ask<int>(Own("index")); }
    void set_index(int index) override { Ask("set_index", index); }
    bool selected() const override { return Ask<bool>(Own("selected")); }
    void set_selected(bool selected) override { Ask("set_selected", selected); }
    IItemRendererHost* host() const override { return Ask<IItemRendererHost*>(Own("host")); }
    void set_host(IItemRendererHost* host) override { Ask("set_host", host); }
    Vector3 center() override { return Ask<Vector3>(Own("center")); }
    void MarkSizeDirty() override { Ask("MarkSizeDirty"); }
    Vector2 size() override { return Ask<Vector2>(Own("size")); }
    void Refresh() override { Ask("Refresh"); }
    void OnUpdate() override { Ask("OnUpdate"); }
    void Dispose() override { Ask("Dispose"); }
};

class IItemRendererFactoryAdapter : public Adaptor<IItemRendererFactory> {
    Ref<IItemRenderer> CreateItem(SceneObject* source) override { return Implement<Ref<IItemRenderer>>("CreateItem", source); }
    void DestroyItem(IItemRenderer* renderer) override { Implement("DestroyItem", renderer); }
};

// Lists are components: one exception doesn't silence a member.
template <class List>
class ListAdapterOf : public engine::ComponentAdaptor<List> {
protected:
    auto Forward(const char* name, auto native, auto&&... arguments) const {
        return this->Override(Marked(Marking::WhileRunning, name), native, arguments...);
    }

private:
    void Init() override { Forward("Init", [&] { List::Init(); }); }
    void InvalidateData() override { Forward("InvalidateData", [&] { List::InvalidateData(); }); }
    void Reposition(bool later) override { Forward("Reposition", [&] { List::Reposition(later); }, later); }
    Value context() const override { return Forward("context", [&] { return List::context(); }); }
    void set_context(Value value) override { Forward("set_context", [&] { List::set_context(value); }, value); }
    void OnItemEventMasked(std::string_view name) override { Forward("OnItemEventMasked", [&] { List::OnItemEventMasked(name); }, name); }
    void OnItemEventRaised(IItemRenderer* render, std::string_view name, Value param) override {
        Forward("OnItemEventRaised", [&] { List::OnItemEventRaised(render, name, param); }, render, name, param);
    }
};

class BaseListComponentAdapter : public ListAdapterOf<BaseListComponent> {
    Vector2 GetItemRendererSizeAt(int index) override { return Forward("GetItemRendererSizeAt", [] { return Vector2(); }, index); }
};

template <class List>
class ReuseListAdapterOf : public ListAdapterOf<List> {
    static constexpr bool hasLayout = !std::is_abstract_v<List>;

    void Dispose() override { this->Forward("Dispose", [&] { List::Dispose(); }); }
    void RefreshItemSelected() override { this->Forward("RefreshItemSelected", [&] { List::RefreshItemSelected(); }); }
    void ValidateData() override { this->Forward("ValidateData", [&] { if constexpr (hasLayout) List::ValidateData(); }); }
    void FillViewContent() override { this->Forward("FillViewContent", [&] { if constexpr (hasLayout) List::FillViewContent(); }); }
};

class ReuseGridListComponentAdapter : public ReuseListAdapterOf<ReuseGridListComponent> {
    void ConfigRenderer(IItemRenderer& renderer, int index) override {
        Forward("ConfigRenderer", [&] { ReuseGridListComponent::ConfigRenderer(renderer, index); }, renderer, index);
    }
    void ResetPosition(const std::vector<Transform*>& list) override {
        Forward("ResetPosition", [&] { ReuseGridListComponent::ResetPosition(list); }, list);
    }
};

template <class Loader>
class AsyncTextureAdapterOf : public Adaptor<Loader> {
    engine::EngineObject* AssetGetter(engine::TextureWidget* texture) override {
        return this->Override("AssetGetter", [&] { return Loader::AssetGetter(texture); }, texture);
    }
    void AssetSetter(engine::TextureWidget* texture, engine::EngineObject* asset) override {
        this->Override("AssetSetter", [&] { Loader::AssetSetter(texture, asset); }, texture, asset);
    }
    void AssetNullSetter(engine::TextureWidget* texture) override {
        this->Override("AssetNullSetter", [&] { Loader::AssetNullSetter(texture); }, texture);
    }
    Ref<IAsyncResourceRequest> GetRequest(std::string_view path) override {
        return this->Override("GetRequest", [&] { return Loader::GetRequest(path); }, path);
    }
};
// clang-format on

}  // namespace

void AddUiAdapters(engine::Domain& domain) {
    domain.AddBase<BaseScriptView, BaseScriptViewAdapter>();
    domain.AddBase<BaseScriptItemRendererView, BaseScriptItemRendererViewAdapter>();
    domain.AddBase<IItemRenderer, IItemRendererAdapter>();
    domain.AddBase<IItemRendererFactory, IItemRendererFactoryAdapter>();
    domain.AddBase<BaseListComponent, BaseListComponentAdapter>();
    domain.AddBase<ReuseAbtractListComponent, ReuseListAdapterOf<ReuseAbtractListComponent>>();
    domain.AddBase<ReuseGridListComponent, ReuseGridListComponentAdapter>();
    domain.AddBase<MaskContext, engine::ComponentAdaptor<MaskContext>>();
    domain.AddBase<AsyncTexture, AsyncTextureAdapterOf<AsyncTexture>>();
    domain.AddBase<AsyncEtc1Texture, AsyncTextureAdapterOf<AsyncEtc1Texture>>();
    AddPopupAdapters(domain);
    AddPopupMenuAdapters(domain);
}

}  // namespace game
