#include "boot/ScreenAdapter.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Texture.h"
#include "engine/device/Screen.h"

namespace game {
namespace {

using engine::Gui;
using engine::screen;

constexpr float boxLength = 324;
constexpr int textureSide = 5;

float Centred(int side) {
    return float(side / 2) - boxLength / 2;
}

}  // namespace

void ScreenAdapter::SetData(bool landscapeLeft, bool landscapeRight, bool portrait) {
    AdapterlandScapeLeft = landscapeLeft;
    AdapterlandScapeRight = landscapeRight;
    AdapterPortrait = portrait;
}

void ScreenAdapter::OnCreated() {
    auto* yellow = engine::Assets::Make<engine::Texture2D>(textureSide, textureSide);
    yellow->SetPixels(engine::Pixels(textureSide * textureSide, engine::Colour32{255, 255, 0, 255}));
    yellow->Apply();
    _style.background = yellow;
}

void ScreenAdapter::OnGui() {
    if (AdapterPortrait) {
        Gui::Box({Centred(screen.width), 0, boxLength, topHeight}, "", _style);
        Gui::Box({Centred(screen.width), float(screen.height) - bottomHeight, boxLength, bottomHeight}, "", _style);
    } else if (AdapterlandScapeLeft) {
        PaintSides(topHeight, bottomHeight);
    } else if (AdapterlandScapeRight) {
        PaintSides(bottomHeight, topHeight);
    }
}

void ScreenAdapter::OnDestroyed() {
    engine::Assets::Unload(_style.background);
}

void ScreenAdapter::PaintSides(float left, float right) const {
    Gui::Box({0, Centred(screen.height), left, boxLength}, "", _style);
    Gui::Box({float(screen.width) - right, Centred(screen.height), right, boxLength}, "", _style);
}

}  // namespace game
