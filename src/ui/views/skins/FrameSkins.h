/*
 * Binds the named parts of a screen's frame to small view classes, so that owners set texts and
 * states through setters and hear of input through std::function members. The parts are fetched by
 * member initialisers, which run before the constructor body; that body then hands them to
 * Forward. Views that react to input derive from ListeningSkin, the purely visual ones from
 * BaseScriptView. An owner calls Make, fills in the callbacks it wants and ends with Dispose.
 */
#pragma once

// Ready-made views of what frames a screen: tabs, titles, windows and sliders. Each takes its parts when it is made; a
// setter whose part is missing does nothing, unless it says that it needs it. Dispose ends their listening, and drops
// their callbacks.

#include "engine/widgets/controls/ProgressBar.h"
#include "ui/lists/effects/KitParticleWidget.h"
#include "ui/util/Parts.h"
#include "ui/views/BaseScriptView.h"

namespace game {

// A view that listens to its parts until it is disposed of.
class ListeningSkin : public BaseScriptView {
public:
    using BaseScriptView::BaseScriptView;

    // Clears the callbacks that went through Forward and no others, so a subclass that adds a
    // callback without forwarding it must drop it itself.
    void Dispose() override;

protected:
    // The callback is a member of this view. A missing part is passed over.
    void Forward(SceneObject* clicked, std::function<void()>& callback);
    // The type of the callback member picks this overload, as with ComWindowSkin's onClose, which
    // is given the clicked object.
    void Forward(SceneObject* clicked, std::function<void(SceneObject*)>& callback);
    // For events without arguments. The event comes as a reference, so the caller must first check
    // the part that holds it.
    void Forward(Event<>& event, std::function<void()>& callback);

private:
    // Defined in the source file, which works because its users, the Forward overloads, are
    // defined there too.
    template <class... Args, class Callback>
    void Listen(Event<Args...>& event, Callback& callback);

    // The functions refer to callback members of this same object, so an entry must not be run
    // once the skin is gone.
    std::vector<std::pair<Subscription, std::function<void()>>> _listening;  // each with what drops its callback

    BOOST_DESCRIBE_CLASS(ListeningSkin, (BaseScriptView), (), (), ())
};

// A tab with one sprite and label for each of its two looks, of which set_Select shows one pair
// and hides the other. A click does no more than call onClick; the owner decides which tab is
// selected and tells each of them.
class ComTabSkin : public ListeningSkin {
public:
    // Listens on the view's own object rather than on a part. The subclasses inherit this
    // constructor, so they report clicks in the same way.
    explicit ComTabSkin(SceneObject& viewObj) : ListeningSkin(viewObj) { Forward(&viewObj, onClick); }
    static Ref<ComTabSkin> Make(SceneObject& viewObj) { return MakeRef<ComTabSkin>(viewObj); }

    // These need their parts.
    virtual void set_Text(std::string_view text);
    // Virtual, so that a call through a ComTabSkin also reaches a subclass's icon or locks. The
    // overrides call this one first and then set what they add.
    virtual void set_Select(bool selected);

    std::function<void()> onClick;

    Weak<engine::SpriteWidget> selectSprite = Part<engine::SpriteWidget>("selectSprite", 0);
    Weak<engine::SpriteWidget> normalSprite = Part<engine::SpriteWidget>("normalSprite", 1);
    Weak<engine::Label> selectLabel = Part<engine::Label>("selectLabel", 2);
    Weak<engine::Label> normalLabel = Part<engine::Label>("normalLabel", 3);

    // Boost.Describe knows just the members listed here, so a new one must be added by hand. The
    // overrides in the subclasses are not listed again, since a call through set_Text or
    // set_Select of this class is virtual.
    BOOST_DESCRIBE_CLASS(ComTabSkin, (ListeningSkin),
                         (Make, set_Text, set_Select, onClick, selectSprite, normalSprite, selectLabel, normalLabel),
                         (), ())
};

class ComTabIconSkin : public ComTabSkin {
public:
    using ComTabSkin::ComTabSkin;
    static Ref<ComTabIconSkin> Make(SceneObject& viewObj) { return MakeRef<ComTabIconSkin>(viewObj); }

    void set_Select(bool selected) override;  // tints the icon too
    void SetIcon(std::string_view spriteName) { SetPartSprite(icon, spriteName); }

    // Continues the numbering of ComTabSkin, whose parts take 0 to 3.
    Weak<engine::SpriteWidget> icon = Part<engine::SpriteWidget>("icon", 4);

