/*
 * Fills icon views with pictures, counts, stars and levels. Item icons and hero types go through a
 * wrapper that searches several atlases, while hero and player heads go through texture loaders
 * held by the skin. The constructors set up the wrappers only if their sprites exist, and the
 * setters rely on that. Dispose ends these helpers before the base view.
 */
#include "ui/views/skins/IconSkins.h"

#include "config/ClientConfig.h"
#include "foundation/helpers/AtlasUtil.h"
#include "ui/widgets/input/ValidationUtil.h"

namespace game {

ComItemSkin::ComItemSkin(SceneObject& viewObj) : BaseScriptView(viewObj) {
    // Without the sprite _icon stays null, which SetIcon takes as a sign to do nothing.
    if (!iconSprite) return;
    _icon = MakeRef<MultipleAtlasSpriteWrapper>(
        iconSprite, std::vector<std::string>{"Common2Atlas", "Icon01Atlas", "Icon02Atlas", "Icon03Atlas", "Icon04Atlas",
                                             "SoldierAtlas", "NewAllianceTechnologyAtlas", "NewTechnologyAtlas"});
}

void ComItemSkin::SetQuality(std::string_view spriteName) {
    if (!spriteName.empty()) quality->SetSprite(spriteName);
}

void ComItemSkin::SetIcon(std::string spriteName) {
    // A name that none of the atlases can show leaves the previous icon in place.
    if (!_icon || spriteName.empty() || !_icon->CanDisplaySprite(spriteName)) return;
    _icon->set_spriteName(std::move(spriteName));
    _icon->set_type(engine::SpriteType::Simple);
    // The last call left the ratio tied to one side. It is freed first so that MakePixelPerfect
    // can give the new picture its own width and height, which the choice below compares.
    _icon->set_keepAspectRatio(engine::KeepAspect::Free);
    _icon->MakePixelPerfect();

    const bool isTall = _icon->width() < _icon->height();
    _icon->set_keepAspectRatio(isTall ? engine::KeepAspect::BasedOnHeight : engine::KeepAspect::BasedOnWidth);
    // The longer side gets `size` and the other follows by ratio: with a size of 100, a picture of
    // 60 by 90 becomes about 67 by 100. A square one is set by its width.
    isTall ? _icon->set_height(size) : _icon->set_width(size);
}

void ComItemSkin::SetCount(int count) {
    SetPartText(countLabel, std::to_string(count));
    ShowPart(countLabel, true);
    ShowPart(xLabel, false);
}

void ComItemSkin::setXCount(int count) {
    SetPartText(xLabel, "X " + std::to_string(count));
    ShowPart(xLabel, true);
    ShowPart(countLabel, false);
}

void ComItemSkin::Dispose() {
    // Emptying _icon first means that a later SetIcon or second Dispose no longer reaches the
    // wrapper.
    if (const auto icon = std::exchange(_icon, nullptr)) icon->Dispose();
    BaseScriptView::Dispose();
}

ComHeroSkin::ComHeroSkin(SceneObject& viewObj) : BaseScriptView(viewObj) {
    if (type) _type = MakeRef<MultipleAtlasSpriteWrapper>(type, std::vector<std::string>{"HeroAtlas", "Hero2Atlas"});
}

void ComHeroSkin::SetType(std::string spriteName) {
    if (_type) _type->set_spriteName(std::move(spriteName));
}

void ComHeroSkin::Dispose() {
    _head->Dispose();
    if (const auto wrapper = std::exchange(_type, nullptr)) wrapper->Dispose();
    BaseScriptView::Dispose();
}

// A constructor must not throw here, since the skin holds the view already: so anything else counts as no star.
ComHeroStarSkin::ComHeroStarSkin(SceneObject& viewObj) : ComHeroSkin(viewObj) {
    const auto parts = _viewSkin ? _viewSkin->GetMultipleProperty("stars", "EngineObject", 0) : std::nullopt;
    if (!parts) return;
    // A part of another type becomes null but keeps its place, so the stars after it don't move
    // up.
    for (engine::EngineObject* part : *parts) stars.emplace_back(dynamic_cast<SceneObject*>(part));
}

void ComHeroStarSkin::SetStar(int count) {
    // With five stars, a count of 3 shows indices 0 to 2 and hides 3 and 4. A count above five
    // shows them all, and zero or less hides them all.
    for (int i = 0; i < std::ssize(stars); ++i) ShowPart(stars[i], i < count);
}

void ComPlayerHeadSkin::SetHead(std::string_view headText, std::string_view folder, bool isETC1) {
    if (!head) return;
    if (ValidationUtil::IsUrl(headText)) return _head->SetTexture(headText);
    if (ValidationUtil::IsWebHead(headText)) {
        return _head->SetTexture(ClientConfig::GetStorageHost().append(headText), folder, "ui_wanjia_touxiang", isETC1);
    }
    // Tested before the folder is used, so an empty text resets the picture instead of being
    // looked up as a name.
    if (headText.empty()) return _head->Reset();
    _head->SetTexture(folder, headText, isETC1);
}

void ComPlayerHeadSkin::Dispose() {
    _head->Dispose();
    BaseScriptView::Dispose();
}

void ComSoldierSkin::SetLevel(int value) {
    SetPartText(level, AtlasUtil::NumberToRomaAtlas(value));
}

}  // namespace game
