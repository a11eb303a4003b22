/*
 * Binds the parts of item, hero, equipment, player, skill and soldier icons to view classes with
 * setters for what they show. Parts are fetched by member initialisers in order of declaration,
 * and some later members, such as `size` and the texture loaders, are built from them. None of
 * these views reports clicks, so they derive from BaseScriptView without callbacks. Those that
 * hold a loader or an atlas wrapper override Dispose to end it, so an owner must call Dispose when
 * it is done with the view.
 */
#pragma once

// Ready-made views of the game's icons. Each takes its parts when it is made; a setter whose part is missing does
// nothing, unless it says that it needs it.

#include "ui/util/Parts.h"
#include "ui/util/pictures/AsyncTexture.h"
#include "ui/util/pictures/WebTexture.h"
#include "ui/views/BaseScriptView.h"
#include "ui/widgets/sprites/MultipleAtlasSpriteWrapper.h"

namespace game {

// An item in the frame of its quality, with a count.
class ComItemSkin : public BaseScriptView {
public:
    // Builds the atlas wrapper in the body, when iconSprite has already been fetched.
    explicit ComItemSkin(SceneObject& viewObj);
    static Ref<ComItemSkin> Make(SceneObject& viewObj) { return MakeRef<ComItemSkin>(viewObj); }

    void SetQuality(std::string_view spriteName);  // needs the frame; no name changes nothing
    void SetIcon(std::string spriteName);          // from any of the item atlases, fitted into a square of `size`
    void SetInnerText(std::string_view text) { SetPartText(innerLabel, text); }
    // Shows countLabel and hides xLabel; setXCount does the reverse. The last of the two to be
    // called decides which count is seen.
    void SetCount(int count);   // "5"
    void setXCount(int count);  // "X 5", in the place of that
    void Dispose() override;

    Weak<engine::SpriteWidget> quality = Part<engine::SpriteWidget>("quality", 0);
    Weak<engine::Label> innerLabel = Part<engine::Label>("innerLabel", 1);
    Weak<engine::Label> countLabel = Part<engine::Label>("countLabel", 2);
    Weak<engine::Label> xLabel = Part<engine::Label>("xLabel", 3);
    Weak<engine::SpriteWidget> iconSprite = Part<engine::SpriteWidget>("iconSprite", 4);
    Weak<engine::SpriteWidget> bg = Part<engine::SpriteWidget>("bg", 6);
    // Taken from the sprite's height before any icon is set, as SetIcon resizes that same sprite.
    // It must stay below iconSprite. An owner may change it, which takes effect at the next
    // SetIcon.
    int size = iconSprite ? iconSprite->height : 0;

private:
    // Null if the view has no iconSprite, and again after Dispose.
    Ref<MultipleAtlasSpriteWrapper> _icon;

    BOOST_DESCRIBE_CLASS(ComItemSkin, (BaseScriptView),
                         (Make, SetQuality, SetIcon, SetInnerText, SetCount, setXCount, quality, innerLabel, countLabel,
                          xLabel, iconSprite, bg, size),
                         (), ())
};

// A hero's portrait with quality, level and type. The portrait is loaded through _head and the
// type sprite is found through _type, so both are set by their setters rather than on the widgets.
class ComHeroSkin : public BaseScriptView {
public:
    explicit ComHeroSkin(SceneObject& viewObj);
    static Ref<ComHeroSkin> Make(SceneObject& viewObj) { return MakeRef<ComHeroSkin>(viewObj); }

    void SetQuality(std::string_view spriteName) { SetPartSprite(quality, spriteName); }
    void SetHead(std::string path) { _head->set_path(std::move(path)); }  // of an ETC1TextureInfo
    void SetLevel(int value) { SetPartText(level, std::to_string(value)); }
    // Leaves the text alone, so a hidden level comes back as it was last set.
    void ShowLevel(bool shown) { ShowPart(level, shown); }
    // Does nothing without the type sprite or after Dispose. An empty name is passed on, whereas
    // ComItemSkin's SetIcon ignores one.
    void SetType(std::string spriteName);  // from the hero atlases
    void SetTypeBg(std::string_view spriteName) { SetPartSprite(typeBg, spriteName); }
    void Dispose() override;

    Weak<engine::SpriteWidget> quality = Part<engine::SpriteWidget>("quality", 0);
    Weak<engine::TextureWidget> head = Part<engine::TextureWidget>("head", 1);
    Weak<engine::Label> level = Part<engine::Label>("level", 2);
    Weak<engine::SpriteWidget> typeBg = Part<engine::SpriteWidget>("typeBg", 3);
    Weak<engine::SpriteWidget> type = Part<engine::SpriteWidget>("type", 4);
    Weak<engine::SpriteWidget> bg = Part<engine::SpriteWidget>("bg", 5);

private:
    // Made from head, so it must be declared after it. It is made even if the view has no head,
    // which is why SetHead and Dispose use it without a test.
    const Ref<AsyncEtc1Texture> _head = AsyncEtc1Texture::Make(head);
    // Made in the constructor, and only if the type sprite exists.
    Ref<MultipleAtlasSpriteWrapper> _type;

