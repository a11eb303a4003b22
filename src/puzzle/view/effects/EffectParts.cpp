#include "puzzle/view/effects/EffectParts.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/tween/Sequence.h"
#include "puzzle/core/elements/ZEraseDefine.h"

#include <fmt/format.h>

namespace game {

void ZEraseCellFlash::OnCreated() {
    _sprite = sceneObject->Get<engine::SpriteRenderer>();
    if (!_sprite) return;
    _sprite->sortingOrder = ZEraseDefine::ElementLayerToOrder(ZElementLayer::SAND, false, ZElementGroup::NONE) + 10;
    _sprite->colour.a = alphaStart;
}

engine::SpriteRenderer& ZEraseCellFlash::Darken() {
    if (_tween) _tween->Kill();
    _sprite->colour.a = 0;
    return *_sprite;
}

void ZEraseCellFlash::Flash() {
    _tween = Darken().TweenAlpha(alphaStart, flashTime)->Ease(engine::EaseKind::OutFlash, 2);
}

void ZEraseCellFlash::Hint(float seconds) {
    engine::SpriteRenderer& sprite = Darken();
    _tween = engine::Sequence::Make()
                 ->Append(sprite.TweenAlpha(0.65f, seconds / 2)->Ease(engine::EaseKind::OutSine))
                 ->Append(sprite.TweenAlpha(0, seconds / 2)->Ease(engine::EaseKind::InSine))
                 ->Target(this);
}

void ZErasePlaneElement::SetShadow(float seconds) {
    const auto sink = [shadow = shadow, main = main](float t) {
        if (!shadow || !main) return;
        // The depth is in board units, however the board was fitted to the screen.
        const float unit = shadow->Parent() ? shadow->Parent()->WorldScale().y : 1;
        shadow->SetPosition(main->Position() + Vector3{0, -256 * t * unit, 0});
        shadow->SetLocalScale({1 - 0.2f * t, 1 - 0.2f * t, 1});
    };
    engine::Tween::KillTarget(this);
    engine::Sequence::Make()
        ->Append(engine::Tween::FromTo(0.0f, 1.0f, 0.5f, sink))
        ->AppendInterval(std::max(seconds - 1, 0.0f))
        ->Append(engine::Tween::FromTo(1.0f, 0.0f, 0.5f, sink))
        ->Target(this);
}

void ZErasePlaneElement::PlayLaunch() {
    if (auto* player = sceneObject->Get<engine::ClipPlayer>()) player->Play("fx_square_erase_fashe");
}

void EffectSuperBoom::OnCreated() {
    const auto trail = [this](std::string_view side) -> SceneObject* {
        const Transform* found = transform->Find(fmt::format("pivot/trail_{}", side));
        return found ? found->sceneObject.Get() : nullptr;
    };
    LeftObj = trail("left");
    RightObj = trail("right");
    UpObj = trail("up");
    DownObj = trail("down");
}

}  // namespace game
