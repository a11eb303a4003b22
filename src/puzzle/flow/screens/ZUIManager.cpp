#include "puzzle/flow/screens/ZUIManager.h"

#include "engine/core/Log.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/events/ZGameEventComponent.h"
#include "puzzle/events/DialogEvents.h"
#include "puzzle/flow/level/MatchManager.h"
#include "resources/ResourceFacade.h"
#include "resources/bundles/AssetBundleManager.h"
#include "resources/loaders/ZResourceManager.h"
#include "ui/root/UIManager.h"

namespace game {

using engine::Log;

namespace {

// Few templates have a form of their own for the screen's shape, and loading a missing one is logged as an error.
bool IsListed(const std::string& path) {
    const std::string file = AssetBundleManager::IdOf(path).append(Resource::GetFileExtension(ResourceType::Template));
    return AssetBundleManager::Instance().GetAssetBundleInfo(file) != nullptr;
}

}  // namespace

void ZUIManager::OnCreated() {
    Singleton::OnCreated();
    if (const UIManager* root = UIManager::instance()) contentTrans = root->matchLayer->transform;
    if (_uiResoutions.empty()) return;

    const float ratio = float(engine::screen.width) / float(engine::screen.height);
    const auto fitting = std::ranges::find_if(_uiResoutions, [ratio](const UIResolution& shape) {
        return shape.minAspectRatio <= ratio && ratio <= shape.maxAspectRatio;
    });
    if (fitting != _uiResoutions.end()) _currentUIResolution = *fitting;
    Log::Info(fmt::format("[UIManager] use resolution {}",
                          engine::EnumName(_currentUIResolution.value_or(UIResolution()).type)));
}

// The dialogs stand in the UI root, which outlasts the game.
void ZUIManager::OnDestroyed() {
    for (const Weak<SceneObject>& object : std::exchange(_loaded, {})) {
        if (ResourceFacade::HasInstance()) ResourceFacade::Destroy(object);
        engine::World::DestroyNow(object);
    }
}

std::vector<Weak<ZGameDialogBase>>& ZUIManager::Stack() {
    std::erase_if(_dialogs, [](const Weak<ZGameDialogBase>& dialog) { return !dialog; });
    return _dialogs;
}

void ZUIManager::Send(Ref<ZGameEvent> event) {
    if (!Destroyed()) GetEventComp().Send(std::move(event));
}

// Pushing

ZGameDialogBase& ZUIManager::LoadForStack(const std::string& name, bool isTop) {
    ZGameDialogBase* dialog = LoadDialog(name, isTop);
    if (!dialog) throw std::invalid_argument("can't find the ui prefab:" + name);
    return *dialog;
}

ZGameDialogBase* ZUIManager::PushDialog(std::string name, Action callback, bool isTop) {
    Log::Info("Push: " + name);
    const Weak<ZGameDialogBase> dialog = &LoadForStack(name, isTop);
    if (ZGameDialogBase* top = GetTop()) top->OnLoseTop();
    Stack().push_back(dialog);
    dialog->OnBecomeTop(true);
    if (dialog->sendPushEvent) Send(ZUIEvents::DialogPush::Create(name, dialog));
    if (!dialog) return nullptr;

    dialog->OnPush([self = Ref(this), dialog, name, callback] {
        if (dialog->sendPushEvent) self->Send(ZUIEvents::DialogPushFinish::Create(name));
        engine::Guarded([&] { CallIfSet(callback); });
        self->OptimizeFullScreenDialog();
    });
    ResetOrder();
    return dialog;
}

ZGameDialogBase* ZUIManager::PushDialogIfNotExist(std::string name) {
    if (!FindDialogByName(name)) return PushDialog(std::move(name));
    Log::Warning(fmt::format("The dialog: {} has existed!", name));
    return nullptr;
}

ZGameDialogBase* ZUIManager::InsertDialogBelow(ZGameDialogBase& below, std::string name) {
    if (!IsDialogShow(&below)) throw std::invalid_argument(below.dialogName + " is not on the stack");
    Log::Info("Insert: " + name);
    const Weak<ZGameDialogBase> dialog = &LoadForStack(name, false);
    std::erase(Stack(), Weak(&below));
    if (ZGameDialogBase* top = GetTop()) top->OnLoseTop();
    _dialogs.insert(_dialogs.end(), {dialog, &below});
    below.OnBecomeTop(false);
    Send(ZUIEvents::DialogPush::Create(name, {}));
    if (!dialog) return nullptr;

    dialog->OnPush([self = Ref(this), name] {
        self->Send(ZUIEvents::DialogPushFinish::Create(name));
        self->OptimizeFullScreenDialog();
    });
    ResetOrder();
    return dialog;
}

// Popping

bool ZUIManager::PopDialog(ZGameDialogBase* dialog, Action callback) {
    if (!IsDialogShow(dialog) || dialog->isClosing()) {
        CallIfSet(callback);
        return false;
    }
    const Ref<ZGameDialogBase> popped = dialog;
    if (dialog == GetTop()) dialog->OnLoseTop();
    std::erase(Stack(), Weak(dialog));
    if (dialog->isFullScreen) OptimizeFullScreenDialog();
    Send(ZUIEvents::DialogPop::Create(dialog->dialogName, dialog));

    const auto finish = [self = Ref(this), name = dialog->dialogName, callback] {
        if (ZGameDialogBase* top = self->GetTop()) top->OnBecomeTop(false);
        self->ResetOrder();
        engine::Guarded([&] { CallIfSet(callback); });
        self->Send(ZUIEvents::DialogPopFinish::Create(name));
    };
    dialog->Destroyed() ? finish() : void(dialog->OnPop(finish));
    return true;
}

bool ZUIManager::PopDialog(std::string_view name, Action callback) {
    ZGameDialogBase* dialog = FindDialogByName(name);
    if (dialog) PopDialog(dialog, std::move(callback));
    return dialog != nullptr;
}

void ZUIManager::ClearDialogsTillLevel(int level) {
    // Taken off together, so that one which pushes another as it closes doesn't keep this going.
    const auto first = Stack().begin() + std::clamp(level, 0, GetDialogDepth());
    std::vector<Weak<ZGameDialogBase>> leaving(first, _dialogs.end());
    _dialogs.erase(first, _dialogs.end());
    std::ranges::reverse(leaving);
    for (const Weak<ZGameDialogBase>& dialog : leaving) {
        if (dialog && !dialog->isClosing()) dialog->OnPop({});
    }
    if (ZGameDialogBase* top = GetTop()) top->OnBecomeTop(false);
    ResetOrder();
    OptimizeFullScreenDialog();
}

// The order

void ZUIManager::ForceDialogTop(std::string_view name) {
    const int index = FindDialogIndex(FindDialogByName(name));
    if (index < 0) return;
    std::rotate(_dialogs.begin() + index, _dialogs.begin() + index + 1, _dialogs.end());
    ResetOrder();
    OptimizeFullScreenDialog();
}

ZGameDialogBase* ZUIManager::GetTop() {
    return Stack().empty() ? nullptr : _dialogs.back().Get();
}

int ZUIManager::FindDialogIndex(const ZGameDialogBase* dialog) {
    const auto found = std::ranges::find(Stack(), dialog, &Weak<ZGameDialogBase>::Get);
    return found == _dialogs.end() ? -1 : int(found - _dialogs.begin());
}

ZGameDialogBase* ZUIManager::FindDialogByName(std::string_view name) {
    for (ZGameDialogBase* dialog : Stack()) {
        if (dialog->dialogName == name) return dialog;
    }
    return nullptr;
}

void ZUIManager::OnBackKey() {
    const std::vector<Weak<ZGameDialogBase>> fromTop(Stack().rbegin(), Stack().rend());
    for (const Weak<ZGameDialogBase>& dialog : fromTop) {
        if (!dialog) continue;
        const bool passesOn = dialog->isPassBackButtonEvent;
        dialog->OnBackKey();
        if (!passesOn) return;
    }
}

// One place stays free, for a mask below the uppermost dialog that wants one.
void ZUIManager::ResetOrder() {
    const int depth = GetDialogDepth();
    if (depth < 2) return;
    int masked = depth - 1;
    while (masked > 0 && _dialogs[masked]->isIgnoreMask()) --masked;
    // A place beyond the last child is the last, so these go in turn.
    for (int index = 0; index < depth; ++index) _dialogs[index]->transform->SetSiblingIndex(index + (index >= masked));
}

void ZUIManager::OptimizeFullScreenDialog() {
    const std::vector<Weak<ZGameDialogBase>> fromTop(Stack().rbegin(), Stack().rend());
    for (bool isCovered = false; const Weak<ZGameDialogBase>& dialog : fromTop) {
        if (dialog) dialog->sceneObject->SetActive(!std::exchange(isCovered, isCovered || dialog->isFullScreen));
    }
}

std::string ZUIManager::DumpUIStack() {
    std::string names;
    for (const ZGameDialogBase* dialog : Stack()) names.insert(0, dialog->dialogName + "\n");
    return names;
}

void ZUIManager::Dump() {
    for (const Weak<ZGameDialogBase>& dialog : std::vector(Stack())) {
        Log::Info(
            fmt::format("dialog name : {}, siblingIndex : {}", dialog->dialogName, dialog->transform->SiblingIndex()));
    }
}

// Loading

ZGameDialogBase* ZUIManager::LoadDialog(std::string name, bool isTop) {
    UIResolutionType variant{};
    SceneObject* object = LoadTemplate("Dialogs/" + name, DialogParentType::CONTENT, isTop, variant);
    auto* dialog = object ? object->Get<ZGameDialogBase>() : nullptr;
    if (!dialog) {
        ResourceFacade::Destroy(object);
        Log::Warning("Dialog load " + name + " failed");
        return nullptr;
    }
    dialog->dialogManager = this;
    dialog->dialogName = std::move(name);
    dialog->resolutionType = variant;
    return dialog;
}

SceneObject* ZUIManager::LoadTemplate(std::string_view name, DialogParentType parent, bool isTop,
                                      UIResolutionType& variant) {
    return LoadVariant(fmt::format("Match/{}", name), variant, [&](const std::string& path) {
        SceneObject* object = IsListed(path) ? ResourceFacade::Instance().LoadTemplate(path) : nullptr;
        if (object) MatchManager::InitObj(ParentFor(*object, parent, isTop), *object->transform);
        return object;
    });
}

SceneObject* ZUIManager::LoadTemplateFromBundle(std::string_view name, DialogParentType parent, bool isTop,
                                                UIResolutionType& variant) {
    return LoadVariant(std::string(name), variant, [&](const std::string& path) {
        const auto* source = ZResourceManager::Instance().CreateSync<SceneObject>(path, false);
        return source ? engine::World::Copy(*source, ParentFor(*source, parent, isTop)) : nullptr;
    });
}

SceneObject* ZUIManager::LoadVariant(const std::string& path, UIResolutionType& variant, const Load& load) {
    SceneObject* object = _currentUIResolution ? load(path + _currentUIResolution->suffix) : nullptr;
    const UIResolution served = object ? *_currentUIResolution : UIResolution();
    variant = served.type;
    if (!object) object = load(path);
    if (!object) return nullptr;

    Log::Info("[UIManager] load prefab " + path + served.suffix + " done!");
    std::erase_if(_loaded, [](const Weak<SceneObject>& earlier) { return !earlier; });
    return _loaded.emplace_back(object);
}

Transform* ZUIManager::ParentFor(const SceneObject& object, DialogParentType parent, bool isTop) const {
    const auto* dialog = object.Get<ZGameDialogBase>();
    return isTop || parent != DialogParentType::CONTENT || (dialog && dialog->isTopUI) ? topUITrans : contentTrans;
}

SceneObject* ZUIManager::LoadTemplateToFront(std::string_view name) {
    UIResolutionType variant{};
    SceneObject* object = LoadTemplate(name, DialogParentType::TOP, true, variant);
    if (!object) Log::Warning(fmt::format("Dialog load {} failed", name));
    return object;
}

SceneObject* ZUIManager::CreateIntroMaskLayer() {
    if (!introMaskLayer) introMaskLayer = LoadTemplateToFront("Prefabs/Intro/IntroMaskLayer");
    if (introMaskLayer) introMaskLayer->transform->SetParent(transform, engine::Keep::WorldPose);
    return introMaskLayer;
}

// ZUICamera

engine::Camera* ZUICamera::UICamera() {
    return UIManager::instance() ? UIManager::instance()->uiCamera.Get() : nullptr;
}

void ZUICamera::SwitchUICameraStackIndex(bool showUICameraFirst) {
    constexpr int uiLayer = 9;
    if (!HasInstance() || !Instance()._mainCamera || !UICamera()) return;
    std::vector<Weak<engine::Camera>>& stack = Instance()._mainCamera->overlays;
    Weak<engine::Camera>& widgetCamera = Instance()._widgetCamera;
    for (const bool isKnown = bool(widgetCamera); engine::Camera * camera : stack) {
        if (!isKnown && camera && camera->sceneObject->name == "UICamera" && camera->sceneObject->layer == uiLayer)
            widgetCamera = camera;
    }
    const auto ui = std::ranges::find(stack, UICamera(), &Weak<engine::Camera>::Get);
    const auto widgets = std::ranges::find(stack, widgetCamera.Get(), &Weak<engine::Camera>::Get);
    if (!widgetCamera || ui == stack.end() || widgets == stack.end()) return;

    if (showUICameraFirst ? ui > widgets : ui < widgets) std::iter_swap(ui, widgets);
    if (showUICameraFirst) UIContainer::uiRoot->sceneObject->SetActive(true);
}

}  // namespace game
