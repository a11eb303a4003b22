#include "ui/views/skins/ButtonSkins.h"

#include "ui/widgets/GreyLook.h"

namespace game {

StandardButtonSkin::StandardButtonSkin(SceneObject& viewObj, std::initializer_list<std::string_view> parts)
    : BaseComButton(viewObj) {
    const auto take = [&]<class T>(Weak<T>& field, std::string_view name) {
        const auto place = std::ranges::find(parts, name);
        if (place != parts.end()) field = Part<T>(name, int(place - parts.begin()));
    };
    take(label, "label");
    take(subLabel, "subLabel");
    take(bg, "bg");
    take(icon, "icon");
    take(table, "table");
}

void StandardButtonSkin::SetInTable(engine::Label* line, std::string_view text) const {
    SetPartText(line, text);
    if (table) table->Reposition();
}

ComButtonItemSkin::ComButtonItemSkin(SceneObject& viewObj) : ComButton2LineIconSkin(viewObj) {
    if (!icon) return;
    _icon = MakeRef<MultipleAtlasSpriteWrapper>(
        icon, std::vector<std::string>{"Icon01Atlas", "Icon02Atlas", "Icon03Atlas", "Icon04Atlas"});
}

void ComButtonItemSkin::SetIcon(std::string_view spriteName) {
    if (_icon) _icon->set_spriteName(std::string(spriteName));
}

void ComButtonItemSkin::Dispose() {
    if (const auto wrapper = std::exchange(_icon, nullptr)) wrapper->Dispose();
    BaseComButton::Dispose();
}

void ComButtonGray::set_Gray(bool value) {
    gray = value;
    for (const LabelNode& node : labelNodes)
        ShowButtonLabel(node.label, gray, node.originColor, node.originEffectColor);
    for (const auto& [sprite, originSpriteName] : spriteNodes) {
        if (!sprite) continue;
        if (sprite->sceneObject->name == "bg") sprite->SetSprite(gray ? greyButtonSprite : originSpriteName);
        sprite->SetDisabled(gray);
    }
}

}  // namespace game