    BOOST_DESCRIBE_CLASS(ComTabIconSkin, (ComTabSkin), (Make, SetIcon, icon), (), ())
};

// A tab that has a locked look too.
class ComTabDay5Skin : public ComTabSkin {
public:
    using ComTabSkin::ComTabSkin;
    static Ref<ComTabDay5Skin> Make(SceneObject& viewObj) { return MakeRef<ComTabDay5Skin>(viewObj); }

    // Writes the text to four labels, the two of ComTabSkin and the two for the locked look, so
    // that later changes of state needn't set it again.
    void set_Text(std::string_view text) override;
    void set_Select(bool selected) override;
    // Works apart from set_Select: this one switches between unlockGo and lockGo, that one between
    // normalLock and selectLock. Neither stores its state, so a new tab needs both calls before
    // its look is certain.
    void set_Lock(bool locked);

    Weak<SceneObject> normalLock = Part<SceneObject>("normalLock", 4);
    Weak<SceneObject> selectLock = Part<SceneObject>("selectLock", 5);
    Weak<engine::Label> normalLockLabel = Part<engine::Label>("normalLockLabel", 6);
    Weak<engine::Label> selectLockLabel = Part<engine::Label>("selectLockLabel", 7);
    Weak<SceneObject> unlockGo = Part<SceneObject>("unlockGo", 8);
    Weak<SceneObject> lockGo = Part<SceneObject>("lockGo", 9);

    BOOST_DESCRIBE_CLASS(ComTabDay5Skin, (ComTabSkin),
                         (Make, set_Lock, normalLock, selectLock, normalLockLabel, selectLockLabel, unlockGo, lockGo),
                         (), ())
};

// The title bar of a screen, with a back and an info button.
class ComTitle1Skin : public ListeningSkin {
public:
    explicit ComTitle1Skin(SceneObject& viewObj);
    static Ref<ComTitle1Skin> Make(SceneObject& viewObj) { return MakeRef<ComTitle1Skin>(viewObj); }

    // Changes the label alone; unlike ComTitleMSkin, nothing here is resized to fit the text.
    void SetTitle(std::string_view text) { SetPartText(label, text); }
    SceneObject* BackSceneObject() const { return back; }

    std::function<void()> onBack, onInfo;

    Weak<SceneObject> back = Part<SceneObject>("back", 0);
    Weak<SceneObject> info = Part<SceneObject>("info", 1);
    Weak<engine::Label> label = Part<engine::Label>("label", 2);

    BOOST_DESCRIBE_CLASS(ComTitle1Skin, (ListeningSkin),
                         (Make, SetTitle, BackSceneObject, onBack, onInfo, back, info, label), (), ())
};

// The same with the player's diamonds.
class ComTitle2Skin : public ListeningSkin {
public:
    explicit ComTitle2Skin(SceneObject& viewObj);
    static Ref<ComTitle2Skin> Make(SceneObject& viewObj) { return MakeRef<ComTitle2Skin>(viewObj); }

    void SetTitle(std::string_view text) { SetPartText(titleLabel, text); }
    // Takes finished text, so the owner formats the amount and calls again when it changes.
    void SetDiamond(std::string_view text) { SetPartText(diamondLabel, text); }
    SceneObject* BackSceneObject() const { return back; }

    std::function<void()> onBack, onInfo;

    // The numbers differ from those in ComTitle1Skin: back is 3 here and 0 there, so they can't be
    // copied from one class to the other.
    Weak<engine::Label> titleLabel = Part<engine::Label>("titleLabel", 0);
    Weak<engine::Label> diamondLabel = Part<engine::Label>("diamondLabel", 1);
    Weak<SceneObject> info = Part<SceneObject>("info", 2);
    Weak<SceneObject> back = Part<SceneObject>("back", 3);

    BOOST_DESCRIBE_CLASS(ComTitle2Skin, (ListeningSkin),
                         (Make, SetTitle, SetDiamond, BackSceneObject, onBack, onInfo, titleLabel, diamondLabel, info,
                          back),
                         (), ())
};

// A title without buttons. It has no callbacks, so it does without ListeningSkin.
class ComTitleLineSkin : public BaseScriptView {
public:
    using BaseScriptView::BaseScriptView;
    static Ref<ComTitleLineSkin> Make(SceneObject& viewObj) { return MakeRef<ComTitleLineSkin>(viewObj); }

