#pragma once

#include "engine/core/math/Rect.h"
#include "foundation/components/ZSingleton.h"
#include "puzzle/flow/screens/dialogs/ZGameDialogBase.h"

namespace engine {
class Camera;
}

namespace game {

BOOST_DEFINE_ENUM_CLASS(DialogParentType, ROOT, CONTENT, TOP)

// For screens whose width by height lies within the bounds, a template whose name ends in the suffix goes first.
struct UIResolution {
    std::string name;
    UIResolutionType type{};
    float minAspectRatio = 0;
    float maxAspectRatio = 0;
    std::string suffix;
};
BOOST_DESCRIBE_STRUCT(UIResolution, (), (name, type, minAspectRatio, maxAspectRatio, suffix))

// The puzzle's own stack of dialogs, which it announces on the bus. All that it has loaded ends with it, and a dialog
// that somebody else destroys has left the stack. Any callback may be empty, and may push and pop.
class ZUIManager : public ZSingleton::Singleton<ZUIManager> {
public:
    using Action = std::function<void()>;

    // The callback follows the dialog's clip. A missing template is a std::invalid_argument, and changes nothing.
    ZGameDialogBase* PushDialog(std::string name, Action callback = {}, bool isTop = false);
    ZGameDialogBase* PushDialogIfNotExist(std::string name);                       // else null
    ZGameDialogBase* InsertDialogBelow(ZGameDialogBase& below, std::string name);  // which becomes the top

    // False for one that is null, closing or not on the stack; the callback then runs at once.
    bool PopDialog(ZGameDialogBase* dialog, Action callback = {});
    bool PopDialog(std::string_view name, Action callback = {});  // false, and no callback, without such a one
    void ClearDialogsTillLevel(int level);                        // unannounced
    void ClearDialogs() { ClearDialogsTillLevel(0); }
    void ForceDialogTop(std::string_view name);  // nobody is told

    ZGameDialogBase* GetTop();
    int GetDialogDepth() { return int(Stack().size()); }
    int FindDialogIndex(const ZGameDialogBase* dialog);  // from the bottom, or -1
    bool IsDialogShow(const ZGameDialogBase* dialog) { return FindDialogIndex(dialog) >= 0; }
    ZGameDialogBase* FindDialogByName(std::string_view name);  // the lowest

    void OnBackKey();  // for the scripts, which know whether anything lies over the dialogs
    void ResetOrder();
    void OptimizeFullScreenDialog();
    std::string DumpUIStack();
    void Dump();

    // Each gives a new instance, or null. LoadTemplate looks below "Match/", the other among the packaged files.
    ZGameDialogBase* LoadDialog(std::string name, bool isTop);
    SceneObject* LoadTemplate(std::string_view name, DialogParentType parent, bool isTop, UIResolutionType& variant);
    SceneObject* LoadTemplateFromBundle(std::string_view name, DialogParentType parent, bool isTop,
                                        UIResolutionType& variant);
    SceneObject* LoadTemplateToFront(std::string_view name);
    SceneObject* CreateIntroMaskLayer();  // one for all calls

    engine::Rect safeArea() const { return {}; }
    void AdjustSafeArea() {}

    Weak<Transform> contentTrans, topUITrans;
    Weak<SceneObject> introMaskLayer;

private:
    using Load = std::function<SceneObject*(const std::string& path)>;

    void OnCreated() override;
    void OnDestroyed() override;

    std::vector<Weak<ZGameDialogBase>>& Stack();
    ZGameDialogBase& LoadForStack(const std::string& name, bool isTop);
    SceneObject* LoadVariant(const std::string& path, UIResolutionType& variant, const Load& load);
    Transform* ParentFor(const SceneObject& object, DialogParentType parent, bool isTop) const;
    void Send(Ref<ZGameEvent> event);

    std::vector<Weak<ZGameDialogBase>> _dialogs;  // from the bottom
    std::vector<Weak<SceneObject>> _loaded;
    std::vector<UIResolution> _uiResoutions;
    std::optional<UIResolution> _currentUIResolution;

    BOOST_DESCRIBE_CLASS(ZUIManager, (ZSingleton::Singleton<ZUIManager>),
                         (PushDialog, PushDialogIfNotExist, InsertDialogBelow,
                          (bool(ZGameDialogBase*, Action))PopDialog, (bool(std::string_view, Action))PopDialog,
                          ClearDialogsTillLevel, ClearDialogs, ForceDialogTop, GetTop, GetDialogDepth, FindDialogIndex,
                          IsDialogShow, FindDialogByName, OnBackKey, ResetOrder, OptimizeFullScreenDialog, DumpUIStack,
                          Dump, LoadDialog, LoadTemplate, LoadTemplateFromBundle, LoadTemplateToFront,
                          CreateIntroMaskLayer, safeArea, AdjustSafeArea, contentTrans, topUITrans, introMaskLayer),
                         (), (_uiResoutions))
};

// Lets the scripts choose which of the UI's two cameras is drawn over the other.
class ZUICamera : public ZSingleton::Singleton<ZUICamera> {
public:
    static engine::Camera* UICamera();
    // Does nothing unless both are overlays of `_mainCamera`.
    static void SwitchUICameraStackIndex(bool showUICameraFirst);

    Weak<engine::Camera> _mainCamera;

private:
    Weak<engine::Camera> _widgetCamera;

    BOOST_DESCRIBE_CLASS(ZUICamera, (ZSingleton::Singleton<ZUICamera>),
                         (UICamera, SwitchUICameraStackIndex, _mainCamera), (), ())
};

}  // namespace game
