#pragma once

// The ring of buttons over something that the player has tapped: what its parts promise each other. Scripts implement
// most of them.

#include "collections/ResetAtEnd.h"
#include "engine/input/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/script/Ordering.h"
#include "foundation/Engine.h"
#include "foundation/IDisposable.h"
#include "ui/lists/popups/IPopupMenuData.h"

namespace game {

class AbstractPopupMenu;
class IPopupMenuItem;

// A way from a start to an end state, which lasts 1 / speed seconds.
class IPopupMenuItemAnimation : public virtual Object {
public:
    using MenuAnimationCallback = std::function<void(IPopupMenuItemAnimation*)>;

    virtual SceneObject* target() const = 0;
    virtual void set_target(SceneObject* target) = 0;
    virtual float speed() const = 0;
    virtual void set_speed(float speed) = 0;

    // Each of the four ends the play that runs. False when nothing was started.
    virtual bool PlayForward(float delay, MenuAnimationCallback callback) = 0;
    virtual bool PlayBackward(float delay, MenuAnimationCallback callback) = 0;
    virtual void GoFront() = 0;
    virtual void GoEnd() = 0;

    BOOST_DESCRIBE_CLASS(IPopupMenuItemAnimation, (),
                         (target, set_target, speed, set_speed, PlayForward, PlayBackward, GoFront, GoEnd), (), ())
};

class IPopupMenuItemFactory : public virtual Object {
public:
    virtual Ref<IPopupMenuItem> CreateMenuItem() = 0;
    virtual void DestroyMenuItem(IPopupMenuItem& item) = 0;

    BOOST_DESCRIBE_CLASS(IPopupMenuItemFactory, (), (CreateMenuItem, DestroyMenuItem), (), ())
};

// One entry of a menu. Sorting puts the higher priorities first.
class IPopupMenuItemData : public engine::IComparable {
public:
    using Animations = std::vector<Ref<IPopupMenuItemAnimation>>;

    virtual int type() const = 0;  // chooses the pool of its item
    virtual std::string id() const = 0;
    virtual void set_id(std::string id) = 0;
    virtual bool interactive() const = 0;
    virtual void set_interactive(bool interactive) = 0;
    virtual Ref<IPopupMenuItemFactory> factory() const = 0;  // asked only by a type that has no pool yet
    virtual int priority() const = 0;

    Vector3 position;  // under the menu's root
    Animations animations;
    int index = 0, total = 0;  // for the menu's own layout

    BOOST_DESCRIBE_CLASS(IPopupMenuItemData, (engine::IComparable),
                         (type, id, set_id, interactive, set_interactive, factory, priority, position, animations,
                          index, total),
                         (), ())
};

// The view of an entry.
class IPopupMenuItem : public virtual IDisposable {
public:
    using Callback = IPopupMenuItemAnimation::MenuAnimationCallback;

    virtual int type() const = 0;
    virtual SceneObject* sceneObject() const = 0;
    virtual engine::BoxCollider* collider() = 0;  // that takes its clicks; may be null
    virtual bool interactive() const = 0;         // for subclasses: clicks come all the same
    virtual void set_interactive(bool interactive) = 0;
    virtual IPopupMenuItemData* data() const = 0;
    virtual void set_data(IPopupMenuItemData* data) = 0;

    virtual void OnShow() = 0;
    virtual void OnHide() = 0;
    virtual void OnFinishShow() = 0;

    // Each has the animation move this item's object. An index is one into the animations of its data. Where there is
    // no animation nothing happens.
    bool PlayForward(int at, float delay, Callback callback) { return PlayForward(AnimationAt(at), delay, callback); }
    bool PlayForward(Ref<IPopupMenuItemAnimation> animation, float delay, Callback callback);
    bool PlayBackward(int at, float delay, Callback callback) { return PlayBackward(AnimationAt(at), delay, callback); }
    bool PlayBackward(Ref<IPopupMenuItemAnimation> animation, float delay, Callback callback);
    void GoFront(int at) { GoFront(AnimationAt(at)); }
    void GoFront(Ref<IPopupMenuItemAnimation> animation);
    void GoEnd(int at) { GoEnd(AnimationAt(at)); }
    void GoEnd(Ref<IPopupMenuItemAnimation> animation);

    int index = 0;                                  // in its menu
    Ref<IPopupMenuItemAnimation> currentAnimation;  // that was played last
    Event<IPopupMenuItem*> onClick;

private:
    using Played = Ref<IPopupMenuItemAnimation>;

    Played AnimationAt(int at) const;
    bool Bind(const Played& animation) const;

    // clang-format off
    BOOST_DESCRIBE_CLASS(IPopupMenuItem, (IDisposable),
                         (type, sceneObject, collider, interactive, set_interactive, data, set_data, OnShow, OnHide,
                          OnFinishShow, (bool (int, float, Callback)) PlayForward,
                          (bool (Played, float, Callback)) PlayForward, (bool (int, float, Callback)) PlayBackward,
                          (bool (Played, float, Callback)) PlayBackward, (void (int)) GoFront, (void (Played)) GoFront,
                          (void (int)) GoEnd, (void (Played)) GoEnd, index, currentAnimation, onClick),
                         (), ())
    // clang-format on
};

class IPopupMenuItemFilter : public virtual Object {
public:
    virtual bool ShouldShowItem(IPopupMenuData* menuData, IPopupMenuItemData* data) = 0;
    virtual bool CanExecute(IPopupMenuData* menuData, IPopupMenuItemData* data) = 0;
    virtual std::string GetNotice(IPopupMenuData* menuData, IPopupMenuItemData* data) = 0;

    BOOST_DESCRIBE_CLASS(IPopupMenuItemFilter, (), (ShouldShowItem, CanExecute, GetNotice), (), ())
};

// The controller, which has a menu for each type of data.
class IPopupMenuFacade : public virtual Object {
public:
    virtual bool active() const = 0;
    virtual bool visible() const = 0;
    virtual void RegistPopupMenuAgent(AbstractPopupMenu* agent) = 0;
    virtual void ShowMenu(IPopupMenuData* menuData, Transform* followTarget) = 0;
    virtual void HideMenu(bool cleanup) = 0;

    BOOST_DESCRIBE_CLASS(IPopupMenuFacade, (), (active, visible, RegistPopupMenuAgent, ShowMenu, HideMenu), (), ())
};

// Where everybody finds the controller that the scripts have installed.
class PopupMenuFacade {
public:
    static IPopupMenuFacade* instance() { return _impl.Get(); }  // null before the first
    static void SetImpl(Ref<IPopupMenuFacade> impl);             // the one before hides its menu, with clean-up

private:
    static inline Ref<IPopupMenuFacade> _impl;
    static inline const ResetAtEnd _reset{_impl};

    BOOST_DESCRIBE_CLASS(PopupMenuFacade, (), (instance, SetImpl), (), ())
};

}  // namespace game