    void SetTitle(std::string_view text) { SetPartText(label, text); }

    Weak<engine::Label> label = Part<engine::Label>("label", 0);

    BOOST_DESCRIBE_CLASS(ComTitleLineSkin, (BaseScriptView), (Make, SetTitle, label), (), ())
};

// A title whose background grows with a long text.
class ComTitleMSkin : public BaseScriptView {
public:
    using BaseScriptView::BaseScriptView;
    static Ref<ComTitleMSkin> Make(SceneObject& viewObj) { return MakeRef<ComTitleMSkin>(viewObj); }

    void SetTitle(std::string_view text);  // needs both parts

    Weak<engine::Label> title = Part<engine::Label>("title", 0);
    Weak<engine::SpriteWidget> bg = Part<engine::SpriteWidget>("bg", 1);

private:
    // Read once, before SetTitle can change the width, and 0 without a background. It must stay
    // declared below bg, since members are initialised in the order of their declaration.
    int _originalBgWidth = bg ? bg->width : 0;

    BOOST_DESCRIBE_CLASS(ComTitleMSkin, (BaseScriptView), (Make, SetTitle, title, bg), (), ())
};

// A window's title and close button. A click only reports to onClose; closing the window is left
// to the owner.
class ComWindowSkin : public ListeningSkin {
public:
    explicit ComWindowSkin(SceneObject& viewObj) : ListeningSkin(viewObj) { Forward(close, onClose); }
    static Ref<ComWindowSkin> Make(SceneObject& viewObj) { return MakeRef<ComWindowSkin>(viewObj); }

    void SetTitle(std::string_view text) { SetPartText(title, text); }

    std::function<void(SceneObject*)> onClose;

    Weak<engine::Label> title = Part<engine::Label>("title", 0);
    Weak<SceneObject> close = Part<SceneObject>("close", 1);

    BOOST_DESCRIBE_CLASS(ComWindowSkin, (ListeningSkin), (Make, SetTitle, onClose, title, close), (), ())
};

// A slider between a minus and a plus button. What those do is its owner's business.
class ComSliderSkin : public ListeningSkin {
public:
    explicit ComSliderSkin(SceneObject& viewObj);
    static Ref<ComSliderSkin> Make(SceneObject& viewObj) { return MakeRef<ComSliderSkin>(viewObj); }

    // None of these carries a value, so an owner that handles onChange reads the position from the
    // slider.
    std::function<void()> onAdd, onReduce, onChange;

    Weak<engine::SpriteWidget> bg = Part<engine::SpriteWidget>("bg", 0);
    Weak<engine::Slider> slider = Part<engine::Slider>("slider", 1);
    Weak<SceneObject> addBtn = Part<SceneObject>("addBtn", 2);
    Weak<SceneObject> reduceBtn = Part<SceneObject>("reduceBtn", 3);

    BOOST_DESCRIBE_CLASS(ComSliderSkin, (ListeningSkin),
                         (Make, onAdd, onReduce, onChange, bg, slider, addBtn, reduceBtn), (), ())
};

// Adds a number to the slider. SetCount isn't tied to the slider's movement, so the owner must
// call it, for instance from onChange, to keep the two in step.
class ComSliderNumSkin : public ComSliderSkin {
public:
    using ComSliderSkin::ComSliderSkin;
    static Ref<ComSliderNumSkin> Make(SceneObject& viewObj) { return MakeRef<ComSliderNumSkin>(viewObj); }

    void SetCount(int count) { SetPartText(countLabel, std::to_string(count)); }

    Weak<engine::Label> countLabel = Part<engine::Label>("countLabel", 4);

    BOOST_DESCRIBE_CLASS(ComSliderNumSkin, (ComSliderSkin), (Make, SetCount, countLabel), (), ())
};

// The effect with which the guide points at something.
class GuideUIEffectSkin : public BaseScriptView {
public:
    using BaseScriptView::BaseScriptView;
    static Ref<GuideUIEffectSkin> Make(SceneObject& viewObj) { return MakeRef<GuideUIEffectSkin>(viewObj); }

    // There is no setter for this, so the owner works on the particle widget directly.
    Weak<KitParticleWidget> effectContainer = Part<KitParticleWidget>("effectContainer", 0);

    BOOST_DESCRIBE_CLASS(GuideUIEffectSkin, (BaseScriptView), (Make, effectContainer), (), ())
};

}  // namespace game