    BOOST_DESCRIBE_CLASS(ComHeroSkin, (BaseScriptView),
                         (Make, SetQuality, SetHead, SetLevel, ShowLevel, SetType, SetTypeBg, quality, head, level,
                          typeBg, type, bg),
                         (), ())
};

// A ComHeroSkin with a row of stars, whose number comes from the view and not from the code.
class ComHeroStarSkin : public ComHeroSkin {
public:
    explicit ComHeroStarSkin(SceneObject& viewObj);
    static Ref<ComHeroStarSkin> Make(SceneObject& viewObj) { return MakeRef<ComHeroStarSkin>(viewObj); }

    void SetStar(int count);  // shows the first so many

    // Filled once in the constructor, in the order the view lists them, and empty if the view has
    // none. An entry can be null.
    std::vector<Weak<SceneObject>> stars;

    BOOST_DESCRIBE_CLASS(ComHeroStarSkin, (ComHeroSkin), (Make, SetStar, stars), (), ())
};

// An equipment icon that only gathers its parts. It has no setters, so its owner writes to the
// widgets directly and must allow for missing ones.
class ComIconEquipSkin : public BaseScriptView {
public:
    using BaseScriptView::BaseScriptView;
    static Ref<ComIconEquipSkin> Make(SceneObject& viewObj) { return MakeRef<ComIconEquipSkin>(viewObj); }

    Weak<engine::SpriteWidget> quality = Part<engine::SpriteWidget>("quality", 0);
    Weak<engine::SpriteWidget> icon = Part<engine::SpriteWidget>("icon", 1);
    Weak<engine::Label> levelLabel = Part<engine::Label>("levelLabel", 2);
    Weak<engine::SpriteWidget> typeBg = Part<engine::SpriteWidget>("typeBg", 3);
    Weak<engine::SpriteWidget> type = Part<engine::SpriteWidget>("type", 4);

    BOOST_DESCRIBE_CLASS(ComIconEquipSkin, (BaseScriptView), (Make, quality, icon, levelLabel, typeBg, type), (), ())
};

// A player's portrait, which may come from the web or from a local folder. SetHead decides which
// from the form of the text alone.
class ComPlayerHeadSkin : public BaseScriptView {
public:
    using BaseScriptView::BaseScriptView;
    static Ref<ComPlayerHeadSkin> Make(SceneObject& viewObj) { return MakeRef<ComPlayerHeadSkin>(viewObj); }

    // A web address; an upload ("head-…"), for which the folder's default stands until it is there; a picture of the
    // folder; or nothing.
    void SetHead(std::string_view headText, std::string_view folder, bool isETC1);
    void Dispose() override;

    Weak<engine::SpriteWidget> bg = Part<engine::SpriteWidget>("bg", 0);
    Weak<engine::TextureWidget> head = Part<engine::TextureWidget>("head", 1);

private:
    // Built from head, and so declared below it. SetHead hands each kind of picture to this one
    // loader, so a new head replaces the last through the same object.
    const Ref<WebTexture> _head = WebTexture::Make(head);

    BOOST_DESCRIBE_CLASS(ComPlayerHeadSkin, (BaseScriptView), (Make, SetHead, bg, head), (), ())
};

// A skill's icon, level and lock. The three setters don't affect each other: locking shows
// lockObject but leaves the icon and the level as they are.
class ComSkillSkin : public BaseScriptView {
public:
    using BaseScriptView::BaseScriptView;
    static Ref<ComSkillSkin> Make(SceneObject& viewObj) { return MakeRef<ComSkillSkin>(viewObj); }

    void SetIcon(std::string_view spriteName) { SetPartSprite(icon, spriteName); }
    void SetLevel(int value) { SetPartText(level, std::to_string(value)); }
    void SetLock(bool locked) { ShowPart(lockObject, locked); }

    Weak<engine::SpriteWidget> icon = Part<engine::SpriteWidget>("icon", 0);
    Weak<engine::Label> level = Part<engine::Label>("level", 1);
    Weak<SceneObject> lockObject = Part<SceneObject>("lockObject", 2);

    BOOST_DESCRIBE_CLASS(ComSkillSkin, (BaseScriptView), (Make, SetIcon, SetLevel, SetLock, icon, level, lockObject),
                         (), ())
};

// A soldier's icon. Its pictures are plain sprites set by name, so it holds no loader and needs no
// Dispose of its own.
class ComSoldierSkin : public BaseScriptView {
public:
    using BaseScriptView::BaseScriptView;
    static Ref<ComSoldierSkin> Make(SceneObject& viewObj) { return MakeRef<ComSoldierSkin>(viewObj); }

    // The quality is shown by the background, as this view has no separate frame for it.
    void SetQuality(std::string_view spriteName) { SetPartSprite(bg, spriteName); }
    void SetHead(std::string_view spriteName) { SetPartSprite(head, spriteName); }
    void SetType(std::string_view spriteName) { SetPartSprite(type, spriteName); }
    void SetLevel(int value);  // in Roman numerals

    Weak<engine::SpriteWidget> bg = Part<engine::SpriteWidget>("bg", 0);
    Weak<engine::SpriteWidget> head = Part<engine::SpriteWidget>("head", 1);
    Weak<engine::SpriteWidget> type = Part<engine::SpriteWidget>("type", 2);
    Weak<engine::SpriteWidget> lvBg = Part<engine::SpriteWidget>("lvBg", 3);
    Weak<engine::Label> level = Part<engine::Label>("level", 4);

    BOOST_DESCRIBE_CLASS(ComSoldierSkin, (BaseScriptView),
                         (Make, SetQuality, SetHead, SetType, SetLevel, bg, head, type, lvBg, level), (), ())
};

}  // namespace game
